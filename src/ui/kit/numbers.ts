// One formatter is kept, since making one is slow on phones.
const grouping = new Intl.NumberFormat()

/** The number as text, with thousands separated as in the player's region. */
export const grouped = (n: number) => grouping.format(n)

export const twoDigits = (n: number) => String(n).padStart(2, '0')

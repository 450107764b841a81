// Making a formatter is slow on phones, using one is not.
const grouping = new Intl.NumberFormat()

/** The number with its thousands set apart as the player's region does it. */
export const grouped = (n: number) => grouping.format(n)

export const twoDigits = (n: number) => String(n).padStart(2, '0')

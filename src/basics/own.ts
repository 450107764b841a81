/** The table's own entry of that name. Names may come from storage or from outside, and "constructor" must find nothing. */
export const own = <T>(table: Readonly<Record<string, T>> | undefined, name: string | undefined): T | undefined =>
  table && name !== undefined && Object.hasOwn(table, name) ? table[name] : undefined

/** Whether a value from storage or from outside is a table, and neither a list nor null. */
export const isTable = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

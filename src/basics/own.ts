/** Names come from storage, from the map editor or from outside: "constructor" is in no table. */
export const own = <T>(table: Readonly<Record<string, T>> | undefined, name: string | undefined): T | undefined =>
  table && name !== undefined && Object.hasOwn(table, name) ? table[name] : undefined

/** The streets as they are given, but each side street before the one in whose side it ends: that one runs through whole. */
export function layingOrder<Street>(streets: Iterable<Street>, sidesOf: (street: Street) => Iterable<Street>): Street[] {
  const laid = new Set<Street>()
  const met = new Set<Street>()
  const lay = (street: Street) => {
    if (met.has(street)) return
    met.add(street)
    for (const side of sidesOf(street)) lay(side)
    laid.add(street)
  }
  for (const street of streets) lay(street)
  return [...laid]
}

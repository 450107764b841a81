const told = new Set<string>()

/** A fault in the content may show up in every frame, but is logged once. Messages with the same `about` count as one. */
export function warnOnce(message: string, about = message) {
  if (told.has(about)) return
  told.add(about)
  console.warn(message)
}

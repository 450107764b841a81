const told = new Set<string>()

/** Content may be wrong in every frame: the console hears of it once. Messages about the same thing count as one. */
export function warnOnce(message: string, about = message) {
  if (told.has(about)) return
  told.add(about)
  console.warn(message)
}

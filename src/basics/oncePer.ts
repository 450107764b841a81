/**
 * Works something out once for each record or list, which nobody changes afterwards. If it depends on more than that,
 * `alsoOn` gives it, and another value has it worked out anew.
 */
export function oncePer<Source extends object, Found>(find: (source: Source) => Found, alsoOn?: () => unknown) {
  const known = new WeakMap<Source, { found: Found; also: unknown }>()
  return (source: Source): Found => {
    const also = alsoOn?.()
    let answer = known.get(source)
    if (!answer || answer.also !== also) known.set(source, (answer = { found: find(source), also }))
    return answer.found
  }
}

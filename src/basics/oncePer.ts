/**
 * Works something out once for each record or list, which must not change afterwards. If the result also depends on
 * something else, `alsoOn` returns that, and the result is worked out anew when it has changed.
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

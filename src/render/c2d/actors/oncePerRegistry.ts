import type { ArtRegistry } from '../../../assets/artRegistry.ts'

/** Works something out once for each name of a registry, since registries never change and figures ask in every frame. */
export function oncePerRegistry<T>(find: (registry: ArtRegistry, name: string) => T) {
  const found = new WeakMap<ArtRegistry, Map<string, T>>()
  return (registry: ArtRegistry, name: string): T => {
    let known = found.get(registry)
    if (!known) found.set(registry, (known = new Map()))
    if (!known.has(name)) known.set(name, find(registry, name))
    return known.get(name) as T
  }
}

// Groups the parts that throw shadows by their height, since all parts of one height share one shadow.
import type { ShapePart } from '../../../assets/partLanguage.ts'

type ShadowCasters = Map<number, Set<ShapePart>>

/**
 * A group holds the parts that throw shadows and the containers around them. The contents of such a part aren't listed,
 * since it's drawn whole.
 */
export function groupShadowCasters(parts: readonly ShapePart[], heightM = 0, castsShadow = false): ShadowCasters {
  const groups: ShadowCasters = new Map()
  const path: ShapePart[] = []

  function walk(list: readonly ShapePart[], inheritedM: number, inheritedCasts: boolean) {
    for (const part of list) {
      if (typeof part !== 'object' || part === null) continue
      const height = part.heightM ?? inheritedM
      const casts = part.castsShadow ?? inheritedCasts
      path.push(part)
      if (casts && height > 0) {
        let group = groups.get(height)
        if (!group) groups.set(height, (group = new Set()))
        for (const member of path) group.add(member)
      } else if ('parts' in part) walk(part.parts as readonly ShapePart[], height, casts)
      path.pop()
    }
  }

  walk(parts, heightM, castsShadow)
  return groups
}

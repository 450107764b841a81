// Keeps the town around the player full: removes figures that are far away, and adds others.
import { spawnMin, toAnchor } from './surroundings.ts'

export interface Thing {
  x: number
  y: number
  dead?: boolean
  persistent?: boolean
}

/** One kind of figures. They are added one by one until the list holds `target`, and removed if they are farther than `keepWithin`. */
export interface Kind<T> {
  list: T[]
  target: () => number
  keepWithin: number
  spawn: () => T | undefined
  /** The number of candidates for each newcomer. The nearest is taken. */
  choice?: number
  step?: (thing: T, dt: number, withPlayer: boolean) => void
  touchPlayer?: (thing: T, dt: number) => void
  fill?: undefined
}

/** Lists for which no place was found the last time. They only try once per frame until one is found. */
const barren = new Set<Thing[]>()

/** Lists that already have figures. Later ones must not appear in the player's sight. */
const settled = new Set<Thing[]>()

function nearestNewcomer({ list, spawn, choice = 1 }: Kind<Thing>) {
  const closest = settled.has(list) ? spawnMin : 0
  let nearest: Thing | undefined
  for (let n = 0; n < choice; n++) {
    const thing = spawn()
    if (thing && toAnchor(thing) >= closest && !(nearest && toAnchor(nearest) <= toAnchor(thing))) nearest = thing
  }
  return nearest
}

/** Removes figures that are finished or far away, and adds others until the list is full. */
export function keepUp(row: Kind<Thing>) {
  const { list, target, keepWithin } = row
  let kept = 0
  for (const thing of list) if (!thing.dead && (thing.persistent || toAnchor(thing) <= keepWithin)) list[kept++] = thing
  list.length = kept
  const wanted = target()
  if (!wanted) list.length = 0
  if (list.length >= wanted) return
  for (let tries = barren.has(list) ? 1 : 3 * wanted; tries > 0 && list.length < wanted; tries--) {
    const thing = nearestNewcomer(row)
    if (thing) list.push(thing)
  }
  if (list.length > kept) {
    settled.add(list)
    barren.delete(list)
  } else barren.add(list)
}

/** To be called before a new town is filled: its first figures may appear anywhere, also in the player's sight. */
export function forgetTown() {
  settled.clear()
  barren.clear()
}

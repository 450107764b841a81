// Keeps the lists of the town full around the player: those far away go, and others come.
import { spawnMin, toAnchor } from './surroundings.ts'

export interface Thing {
  x: number
  y: number
  dead?: boolean
  persistent?: boolean
}

/** Things of one kind come one by one until the list holds `target`, and go when they are farther than `keepWithin`. */
export interface Kind<T> {
  list: T[]
  target: () => number
  keepWithin: number
  spawn: () => T | undefined
  /** Of so many who could come, the nearest does. */
  choice?: number
  step?: (thing: T, dt: number, withPlayer: boolean) => void
  touchPlayer?: (thing: T, dt: number) => void
  fill?: undefined
}

/** Lists for which no place was found the last time. They try once a frame until there is one. */
const barren = new Set<Thing[]>()

/** Lists that somebody has joined: whoever comes later doesn't pop up before the player's eyes. */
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

/** Drops whoever is done or far, in place and in order, and calls others until the list is full. */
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

/** The next town is there at once, also before the player's eyes. */
export const forgetTown = () => settled.clear()

// The surroundings of the anchor, the camera's place around which the town lives: its streets, and places for newcomers.

import { anyAngle, randomIn } from '../../basics/chance.ts'
import { oncePer } from '../../basics/oncePer.ts'
import { distanceAlong, type Point } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import type { TileRecord, TileRoad } from '../../world/tileTypes.ts'
import { type TownLines, townLines } from '../../world/townLines.ts'
import { worldTuning } from '../data/worldTuning.ts'

/** The distance from the anchor up to which things are kept, and the distances between which they appear. */
export const { keepRadius, spawnRadius, spawnMin } = worldTuning.streaming

/** These distances for vehicles and people. They are few, so they stay close, or most of the town would look empty. */
export const { keepRadius: streetKeepRadius, spawnRadius: streetSpawnRadius } = worldTuning.streets

const populationAnchor = { x: 0, y: 0 }

export function setPopulationAnchor(x: number, y: number) {
  populationAnchor.x = x
  populationAnchor.y = y
}

export const toAnchor = ({ x, y }: Point) => Math.hypot(x - populationAnchor.x, y - populationAnchor.y)

export const isFar = (thing: Point) => toAnchor(thing) > keepRadius

/** Whether the whole box is near. Otherwise some of the people in it would be removed at once. */
export function wholeBoxNear({ x0, y0, x1, y1 }: { x0: number; y0: number; x1: number; y1: number }) {
  const { x, y } = populationAnchor
  return Math.hypot(Math.max(x - x0, x1 - x), Math.max(y - y0, y1 - y)) <= streetKeepRadius
}

const TRIES = 48
const TRIES_WHERE_SCARCE = 4

/** Kinds of ground of which the last search found none. Fewer places are tried for them, so that looking for sand inland is quick. */
const scarce = new Set<readonly Surface[]>()

/** A random place around the anchor with one of these kinds of ground. */
export function randomPointOnClasses(classes: readonly Surface[], rMin: number, rMax: number): Point | undefined {
  for (let tries = scarce.has(classes) ? TRIES_WHERE_SCARCE : TRIES; tries > 0; tries--) {
    const angle = anyAngle()
    const distance = rMin + Math.sqrt(Math.random()) * (rMax - rMin)
    const x = populationAnchor.x + Math.cos(angle) * distance
    const y = populationAnchor.y + Math.sin(angle) * distance
    // Ground that isn't loaded reads as water, so it doesn't count.
    if (!classes.includes(world.surfaceAt(x, y)) || !world.groundKnown(x, y)) continue
    scarce.delete(classes)
    return { x, y }
  }
  scarce.add(classes)
}

/** Whether there is water this many px to one of the place's four sides. */
export const isAtTheWater = ({ x, y }: Point, px: number) =>
  [x - px, x + px].some((side) => world.surfaceAt(side, y) === Surface.WATER) ||
  [y - px, y + px].some((side) => world.surfaceAt(x, side) === Surface.WATER)

/** The streets are collected anew when the anchor has moved this many px. */
const STRIDE = 100

let gathered: { tiles: readonly TileRecord[]; x: number; y: number; lines: TownLines } | undefined

function gather(): TownLines {
  const { x, y } = populationAnchor
  const tiles = world.visibleTiles(x - spawnRadius, y - spawnRadius, x + spawnRadius, y + spawnRadius)
  if (gathered?.tiles === tiles && Math.abs(x - gathered.x) < STRIDE && Math.abs(y - gathered.y) < STRIDE) return gathered.lines
  const { roads, ...others } = townLines(tiles)
  const reach = spawnRadius + STRIDE
  const near = roads.filter(({ aabb }) => aabb.x0 < x + reach && aabb.x1 > x - reach && aabb.y0 < y + reach && aabb.y1 > y - reach)
  gathered = { tiles, x, y, lines: { roads: near, ...others } }
  return gathered.lines
}

/** Makes a function that returns some of the lines around the anchor. It chooses them anew only when the lines have changed. */
export function linesAround<Line>(choose: (lines: TownLines) => Line[]): () => readonly Line[] {
  const chosen = oncePer(choose)
  return () => chosen(gather())
}

/** The streets on which a newcomer may appear. */
export const streetsAround = (fits: (road: TileRoad) => boolean) =>
  linesAround(({ roads }) => {
    const { x, y } = populationAnchor
    return roads.filter((road) => fits(road) && nearestOnPolyline(road.pts, x, y).d < streetSpawnRadius + STRIDE)
  })

/** The least distance between a newcomer and the street's ends. */
const END_GAP = 20

/** A random distance along the street at which a newcomer is near enough. */
export function anyPlaceOn(road: TileRoad): number {
  const nearest = nearestOnPolyline(road.pts, populationAnchor.x, populationAnchor.y)
  const middle = distanceAlong(road, nearest)
  const reach = Math.sqrt(Math.max(0, streetSpawnRadius ** 2 - nearest.d ** 2))
  return randomIn([Math.max(END_GAP, middle - reach), Math.min(road.len - END_GAP, middle + reach)])
}

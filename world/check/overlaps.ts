// Proves that nothing stands in anything else, and that no street stops at the kerb of the next one.

import { Surface } from '../../src/world/enums.ts'
import { nearestOnPolyline } from '../../src/world/nearestOnPolyline.ts'
import { pointInFlatRing } from '../../src/world/polygon.ts'
import { flatBounds } from '../../src/world/tileFormat.ts'
import type { Box, FlatPoints } from '../../src/world/tileTypes.ts'
import type { AtlasRoad } from '../build/atlas/read.ts'
import { eachCellIn, eachCellNear, everyCell, type Ground, groundAt } from '../build/ground/raster.ts'
import { type BuiltWorld, worldGround } from '../build/output.ts'
import { stallOf } from '../build/town/kiosks.ts'
import { MUD } from '../build/town/plants.ts'

export const driven: readonly number[] = [Surface.ROAD, Surface.BARRO, Surface.GRAVEL]

interface Body {
  name: string
  pts: FlatPoints
  box: Box
  /** A ghost is drawn but not solid, so it may stand anywhere. */
  ghost?: 0 | 1
  parcelId?: string
}

const bodyOf = (name: string, pts: FlatPoints): Body => ({ name, pts, box: flatBounds(pts) })

/** The polygon of a mangrove with its mud. */
function clumpBody({ x, y, r }: { x: number; y: number; r: number }): Body {
  const corners = Array.from({ length: 12 }, (_, k) => (k / 12) * 2 * Math.PI)
  return bodyOf(
    `the mangrove at ${x}, ${y}`,
    corners.flatMap((angle) => [x + r * MUD * Math.cos(angle), y + r * MUD * Math.sin(angle)]),
  )
}

export function cellsOfStreets(ground: Ground, pts: FlatPoints): number {
  let cells = 0
  eachCellIn(pts, (cell) => (cells += Number(driven.includes(ground[cell]))))
  return cells
}

function sharedCells(a: FlatPoints, b: FlatPoints): number {
  const cells = new Set<number>()
  eachCellIn(a, (cell) => cells.add(cell))
  let shared = 0
  eachCellIn(b, (cell) => (shared += Number(cells.has(cell))))
  return shared
}

/** Walls may touch. Slanted ones may then share up to this many cells, by rounding. */
const TOUCH_CELLS = 3

/** The pairs that stand in each other. Both lists are sorted from west to east, so that only neighbours are compared. */
function* pairsOf(houses: Body[], others: Body[]): Generator<[Body, Body]> {
  const byX = others.toSorted((a, b) => a.box.x0 - b.box.x0)
  const widest = byX.reduce((most, { box }) => Math.max(most, box.x1 - box.x0), 0)
  let first = 0
  for (const house of houses.toSorted((a, b) => a.box.x0 - b.box.x0)) {
    while (first < byX.length && byX[first].box.x0 < house.box.x0 - widest) first++
    for (let i = first; i < byX.length && byX[i].box.x0 < house.box.x1; i++) {
      const { box, pts } = byX[i]
      if (byX[i] === house || box.x1 <= house.box.x0 || box.y0 >= house.box.y1 || box.y1 <= house.box.y0) continue
      if (sharedCells(house.pts, pts) > TOUCH_CELLS) yield [house, byX[i]]
    }
  }
}

const STRIP_PX = 6
/** Half a train's width, and a little room. */
const TRAIN_PX = 8

export function* overlapFaults({ manifest, tiles, files }: BuiltWorld) {
  const ground = worldGround(tiles)
  const houses = new Map<string, Body>()
  for (const { pts, name, ghost, parcelId } of files.flatMap(({ buildings = [] }) => buildings)) {
    const key = pts.join()
    if (houses.has(key)) continue
    houses.set(key, { ...bodyOf(`${name ? `"${name}"` : 'the house'} at ${pts[0]}, ${pts[1]}`, pts), ghost, parcelId })
  }
  const solid = [...houses.values()].filter(({ ghost }) => !ghost)

  for (const { name, pts } of solid) {
    const cells = cellsOfStreets(ground, pts)
    if (cells > TOUCH_CELLS) yield `${name} stands in a carriageway (${cells} cells)`
  }
  const track = new Set<number>()
  for (const { pts } of files.flatMap(({ rails = [] }) => rails)) eachCellNear(pts, TRAIN_PX, (cell) => track.add(cell))
  for (const { name, pts } of solid) {
    const isClear = everyCell(
      (cell) => eachCellIn(pts, cell),
      (cell) => !track.has(cell),
    )
    if (!isClear) yield `${name} stands on a railway`
  }
  const stalls = manifest.landmarks
    .filter(({ type }) => type === 'kiosk')
    .map((kiosk) => bodyOf(`the stall of ${kiosk.id}`, stallOf(kiosk)))
  for (const [house, { name }] of pairsOf(solid, stalls)) yield `${name} stands in ${house.name}`
  const clumps = new Map(tiles.flatMap(({ mangroves }) => mangroves.map((clump) => [`${clump.x} ${clump.y}`, clumpBody(clump)])))
  const lots = (manifest.parcels ?? []).flatMap(({ id, poly }) => (poly ? [bodyOf(id, poly)] : []))
  for (const [house, { name }] of pairsOf(solid, [...clumps.values()])) yield `${name} grows into ${house.name}`
  for (const [house, lot] of pairsOf(solid, lots)) if (house.parcelId !== lot.name) yield `${house.name} stands on the lot "${lot.name}"`
  // Each pair comes up twice, in both orders. Names can't tell the two apart, since houses may share one.
  for (const [house, other] of pairsOf(solid, solid))
    if (solid.indexOf(house) < solid.indexOf(other)) yield `${house.name} stands in ${other.name}`

  const roofs = new Map<string, Body[]>()
  const squareOf = (x: number, y: number) => `${Math.floor(x / 100)} ${Math.floor(y / 100)}`
  for (const house of solid) {
    const { x0, y0, x1, y1 } = house.box
    for (let x = Math.floor(x0 / 100) * 100; x < x1; x += 100)
      for (let y = Math.floor(y0 / 100) * 100; y < y1; y += 100) {
        const key = squareOf(x, y)
        roofs.set(key, [...(roofs.get(key) ?? []), house])
      }
  }
  for (const tile of tiles) {
    for (const layer of ['trees', 'palms', 'lamps'] as const) {
      for (const { x, y } of tile[layer]) {
        const what = `the ${layer.slice(0, -1)} at ${x}, ${y}`
        // Plants of a planted strip may stand a little off its middle.
        if ([-STRIP_PX, 0, STRIP_PX].every((dy) => driven.includes(groundAt(ground, x, y + dy)))) yield `${what} stands in a carriageway`
        const on = roofs.get(squareOf(x, y))?.find(({ pts }) => pointInFlatRing(x, y, pts))
        if (on) yield `${what} stands on ${on.name}`
      }
    }
  }
}

/** The greatest gap that counts as "nearly meets": two sidewalks and some rounding. */
const KERBS_PX = 30

const endsOf = ({ pts }: AtlasRoad) => [
  [pts[0], pts[1]],
  [pts[pts.length - 2], pts[pts.length - 1]],
]

/** Finds streets that nearly meet another one, unless their flag "apart" says that this is meant. */
export function* endFaults({ atlas: { roads } }: BuiltWorld) {
  const boxed = roads.map((road) => ({ road, box: flatBounds(road.pts) }))
  for (const road of roads) {
    if (road.apart) continue
    for (const [x, y] of endsOf(road)) {
      let nearest = { gap: KERBS_PX, name: '' }
      for (const { road: other, box } of boxed) {
        const reach = other.w / 2 + KERBS_PX
        if (other === road || x < box.x0 - reach || x > box.x1 + reach || y < box.y0 - reach || y > box.y1 + reach) continue
        const gap = nearestOnPolyline(other.pts, x, y).d - other.w / 2
        if (gap < nearest.gap) nearest = { gap, name: other.id }
      }
      if (nearest.name && nearest.gap > 0)
        yield `${road.at}: "${road.id}" ends at ${x}, ${y}, ${Math.round(nearest.gap)} px beside "${nearest.name}"`
    }
  }
}

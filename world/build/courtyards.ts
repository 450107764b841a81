// The middles of the built-up blocks, behind the houses: most of the map's lots are such courtyards.

import { hasRoomForPlate, layYard } from '../../src/world/lots.ts'
import type { Cuadra, Parcel } from '../../src/world/manifestTypes.ts'
import { pointInFlatRing } from '../../src/world/polygon.ts'
import { flatBounds } from '../../src/world/tileFormat.ts'
import type { Box, FileBuilding, FlatPoints } from '../../src/world/tileTypes.ts'
import { thinRing } from './blocks.ts'
import { SQUARE_PX } from './lattice.ts'
import { nearestOnLine } from './lines.ts'

/** From the edge of the block to its courtyard: two rows of houses. */
const HOUSES_DEEP_PX = 50
const SMALLEST_PX = 30
/** Its trees grow with it, so what is left of a wider block stays land. */
const WIDEST_PX = 200
/** A block is built up from so many houses on. */
const FEWEST_HOUSES = 3
/** So much of a courtyard may be taken by houses that stand in it. */
const BUILT_SHARE = 0.15
/** Notches in the block's edge that its courtyard doesn't follow; the finest that leaves room for one. */
const NOTCHES_PX = [24, 40, 64]

const overlap = (a: Box, b: Box) => a.x0 < b.x1 && a.x1 > b.x0 && a.y0 < b.y1 && a.y1 > b.y0

/** The ring drawn in by so much on all sides; nothing where no room is left. */
function drawnIn(ring: FlatPoints, px: number): FlatPoints | undefined {
  const count = ring.length / 2
  const sides = Array.from({ length: count }, (_, i) => {
    const [ax, ay, bx, by] = [ring[i * 2], ring[i * 2 + 1], ring[((i + 1) % count) * 2], ring[((i + 1) % count) * 2 + 1]]
    const length = Math.hypot(bx - ax, by - ay)
    const [dx, dy] = [(bx - ax) / length, (by - ay) / length]
    // Blocks are traced with the land on the right hand.
    return { x: ax - dy * px, y: ay + dx * px, dx, dy }
  })
  const pts = sides.flatMap((side, i) => {
    const before = sides[(i + count - 1) % count]
    const turn = before.dx * side.dy - before.dy * side.dx
    if (Math.abs(turn) < 0.05) return [side.x, side.y]
    const along = ((side.x - before.x) * side.dy - (side.y - before.y) * side.dx) / turn
    return [before.x + before.dx * along, before.y + before.dy * along]
  })
  const fits = pts.every((x, i) => {
    if (i % 2) return true
    const y = pts[i + 1]
    return pointInFlatRing(x, y, ring) && nearestOnLine(ring, x, y, true).distance > px * 0.9
  })
  return fits ? pts.map(Math.round) : undefined
}

/** How wide a ring is where it is narrow, and how much of it the houses cover. */
function measure(ring: FlatPoints, houses: FileBuilding[]) {
  let area = 0
  let longest = 0
  for (let i = 0, j = ring.length - 2; i < ring.length; j = i, i += 2) {
    area += (ring[j] * ring[i + 1] - ring[i] * ring[j + 1]) / 2
    longest = Math.max(longest, Math.hypot(ring[i] - ring[j], ring[i + 1] - ring[j + 1]))
  }
  const built = houses.reduce((sum, { pts }) => {
    const { x0, y0, x1, y1 } = flatBounds(pts)
    return pointInFlatRing((x0 + x1) / 2, (y0 + y1) / 2, ring) ? sum + (x1 - x0) * (y1 - y0) : sum
  }, 0)
  return { width: Math.abs(area) / (longest || 1), built: built / (Math.abs(area) || 1) }
}

/** One courtyard for every built-up block whose middle is free of other lots. */
export function layCourtyards(blocks: Cuadra[], buildings: FileBuilding[], taken: FlatPoints[]): Parcel[] {
  const boxed = buildings.map((building) => ({ building, box: flatBounds(building.pts) })).sort((a, b) => a.box.x0 - b.box.x0)
  const lots = taken.map((pts) => ({ pts, box: flatBounds(pts) }))
  const firstFrom = (x: number) => {
    let [low, high] = [0, boxed.length]
    while (low < high) {
      const middle = (low + high) >> 1
      if (boxed[middle].box.x0 < x) low = middle + 1
      else high = middle
    }
    return low
  }
  return blocks.flatMap((block) => {
    if (block.wood) return []
    const houses: typeof boxed = []
    for (let i = firstFrom(block.x0 - SQUARE_PX); i < boxed.length && boxed[i].box.x0 < block.x1; i++) {
      if (overlap(boxed[i].box, block) && pointInFlatRing(boxed[i].box.x0 + 2, boxed[i].box.y0 + 2, block.poly)) houses.push(boxed[i])
    }
    if (houses.length < FEWEST_HOUSES) return []
    const rings = NOTCHES_PX.map((px) => thinRing(block.poly, px)).filter((ring) => ring.length >= 6)
    const ring = rings.find((one) => drawnIn(one, HOUSES_DEEP_PX))
    let yard = ring && drawnIn(ring, HOUSES_DEEP_PX)
    const room =
      yard &&
      measure(
        yard,
        houses.map(({ building }) => building),
      )
    if (ring && room && room.width > WIDEST_PX) yard = drawnIn(ring, HOUSES_DEEP_PX + (room.width - WIDEST_PX) / 2)
    if (!yard || !room || room.width < SMALLEST_PX || room.built > BUILT_SHARE) return []
    const box = flatBounds(yard)
    const inTheWay = lots.some(
      (lot) =>
        overlap(lot.box, box) &&
        (yard.some((x, i) => i % 2 === 0 && pointInFlatRing(x, yard[i + 1], lot.pts)) ||
          lot.pts.some((x, i) => i % 2 === 0 && pointInFlatRing(x, lot.pts[i + 1], yard))),
    )
    if (inTheWay) return []
    return hasRoomForPlate(box) ? [layYard('patio', yard)] : []
  })
}

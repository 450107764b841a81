// Plants the woods, which cover whole blocks. Each cell of a grid over the world has at most one tree, so that a wood always
// looks the same.
import { flora } from '../../../assets/flora.ts'
import type { WoodlandMix } from '../../../assets/floraTypes.ts'
import { oncePer } from '../../../basics/oncePer.ts'
import { own } from '../../../basics/own.ts'
import { world } from '../../../world/current.ts'
import { Surface } from '../../../world/enums.ts'
import type { Cuadra, Parcel } from '../../../world/manifestTypes.ts'
import { pointInFlatRing } from '../../../world/polygon.ts'
import type { FlatPoints } from '../../../world/tileTypes.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { isDryLand } from '../ground/waterBodies.ts'
import { hash01 } from '../hash.ts'
import { lotFront } from '../landmarks/parcels.ts'
import { lotsIn } from '../lotsIn.ts'
import { boxesOverlap, polylinePath } from '../shapes.ts'
import { cameraRotation } from '../view.ts'
import { boxBeyond, insideX, insideY, ringBeyond } from '../worldEdge.ts'
import { inHouse, touchesHouse } from './footing.ts'
import { mangrovesOf } from './mangroves.ts'
import { pickFromMix } from './mix.ts'
import type { Planted } from './plants.ts'

interface Wood extends Cuadra {
  mix: WoodlandMix
  _woodPath?: Path2D
}

/** The wooded blocks, which are few. */
const woodsOf = oncePer((blocks: readonly Cuadra[]) =>
  blocks.flatMap((block): Wood[] => {
    const mix = own(flora.mixes, block.wood)
    return mix ? [{ ...block, ...boxBeyond(block), mix }] : []
  }),
)

/** Draws the translucent ground of the woods. */
export function paintWoodFloors(view: ViewRect) {
  const ctx = drawing.currentContext
  for (const wood of woodsOf(world.CUADRAS)) {
    if (wood.poly.length < 6 || !boxesOverlap(wood, view, 2 * UNDER_STREETS_PX)) continue
    ctx.fillStyle = wood.mix.floor
    ctx.fill((wood._woodPath ??= polylinePath(ringBeyond(floorOutline(wood.poly)), true)))
  }
}

/** The outline of a wood may miss the sidewalks beside it by this many px. */
const UNDER_STREETS_PX = 16

/** The wood's outline, moved outward under the streets. On a shore it stays where it is. */
export function floorOutline(pts: FlatPoints): FlatPoints {
  const grown: FlatPoints = []
  for (let i = 0; i < pts.length; i += 2) {
    const before = outward(pts, (i || pts.length) - 2, i)
    const after = outward(pts, i, (i + 2) % pts.length)
    // The limit keeps sharp corners from moving too far.
    const share = UNDER_STREETS_PX / Math.max(0.5, 1 + before.x * after.x + before.y * after.y)
    const dx = (before.x + after.x) * share
    const dy = (before.y + after.y) * share
    // Two places are tested, since the far bank of a brook is dry too.
    const dry = [0.5, 1.5].every((far) => isDryLand(pts[i] + far * dx, pts[i + 1] + far * dy))
    grown.push(pts[i] + (dry ? dx : 0), pts[i + 1] + (dry ? dy : 0))
  }
  return grown
}

/** The unit vector that points out of the block at an edge. Blocks run clockwise. */
function outward(pts: FlatPoints, i: number, j: number) {
  const dx = pts[j] - pts[i]
  const dy = pts[j + 1] - pts[i + 1]
  const length = Math.hypot(dx, dy) || 1
  return { x: dy / length, y: -dx / length }
}

const EMPTY_CELLS = 0.18

export function woodTrees(view: ViewRect): Planted[] {
  const trees: Planted[] = []
  const lots = lotsIn(view, CROWN_TOP_PX)
  const fronts = lots.filter(lotFront)
  for (const wood of woodsOf(world.CUADRAS)) {
    if (!boxesOverlap(wood, view, 0)) continue
    const { mix, poly } = wood
    const cell = Math.sqrt(mix.d)
    const column0 = Math.floor(Math.max(wood.x0, view.x0) / cell) - 1
    const column1 = Math.ceil(Math.min(wood.x1, view.x1) / cell)
    const row0 = Math.floor(Math.max(wood.y0, view.y0) / cell) - 1
    const row1 = Math.ceil(Math.min(wood.y1, view.y1) / cell)
    for (let row = row0; row <= row1; row++) {
      for (let column = column0; column <= column1; column++) {
        if (hash01(column * 1.93 + row * 5.17) < EMPTY_CELLS) continue
        const x = (column + 0.5 + (hash01(column * 11.7 + row * 2.3) - 0.5) * 0.96) * cell
        const y = (row + 0.5 + (hash01(column * 4.1 + row * 13.9) - 0.5) * 0.96) * cell
        const px = insideX(x)
        const py = insideY(y)
        if (
          world.surfaceAt(px, py) !== Surface.LAND ||
          !pointInFlatRing(px, py, poly) ||
          isTaken(px, py, lots) ||
          coversTown(px, py, fronts)
        )
          continue
        trees.push({ x, y, k: woodSpecies(mix, column, row), s: 0.85 + hash01(column * 8.3 + row * 3.7) * 0.4 })
      }
    }
  }
  return trees
}

export const woodSpecies = (mix: WoodlandMix, column: number, row: number) =>
  pickFromMix(mix.weights, hash01(column * 3.71 + row * 7.13 + 41.9))

const CROWN_TOP_PX = 34

/** Places in the widest crown, as px up the screen from the tree's foot and px to the side. */
const CROWN = [
  [10, 0],
  [10, -18],
  [10, 18],
  [18, -22],
  [18, 22],
  [24, -10],
  [24, 10],
  [CROWN_TOP_PX, 0],
]

/** Whether the crown would hide a house, a street or a lot with a building behind the tree. */
function coversTown(x: number, y: number, fronts: readonly Parcel[]) {
  const c = Math.cos(cameraRotation())
  const s = Math.sin(cameraRotation())
  return CROWN.some(([up, aside]) => {
    const crownX = insideX(x - up * s + aside * c)
    const crownY = insideY(y - up * c - aside * s)
    const surface = world.surfaceAt(crownX, crownY)
    if ((surface !== Surface.LAND && surface !== Surface.ACERA) || inHouse(crownX, crownY)) return true
    return fronts.some(({ poly }) => pointInFlatRing(crownX, crownY, poly))
  })
}

/** Whether the place is taken by a lot, a house, or a mangrove with its mud. */
function isTaken(x: number, y: number, lots: readonly Parcel[]) {
  if (touchesHouse(x, y) || lots.some(({ poly }) => pointInFlatRing(x, y, poly))) return true
  return mangrovesOf(world.visibleTiles(x, y, x, y)).some((mangrove) => Math.hypot(mangrove.x - x, mangrove.y - y) < mangrove.r * 1.3)
}

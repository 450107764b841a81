// Draws paving that isn't a street of the map: the promenade's slabs, ways to kiosks, ramps, and the marks at the lighthouse.
import { scenes } from '../../../assets/scenes.ts'
import { PIER_STYLES } from '../../../assets/structures.ts'
import { oncePer } from '../../../basics/oncePer.ts'
import { world } from '../../../world/current.ts'
import type { MaleconArea } from '../../../world/manifestTypes.ts'
import type { FlatPoints, TileRoad } from '../../../world/tileTypes.ts'
import type { World } from '../../../world/world.ts'
import type { Ctx, ViewRect } from '../drawing.ts'
import { drawing } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { materials } from '../palettes.ts'
import { boundsOfPoints, boxesOverlap, fillDisc, pointInBox, polylinePath } from '../shapes.ts'

interface SlabInks {
  joint: string
  inlay: string
}

/** Draws slabs of `cell` px along the piece's direction, on the part that is in view. */
export function paintTileGrid(ctx: Ctx, piece: MaleconArea, view: ViewRect, inks: SlabInks, clipPath: Path2D, cell = 14) {
  const { ang = 0 } = piece
  const cx = (piece.x0 + piece.x1) / 2
  const cy = (piece.y0 + piece.y1) / 2
  const c = Math.cos(ang)
  const s = Math.sin(ang)
  const shown = {
    x0: Math.max(view.x0, piece.x0),
    y0: Math.max(view.y0, piece.y0),
    x1: Math.min(view.x1, piece.x1),
    y1: Math.min(view.y1, piece.y1),
  }
  if (shown.x0 >= shown.x1 || shown.y0 >= shown.y1) return
  const box = { x0: Infinity, y0: Infinity, x1: -Infinity, y1: -Infinity }
  for (const x of [shown.x0 - cx, shown.x1 - cx]) {
    for (const y of [shown.y0 - cy, shown.y1 - cy]) {
      box.x0 = Math.min(box.x0, x * c + y * s)
      box.x1 = Math.max(box.x1, x * c + y * s)
      box.y0 = Math.min(box.y0, y * c - x * s)
      box.y1 = Math.max(box.y1, y * c - x * s)
    }
  }
  const left = Math.floor(box.x0 / cell) * cell
  const top = Math.floor(box.y0 / cell) * cell

  ctx.save()
  ctx.clip(clipPath, 'evenodd')
  ctx.translate(cx, cy)
  ctx.rotate(ang)
  ctx.strokeStyle = inks.joint
  ctx.lineWidth = 1
  ctx.beginPath()
  for (let x = left; x <= box.x1 + cell; x += cell) {
    ctx.moveTo(x, top)
    ctx.lineTo(x, box.y1 + cell)
  }
  for (let y = top; y <= box.y1 + cell; y += cell) {
    ctx.moveTo(left, y)
    ctx.lineTo(box.x1 + cell, y)
  }
  ctx.stroke()
  ctx.fillStyle = inks.inlay
  for (let x = left; x <= box.x1; x += cell) {
    for (let y = top; y <= box.y1; y += cell) {
      if (hash01(0.37 * x + 0.11 * y) > 0.88) ctx.fillRect(x + 1, y + 1, cell - 2, cell - 2)
    }
  }
  ctx.restore()
}

const waysOf = oncePer(({ KIOSK_PATHS, PIERS }: World) =>
  [
    ...KIOSK_PATHS.map(({ pts }) => ({ w: materials.street.kioskPathWidth, pts })),
    ...PIERS.filter(({ style }) => PIER_STYLES[style]?.ground === 'street'),
  ].map(({ w, pts }) => ({ cls: 'service', w, pts, aabb: boundsOfPoints(pts) }) as TileRoad),
)

/** The ways to the kiosks and the ferries' ramps in the form of streets, since they're drawn like them. */
export const pavedWays = (view: ViewRect) => waysOf(world).filter(({ aabb }) => boxesOverlap(aabb, view, 40))

const asphaltOf = oncePer((polygons: readonly FlatPoints[]) =>
  polygons.map((pts) => ({ path: polylinePath(pts, true), aabb: boundsOfPoints(pts) })),
)

/** Covers the kerb with asphalt where a way leads in, and where only a scrap of it is left between carriageways. */
export function paintAsphalt(view: ViewRect) {
  const ctx = drawing.currentContext
  ctx.fillStyle = materials.streets.roadway.asphalt
  for (const { path, aabb } of asphaltOf(world.ASPHALT)) if (boxesOverlap(aabb, view, 0)) ctx.fill(path)
}

export function paintFaroCommas(view: ViewRect) {
  const commas = world.landmarkById('faro')?.commas
  if (!commas) return
  const ctx = drawing.currentContext
  const { comma, palette } = scenes.faro
  const { radius: r } = comma
  ctx.fillStyle = palette.comma
  for (const [x, y] of commas) {
    if (!pointInBox(x, y, view, 20)) continue
    fillDisc(ctx, x, y + r * comma.headY, r * comma.headR)
    const at = (dx: number, dy: number) => [x + r * dx, y + r * dy] as const
    ctx.beginPath()
    ctx.moveTo(...at(comma.innerX, comma.innerY))
    ctx.quadraticCurveTo(...at(comma.innerControlX, comma.innerControlY), ...at(comma.tipX, comma.tipY))
    ctx.quadraticCurveTo(...at(comma.outerControlX, comma.outerControlY), ...at(comma.outerX, comma.outerY))
    ctx.fill()
  }
}

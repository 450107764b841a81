// Draws the promenade, whose paving changes colour with the weather.
import { PIER_STYLES } from '../../assets/structures.ts'
import type { Weather } from '../../assets/weathers.ts'
import { oncePer } from '../../basics/oncePer.ts'
import { type SkyBlend, skyBlend } from '../../game/sky/sky.ts'
import { skyInSteps } from '../../game/sky/sun.ts'
import { world } from '../../world/current.ts'
import type { MaleconArea, Pier } from '../../world/manifestTypes.ts'
import { lerpColor } from './colors.ts'
import { drawing, type ViewRect } from './drawing.ts'
import { paintTileGrid } from './ground/paving.ts'
import { blendWeatherPalette, materials, type WeatherPalette } from './palettes.ts'
import { boundsOfPoints, boxesOverlap, multiPolygonPath, pointInBox, polylinePath } from './shapes.ts'

type Piece = MaleconArea & { _path?: Path2D }
type Paving = Record<'fill' | 'joint' | 'kerb' | 'inlay', string>
const pavings: Record<'band' | 'esplanade', Record<Weather, Paving>> = materials.malecon

function pavingOf({ style }: Pick<MaleconArea, 'style'>, { from, to, k, storm }: SkyBlend = skyInSteps()): Paving {
  const inks = pavings[style === 'esplanade' ? style : 'band']
  const mixed = (ink: keyof Paving) => lerpColor(lerpColor(inks[from][ink], inks[to][ink], k), inks.storm[ink], storm)
  return { fill: mixed('fill'), joint: mixed('joint'), kerb: mixed('kerb'), inlay: mixed('inlay') }
}

/** A straight ramp to the beach, as a piece of paving. Beside the promenade its slabs have the same direction. */
function rampPiece({ pts: [x0, y0, x1, y1], w }: Pier): Piece {
  const ang = world.MALECON.find((piece) => pointInBox(x1, y1, piece, 0))?.ang ?? Math.atan2(y1 - y0, x1 - x0)
  const halfLength = Math.hypot(x1 - x0, y1 - y0) / 2
  const corner = (along: number, across: number) => [
    (x0 + x1) / 2 + along * halfLength * Math.cos(ang) - (across * w * Math.sin(ang)) / 2,
    (y0 + y1) / 2 + along * halfLength * Math.sin(ang) + (across * w * Math.cos(ang)) / 2,
  ]
  const poly = [corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)].flat()
  return { ...boundsOfPoints(poly), poly, ang, cells: 0 }
}

const rampsOf = oncePer((piers: readonly Pier[]) => piers.filter(({ style }) => PIER_STYLES[style]?.ground === 'promenade').map(rampPiece))

const pathOf = (piece: Piece) => (piece._path ??= multiPolygonPath(piece.polys ?? [piece.poly]))

function paintPiece(piece: Piece, view: ViewRect, floor: 'source-over' | 'destination-out') {
  if (!boxesOverlap(piece, view, 8)) return
  const ctx = drawing.currentContext
  const path = pathOf(piece)
  const paving = pavingOf(piece)
  ctx.globalCompositeOperation = floor
  ctx.fillStyle = paving.fill
  ctx.fill(path, 'evenodd')
  ctx.globalCompositeOperation = 'source-over'
  paintTileGrid(ctx, piece, view, paving, path)
  ctx.strokeStyle = paving.kerb
  ctx.lineWidth = 2
  ctx.lineJoin = 'round'
  ctx.stroke(path)
  for (const kerb of piece.kerbs ?? []) ctx.stroke(polylinePath(kerb))
  ctx.lineJoin = 'miter'
}

/** Draws the promenade's slabs with the still town. Its floor lies under them, and shows where they leave the picture empty. */
export function paintMalecon(view: ViewRect) {
  for (const ramp of rampsOf(world.PIERS)) paintPiece(ramp, view, 'source-over')
  for (const piece of world.MALECON) paintPiece(piece, view, 'destination-out')
}

/** The floors' colours by the sky's palette, which is the same record until the sky changes. */
const floorInks = oncePer((_sky: WeatherPalette) => ({
  band: pavingOf({}, skyBlend()).fill,
  esplanade: pavingOf({ style: 'esplanade' }, skyBlend()).fill,
}))

/** Draws the promenade's floor. It's so large that at dusk it would darken in jumps if it were painted with the still town. */
export function paintMaleconFloor(view: ViewRect) {
  const ctx = drawing.currentContext
  const inks = floorInks(blendWeatherPalette())
  for (const piece of world.MALECON) {
    if (!boxesOverlap(piece, view, 0)) continue
    ctx.fillStyle = piece.style === 'esplanade' ? inks.esplanade : inks.band
    ctx.fill(pathOf(piece), 'evenodd')
  }
}

// The promenade: its paving changes colour with the weather.
import { own } from '../../basics/own.ts'
import { skyInSteps } from '../../game/sky/sun.ts'
import { world } from '../../world/current.ts'
import type { MaleconArea } from '../../world/manifestTypes.ts'
import { lerpColor } from './colors.ts'
import { drawing, type ViewRect } from './drawing.ts'
import { paintTileGrid } from './ground/paving.ts'
import { materials } from './palettes.ts'
import { boxesOverlap, multiPolygonPath } from './shapes.ts'

type Piece = MaleconArea & { _path?: Path2D }
type Paving = (typeof materials.malecon.band)['clear']

function pavingOf({ style }: MaleconArea): Paving {
  const weathers = style === 'esplanade' ? materials.malecon.esplanade : materials.malecon.band
  const { from, to, k, storm } = skyInSteps()
  const [before, after] = [from, to].map((weather) => own(weathers, weather) ?? weathers.clear)
  const mixed = (ink: keyof Paving) => lerpColor(lerpColor(before[ink], after[ink], k), weathers.storm[ink], storm)
  return { fill: mixed('fill'), joint: mixed('joint'), kerb: mixed('kerb'), inlay: mixed('inlay') }
}

export function paintMalecon(view: ViewRect) {
  const ctx = drawing.currentContext
  for (const piece of world.MALECON as Piece[]) {
    if (!boxesOverlap(piece, view, 8)) continue
    piece._path ??= multiPolygonPath(piece.polys ?? [piece.poly])
    const paving = pavingOf(piece)
    ctx.fillStyle = paving.fill
    ctx.fill(piece._path, 'evenodd')
    paintTileGrid(ctx, piece, view, paving, piece._path)
    ctx.strokeStyle = paving.kerb
    ctx.lineWidth = 2
    ctx.lineJoin = 'round'
    ctx.stroke(piece._path)
    ctx.lineJoin = 'miter'
  }
}

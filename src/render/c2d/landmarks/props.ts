// Draws things that stand in several places: churches, statues, bus shelters and road signs.
import { assetCatalogue } from '../../../assets/assetCatalogue.ts'
import { own } from '../../../basics/own.ts'
import { world } from '../../../world/current.ts'
import type { Sign } from '../../../world/manifestTypes.ts'
import { PX_PER_M } from '../../../world/scale.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import type { Vars } from '../parts/formula.ts'
import { evalOn, type Mapper, plainPx } from '../parts/options.ts'
import { paintParts, paintPartsAt } from '../parts/paintParts.ts'
import { pointInBox } from '../shapes.ts'

export const propParts = (name: string) => own(assetCatalogue.props, name)?.parts

interface PropOptions {
  /** In radians. */
  ang?: number
  scale?: number
  /** The width and height that the prop's shares refer to. */
  extent?: readonly [number, number]
  vars?: Vars
}

const onHalf = (size: number | undefined): Mapper => (size === undefined ? plainPx : (value) => evalOn(value, size / 2))

export function paintProp(name: string, x: number, y: number, { ang = 0, scale, extent, vars }: PropOptions = {}) {
  const parts = propParts(name)
  if (!parts) return
  const ctx = drawing.currentContext
  ctx.save()
  ctx.translate(x, y)
  if (ang) ctx.rotate(ang)
  if (scale) ctx.scale(scale, scale)
  paintParts(ctx, parts, { X: onHalf(extent?.[0]), Y: onHalf(extent?.[1]), prop: propParts, vars })
  ctx.restore()
}

export function paintBusStop(x: number, y: number, ang: number, w: number, h: number) {
  paintProp('parada', x, y, { ang, extent: [w, h] })
}

const isFlat = ({ kind }: Sign) => !!own(assetCatalogue.signs, kind)?.flat

/** Whether the sign is upright and in view. */
export const signInView = (sign: Sign, view: ViewRect) => pointInBox(sign.x, sign.y, view, 20) && !isFlat(sign)

/** Draws numbers on the asphalt and the promenade's benches. Marks across a street have a painter of their own. */
export function paintFlatSigns(view: ViewRect) {
  for (const sign of world.SIGNS) {
    if (pointInBox(sign.x, sign.y, view, 0) && isFlat(sign) && !assetCatalogue.signs[sign.kind].across) paintSign(sign)
  }
}

export function paintSign({ kind, x, y, ang = 0, side = 1, value }: Partial<Sign> & Pick<Sign, 'kind' | 'x' | 'y'>, showShadow = true) {
  const art = own(assetCatalogue.signs, kind)
  if (!art) return
  const ctx = drawing.currentContext
  // The map editor gives its signs an empty text if their author has set nothing.
  const vars = { value: String(value || 40) }
  if (!art.turn) {
    if (showShadow && art.shadow) paintPartsAt(art.shadow, x, y, { g: ctx })
    paintPartsAt(art.parts, x, y, { g: ctx, pxPerM: PX_PER_M, prop: propParts, vars })
    return
  }
  const { extent } = art
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(ang + (art.flip === 'side' && side < 0 ? Math.PI : 0))
  paintParts(ctx, art.parts, { X: onHalf(extent?.[0]), Y: onHalf(extent?.[1]), pxPerM: PX_PER_M, prop: propParts, vars })
  ctx.restore()
}

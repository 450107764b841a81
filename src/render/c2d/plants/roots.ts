// Draws the roots of mangroves, which are seen at low tide.
import type { FloraSpecies, Roots } from '../../../assets/floraTypes.ts'
import { toRgba } from '../colors.ts'
import type { Ctx } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { type FloraFrame, wobbleBlob } from './blobs.ts'

/**
 * `radius` is in px and already holds the plant's scale, so painters don't apply `frame.s` again.
 * `tide` runs from 0, dry, to 1, high water; the caller clamps it. Painters leave their inks and
 * line settings on the context.
 */
export type RootPainter<Kind extends Roots = Roots> = (
  ctx: Ctx,
  species: FloraSpecies,
  roots: Kind,
  frame: FloraFrame,
  radius: number,
  tide: number,
) => void

/** The colour of mud, roots and water, whose alpha follows the tide. */
export const tidalInk = (rgb: string, alpha: number) => toRgba(rgb, Number(alpha.toFixed(3)))

/**
 * The alpha falls evenly with the tide: with `alphaDry` 0.9 and `alphaWetLoss` 0.6, half tide
 * gives 0.6 and high tide 0.3. The colour is the species' own `roots`, which must be set for
 * species with these forms, while the numbers come from the form's `roots`.
 */
const rootInk = ({ roots }: FloraSpecies, { alphaDry, alphaWetLoss }: { alphaDry: number; alphaWetLoss: number }, tide: number) =>
  tidalInk(roots!, alphaDry - alphaWetLoss * tide)

/**
 * Gives a whole number from `min` to `min + range`. With min 5 and range 3, a hash of 0.5 gives 5
 * + round(1.5) = 7. It depends on the seed alone, so a tree keeps its number of roots from frame
 * to frame.
 */
const countOf = ({ min, range }: { min: number; range: number }, seed: number) => min + Math.round(hash01(seed * 13.7) * range)

/**
 * Ties each architecture to a painter that takes its own settings, so a new one in `Roots` doesn't
 * compile until it has a painter.
 */
type RootPainters = { readonly [Name in Roots['architecture']]: RootPainter<Extract<Roots, { architecture: Name }>> }

export const ROOT_PAINTERS: RootPainters = Object.freeze({
  /** Stilts that arch out of the trunk; the tide covers their feet. */
  prop(ctx, species, { count, stroke, prop }, { x, y, seed }, radius, tide) {
    const n = countOf(count, seed)
    // The feet draw in as the water rises. With radius 30, minimum 0.8 and gain 0.4, a tide of
    // 0.25 gives 30 × 1.1 = 33 px, and high tide 24 px.
    const reach = radius * (prop.radiusMinR + prop.radiusDryGainR * (1 - tide))
    ctx.strokeStyle = rootInk(species, stroke, tide)
    ctx.lineWidth = stroke.widthPx
    ctx.lineCap = stroke.cap
    for (let i = 0; i < n; i++) {
      const angle = (i / n) * 2 * Math.PI + seed * prop.angleSeed
      // The hash takes the seed and the stilt's index but not the tide, so the stilts keep their
      // proportions while they all shorten together.
      const length = reach * (prop.lengthMin + hash01(seed * prop.lengthSeed + i * prop.lengthStep) * prop.lengthRange)
      const c = Math.cos(angle)
      const s = Math.sin(angle)
      ctx.beginPath()
      ctx.moveTo(x + c * radius * prop.startR, y + s * radius * prop.startYR)
      ctx.quadraticCurveTo(x + c * length * prop.control, y + s * length * prop.controlY, x + c * length, y + s * length * prop.endY)
      ctx.stroke()
    }
  },

  /** Pencils that stand up out of the mud around the tree. */
  spike(ctx, species, { count, stroke, spike }, { x, y, seed }, radius, tide) {
    const n = countOf(count, seed)
    ctx.strokeStyle = rootInk(species, stroke, tide)
    ctx.lineWidth = stroke.widthPx
    ctx.lineCap = stroke.cap
    for (let i = 0; i < n; i++) {
      const angle = (i / n) * 2 * Math.PI + seed * spike.angleSeed
      const ring = radius * (spike.radiusMinR + hash01(seed * spike.radiusSeed + i * spike.radiusStep) * spike.radiusRangeR)
      const height = radius * (spike.heightMinR + hash01(seed * spike.heightSeed + i * spike.heightStep) * spike.heightRangeR)
      const footX = x + Math.cos(angle) * ring
      const footY = y + Math.sin(angle) * ring * spike.radialYSquash
      ctx.beginPath()
      ctx.moveTo(footX, footY)
      // Only the upright part shrinks with the tide: a pencil of 10 px rises 2.5 px at tide 0.75.
      // The outward lean and the foot stay as they are.
      ctx.lineTo(footX + Math.cos(angle) * height * spike.leanR, footY - height * (1 - tide))
      ctx.stroke()
    }
  },

  /** Flat wedges that lean against the trunk. */
  buttress(ctx, species, { count, fill, buttress }, { x, y, seed }, radius, tide) {
    const n = countOf(count, seed)
    const { halfAngle, startR, startYR } = buttress
    ctx.fillStyle = rootInk(species, fill, tide)
    for (let i = 0; i < n; i++) {
      const angle = (i / n) * 2 * Math.PI + seed * buttress.angleSeed
      // A wedge keeps its shape at any tide; the water shows only in the paler ink.
      const end = radius * (buttress.endMinR + hash01(seed * buttress.lengthSeed + i * buttress.lengthStep) * buttress.endRangeR)
      ctx.beginPath()
      ctx.moveTo(x + Math.cos(angle - halfAngle) * radius * startR, y + Math.sin(angle - halfAngle) * radius * startYR)
      ctx.lineTo(x + Math.cos(angle) * end, y + Math.sin(angle) * end * buttress.endY)
      ctx.lineTo(x + Math.cos(angle + halfAngle) * radius * startR, y + Math.sin(angle + halfAngle) * radius * startYR)
      ctx.closePath()
      ctx.fill()
    }
  },

  /** One thick ring around the foot. */
  collar(ctx, species, { fill, collar }, { x, y, seed }, radius, tide) {
    const { yR, radiusR, seedOffset, wobble, points, scaleY, scaleX } = collar
    ctx.fillStyle = rootInk(species, fill, tide)
    // The offset gives the ring another outline than blobs drawn with the plain seed.
    wobbleBlob(ctx, x, y + radius * yR, radius * radiusR, seed + seedOffset, wobble, points, scaleY, scaleX)
    ctx.fill()
  },
})

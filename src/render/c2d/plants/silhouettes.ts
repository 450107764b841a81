// Draws the seven kinds of plants. All numbers come from the plant's form; the name of the species makes no difference.
import type { CrownLayer, FloraForm, FloraSpecies, FrondRing, PlantShadow, TidalRootCrown, Trunk } from '../../../assets/floraTypes.ts'
import { clamp01 } from '../../../basics/clamp.ts'
import type { Ctx } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { canopyTone, type FloraFrame, plantShadow, wobbleBlob } from './blobs.ts'
import { ROOT_PAINTERS, type RootPainter, tidalInk } from './roots.ts'

/**
 * Expects a frame whose `x`, `y`, `s` and `seed` are filled in, as `paintFloraSpecies` does. `x`
 * and `y` are the plant's foot, and heights are subtracted from `y`.
 */
export type Generator<Kind extends FloraForm = FloraForm> = (ctx: Ctx, species: FloraSpecies, form: Kind, frame: FloraFrame) => void

/**
 * Each generator name gets a function for exactly its form, so a form without a generator fails to
 * compile.
 */
type Generators = { readonly [Name in FloraForm['generator']]: Generator<Extract<FloraForm, { generator: Name }>> }

export const FLORA_GENERATORS: Generators = Object.freeze({
  'crown-stack'(ctx, species, form, frame) {
    const { crown, trunk } = form
    const { seed, s } = frame
    const r = species.r * s
    // The trunk goes first, so that the crown covers its top.
    standUp(ctx, species, form, frame)
    // The crown is shifted by up to half of `jitterXR` to either side: with r = 20 and a jitter of
    // 0.2, at most 2 px. The shift hangs on the seed, so it is the same in every frame.
    const x = frame.x + (hash01(seed * 7.7) - 0.5) * r * crown.jitterXR
    const y = frame.y - (species.trunkH + trunk.crownGapPx) * s + (hash01(seed * 11.3) - 0.5) * r * crown.jitterYR
    for (const layer of crown.layers) leaves(ctx, species, layer, x, y, r, seed, crown.scaleY, crown.scaleX)
  },

  'tier-stack'(ctx, species, form, frame) {
    const { tiers } = form
    const { x, y, seed, s } = frame
    standUp(ctx, species, form, frame)
    for (const layer of tiers.layers) leaves(ctx, species, layer, x, y - (species.trunkH + tiers.startPx) * s, species.r * s, seed)
  },

  'column-stack'(ctx, species, form, frame) {
    const { x, y, seed, s } = frame
    standUp(ctx, species, form, frame)
    for (const layer of form.column.layers) leaves(ctx, species, layer, x, y - species.trunkH * s, species.r * s, seed)
  },

  'branch-crown'(ctx, species, form, frame) {
    const { branches, trunk } = form
    const { x, y, seed, s } = frame
    const height = species.trunkH * s
    standUp(ctx, species, form, frame)
    // Only the width is set here. The colour and cap are still those that `standUp` left on the
    // context, so it has to run before.
    ctx.lineWidth = trunk.branchWidthPx * s
    ctx.beginPath()
    for (let k = 0; k < branches.count; k++) {
      // An angle of -π/2 points straight up. A spread of 2 lets a branch lean up to 1 radian to
      // either side.
      const angle = -Math.PI / 2 + (hash01(seed * 13.7 + k * 2.9) - 0.5) * branches.angleSpread
      const length = species.r * s * (branches.lengthMinR + hash01(seed * 23.3 + k) * branches.lengthRangeR)
      const tipX = x + Math.cos(angle) * length
      const tipY = y - height + Math.sin(angle) * length * branches.verticalScale
      // A branch leaves the trunk at a share of its height, but its tip is measured from the
      // trunk's top. The fork then goes on from the tip without a new `moveTo`, so the two stay
      // joined.
      ctx.moveTo(x, y - height * (branches.startMinH + hash01(seed * 5.1 + k) * branches.startRangeH))
      ctx.lineTo(tipX, tipY)
      const fork = angle + (hash01(seed * 31.1 + k) - 0.5) * branches.forkAngleSpread
      ctx.lineTo(tipX + Math.cos(fork) * length * branches.forkLength, tipY + Math.sin(fork) * length * branches.forkVerticalScale)
    }
    ctx.stroke()
  },

  'frond-ring'(ctx, species, form, frame) {
    const { fronds, core } = form
    const { x, y, seed, s } = frame
    // The trunk's top and the crown use the same sway, or they would come apart. A crown painted
    // for the album has time and phase 0, which makes this 0.
    const sway = swayOf(form.trunk, frame)
    const topX = x + sway
    const topY = y - species.trunkH * s
    standUp(ctx, species, form, frame, sway)
    // `standUp` has already dealt with 'shadow' and 'trunk'. Without a part, the whole palm is
    // drawn.
    if (frame.part && frame.part !== 'crown') return
    ctx.fillStyle = canopyTone(species.canopy!, fronds.tone)
    for (let k = 0; k < fronds.count; k++) {
      const angle = (k / fronds.count) * 2 * Math.PI + sway * fronds.angleSway + (hash01(seed * 31.1 + k) - 0.5) * fronds.angleJitter
      const length = species.r * s * (fronds.lengthMinR + hash01(seed * 17.9 + k * 2.7) * fronds.lengthRangeR)
      const leafX = topX + Math.cos(angle) * length
      const leafY = topY + Math.sin(angle) * length * fronds.radialYSquash
      ctx.beginPath()
      // The leaf is an ellipse turned to its own angle, and its centre, not its end, lies at
      // `length` from the top.
      ctx.ellipse(leafX, leafY, fronds.widthPx * s, fronds.heightPx * s, angle, 0, 2 * Math.PI)
      ctx.fill()
    }
    // Comes last, to cover the middle where the leaves meet.
    heart(ctx, species, core, topX, topY, frame)
  },

  'fan-ring'(ctx, species, form, frame) {
    const { fans, core } = form
    const { x, y, seed, s } = frame
    const sway = swayOf(form.trunk, frame)
    const topX = x + sway
    const topY = y - species.trunkH * s
    standUp(ctx, species, form, frame, sway)
    if (frame.part && frame.part !== 'crown') return
    ctx.fillStyle = canopyTone(species.canopy!, fans.tone)
    for (let k = 0; k < fans.count; k++) {
      const angle = (k / fans.count) * 2 * Math.PI + sway * fans.angleSway + (hash01(seed * fans.angleSeed + k) - 0.5) * fans.angleJitter
      const length = species.r * s * (fans.lengthMinR + hash01(seed * fans.lengthSeed + k * fans.lengthStep) * fans.lengthRangeR)
      const flat = length * fans.radialYSquash
      const left = angle - fans.halfAngle
      const right = angle + fans.halfAngle
      const midX = Math.cos(angle) * length
      const midY = Math.sin(angle) * flat
      ctx.beginPath()
      // A fan starts a little way out at `baseR`, runs to its left corner, bends over to the right
      // corner and closes. The control point lies on the middle line at `tipBulgeR` times the
      // length, so a larger value makes the outer edge rounder.
      ctx.moveTo(topX + midX * fans.baseR, topY + midY * fans.baseR)
      ctx.lineTo(topX + Math.cos(left) * length, topY + Math.sin(left) * flat)
      ctx.quadraticCurveTo(
        topX + midX * fans.tipBulgeR,
        topY + midY * fans.tipBulgeR,
        topX + Math.cos(right) * length,
        topY + Math.sin(right) * flat,
      )
      ctx.closePath()
      ctx.fill()
    }
    heart(ctx, species, core, topX, topY, frame)
  },

  /** A mangrove, from the mud up. Its crown lifts off the water as the tide falls. */
  'tidal-root-crown'(ctx, species, form, frame) {
    const { crown } = form
    const { x, y, seed, tMs = 0 } = frame
    // A given radius is taken as it is, without `s`; only the fallback is scaled.
    const radius = frame.radius ?? species.r * frame.s
    const tide = clamp01(frame.tide ?? 0.5)
    // The seed shifts the phase, so that neighbouring mangroves don't swing in step. Just the
    // crown moves, not the roots or the mud.
    const sway = Math.sin(tMs * crown.swaySpeed + seed * crown.swaySeed) * crown.swayPx

    // 'mud' stops after the ground, 'plant' leaves the ground out, and no part draws both, ground
    // first. This lets the ground be drawn in an earlier pass than the plants.
    if (frame.part !== 'plant') paintMud(ctx, species, form, frame, radius, tide)
    if (frame.part === 'mud') return
    // The cast is needed because the compiler can't match the painter with the settings by their
    // shared name. The check below catches a name that the data has but the table lacks.
    const paintRoots = ROOT_PAINTERS[form.roots.architecture] as RootPainter
    if (!paintRoots) throw new Error(`unknown flora root architecture: ${form.roots.architecture}`)
    paintRoots(ctx, species, form.roots, frame, radius, tide)
    // High water makes the crown wider as well as lower. With radius 40, `radiusR` 0.9 and a gain
    // of 0.1, half tide gives 40 × 0.95 = 38 px.
    const r = radius * (crown.radiusR + crown.wetRadiusGainR * tide)
    // The lift is greatest at tide 0 and gone at tide 1. With radius 40 and `dryLiftR` 0.5, a tide
    // of 0.25 raises the crown by 15 px.
    const crownY = y - radius * crown.dryLiftR * (1 - tide)
    for (const layer of crown.layers) {
      // A layer takes its own share of the sway, so layers can shift against each other.
      leaves(ctx, species, layer, x + sway * layer.sway, crownY, r, seed, crown.scaleY, crown.scaleX)
    }
  },
})

/** Draws the mud, the crown's shadow and the ring of water around the roots. */
function paintMud(ctx: Ctx, species: FloraSpecies, form: TidalRootCrown, frame: FloraFrame, radius: number, tide: number) {
  const { mud, shadow, water } = form
  const { x, y, seed, showShadow } = frame
  // Below the limit the mud also fades with the water: an alpha of 0.6 becomes 0.3 at half tide.
  if (tide < mud.visibleBelowTide) {
    ctx.fillStyle = tidalInk(species.mud!, mud.alpha * (1 - tide))
    wobbleBlob(ctx, x, y + 1, radius * mud.radiusR, seed + mud.seedOffset, mud.wobble)
    ctx.fill()
  }
  // Only an explicit false switches the shadow off; a missing value leaves it on.
  if (showShadow !== false) {
    // Mangrove frames bring the model alone, other frames have it with the sun. The sun's position
    // isn't used here: the shadow's offset is fixed by the form.
    const model = frame.shadowModel ?? frame.solar?.model
    if (!model?.color) throw new Error('mangrove shadow requires a JSON shadow model')
    ctx.fillStyle = `rgba(${model.color},${shadow.alpha})`
    wobbleBlob(ctx, x + shadow.xPx, y + shadow.yPx, radius * shadow.radiusR, seed, shadow.wobble)
    ctx.fill()
  }
  // The water is painted over mud and shadow, and grows wider and denser as the tide rises.
  ctx.fillStyle = tidalInk(species.shallow!, water.alpha + water.wetAlphaGain * tide)
  wobbleBlob(ctx, x, y + 1, radius * (water.radiusR + water.wetGainR * tide), seed + water.seedOffset, water.wobble)
  ctx.fill()
}

/** Draws the shadow and the trunk, whose top may sway aside. */
function standUp(ctx: Ctx, species: FloraSpecies, form: { shadow: PlantShadow; trunk: Trunk }, frame: FloraFrame, sway = 0) {
  const { shadow, trunk } = form
  const { x, y, s, part } = frame
  // The shadow is placed by the foot and takes no sway, which is why palm shadows can be drawn
  // apart from the moving palms.
  if (!part || part === 'shadow') plantShadow(ctx, x, y + shadow.baseYPx, species.r * s * shadow.radiusR, shadow, frame)
  // Ends here for 'shadow' and 'crown'. The generator itself decides whether a crown follows.
  if (part && part !== 'trunk') return
  ctx.strokeStyle = species.trunk!
  ctx.lineWidth = trunk.widthPx * s
  ctx.lineCap = trunk.cap
  ctx.beginPath()
  ctx.moveTo(x, y + trunk.baseYPx)
  // Only the upper end moves, so the foot stays planted while the trunk leans.
  ctx.lineTo(x + sway, y - species.trunkH * s)
  ctx.stroke()
}

function leaves(
  ctx: Ctx,
  species: FloraSpecies,
  layer: CrownLayer,
  x: number,
  y: number,
  r: number,
  seed: number,
  scaleY?: number,
  scaleX?: number,
) {
  ctx.fillStyle = canopyTone(species.canopy!, layer.tone)
  const { xR, yR, radiusR, seedOffset, wobble, points } = layer
  // Offsets and size are shares of the crown's radius: with r = 20, an `xR` of -0.25 puts the
  // layer 5 px to the left. A layer's own scale goes before the crown's, even if it is 0.
  wobbleBlob(ctx, x + xR * r, y + yR * r, radiusR * r, seed + seedOffset, wobble, points, layer.scaleY ?? scaleY, layer.scaleX ?? scaleX)
  ctx.fill()
}

/** The px by which a palm's top has swayed aside. */
export const swayOf = ({ swaySpeed, swayPx }: FrondRing['trunk'], { tMs = 0, phase = 0 }: Pick<FloraFrame, 'tMs' | 'phase'>) =>
  Math.sin(tMs * swaySpeed + phase) * swayPx

/** Draws the place where a palm's leaves meet. */
function heart(ctx: Ctx, species: FloraSpecies, core: FrondRing['core'], x: number, y: number, { seed, s }: FloraFrame) {
  ctx.fillStyle = canopyTone(species.canopy!, core.tone)
  wobbleBlob(ctx, x, y, core.radiusPx * s, seed + core.seedOffset, core.wobble, core.points, core.scaleY, core.scaleX)
  ctx.fill()
}

// Painters for pieces of scenes that the part language can't describe: rocks along a shore, plants, a lighthouse, moving water.
import type { flora } from '../../../assets/flora.ts'
import type { Color, FamilyPart } from '../../../assets/partLanguage.ts'
import { own } from '../../../basics/own.ts'
import type { Ctx } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import type { FamilyFrame, PaintOptions } from '../parts/options.ts'
import { TAU } from '../parts/paths.ts'
import type { SolarFrame } from '../plants/blobs.ts'
import { paintFloraSpecies } from '../plants/plants.ts'
import { fillDisc } from '../shapes.ts'

type Numbers = Record<string, number>
type Verb = (ctx: Ctx, part: FamilyPart, frame: FamilyFrame) => void

const inkOf = (part: FamilyPart, field: string, { color }: FamilyFrame) => color(part[field] as Color)
const clockOf = ({ vars }: FamilyFrame) => Number(vars.timeMs ?? 0)

function fillEllipse(ctx: Ctx, x: number, y: number, rx: number, ry: number, ink: string, turned = 0) {
  ctx.fillStyle = ink
  ctx.beginPath()
  ctx.ellipse(x, y, rx, ry, turned, 0, TAU)
  ctx.fill()
}

export const SCENE_VERBS: Readonly<Record<string, Verb>> = Object.freeze({
  riprap(ctx, part, frame) {
    const { minR, radiusRange, stretch, darkEvery, seedMul, step, rotStep } = part as unknown as Numbers
    const rim = (frame.vars.rim ?? []) as readonly (readonly [number, number])[]
    const seed = Number(frame.vars.seed ?? 0)
    const light = inkOf(part, 'light', frame)
    const dark = inkOf(part, 'dark', frame)
    for (const [i, [x, y]] of rim.entries()) {
      const r = minR + hash01(seed * seedMul + i * step) * radiusRange
      fillEllipse(ctx, x, y, r + stretch, r, i % darkEvery === 0 ? light : dark, hash01(i * rotStep + seed) * Math.PI)
    }
  },
  'flora-placements'(ctx, part, frame) {
    const { forms, species: all } = (frame.vars.flora ?? {}) as Partial<typeof flora>
    const species = own(all, part.species as string)
    const form = own(forms, species?.form)
    if (!species || !form) throw new Error(`unknown scene flora species "${part.species}"`)
    const { scale = 1, seed = 0 } = part as unknown as Numbers
    const tMs = clockOf(frame)
    for (const [x, y] of (part.positions ?? []) as readonly (readonly [number, number])[]) {
      paintFloraSpecies(ctx, species, form, {
        x,
        y,
        s: scale,
        seed: seed + x * 0.013 + y * 0.021,
        phase: tMs * 0.001,
        tMs,
        solar: frame.vars.solar as SolarFrame,
        showShadow: part.shadow !== false,
      })
    }
  },
  'lighthouse-tower'(ctx, part, frame) {
    const { shadowDx, shadowDy, shadowRx, shadowRy, baseHalf, topHalf, height, foot } = part as unknown as Numbers
    const { bands, bandTop, bandGap, bandH, edgeWidth, galleryY, galleryW, galleryH } = part as unknown as Numbers
    const { lanternY, lanternR, finialY, finialW, finialH } = part as unknown as Numbers
    fillEllipse(ctx, shadowDx, shadowDy, shadowRx, shadowRy, inkOf(part, 'shadow', frame))
    const outline = () => {
      ctx.beginPath()
      ctx.moveTo(-baseHalf, foot)
      ctx.lineTo(-topHalf, -height)
      ctx.lineTo(topHalf, -height)
      ctx.lineTo(baseHalf, foot)
      ctx.closePath()
    }
    outline()
    ctx.fillStyle = inkOf(part, 'body', frame)
    ctx.fill()
    ctx.save()
    ctx.clip()
    ctx.fillStyle = inkOf(part, 'band', frame)
    for (let k = 0; k < bands; k++) ctx.fillRect(-baseHalf - 1, -bandTop + k * bandGap, 2 * baseHalf + 2, bandH)
    ctx.restore()
    outline()
    ctx.strokeStyle = inkOf(part, 'edge', frame)
    ctx.lineWidth = edgeWidth
    ctx.stroke()
    ctx.fillStyle = inkOf(part, 'gallery', frame)
    ctx.fillRect(-galleryW / 2, -galleryY, galleryW, galleryH)
    ctx.fillRect(-finialW / 2, -finialY, finialW, finialH)
    ctx.fillStyle = inkOf(part, 'lantern', frame)
    fillDisc(ctx, 0, -lanternY, lanternR)
  },
  'fountain-water'(ctx, part, frame) {
    const { waterR, ripples, rippleWidth, rippleSpeed, jetBase, jetBob, jetSpeed, jetHalfW } = part as unknown as Numbers
    const { droplets, dropletR, dropletSpread, dropletBase, dropletSpeed, dropletPhase, dropletRise, dropletSpin } =
      part as unknown as Numbers
    const a = clockOf(frame) * rippleSpeed
    ctx.save()
    ctx.beginPath()
    ctx.arc(0, 0, waterR, 0, TAU)
    ctx.clip()
    ctx.fillStyle = inkOf(part, 'water', frame)
    ctx.fillRect(-waterR, -waterR, 2 * waterR, 2 * waterR)
    ctx.strokeStyle = inkOf(part, 'ripple', frame)
    ctx.lineWidth = rippleWidth
    for (let k = 0; k < ripples; k++) {
      const r = ((a + k / ripples) % 1) * waterR
      ctx.globalAlpha = Math.max(0, 1 - r / waterR)
      ctx.beginPath()
      ctx.arc(0, 0, r, 0, TAU)
      ctx.stroke()
    }
    ctx.restore()
    const h = jetBase + Math.sin(a * jetSpeed) * jetBob
    fillEllipse(ctx, 0, -h / 2, jetHalfW, h / 2, inkOf(part, 'jet', frame))
    for (let k = 0; k < droplets; k++) {
      const angle = (k / droplets) * TAU + a * dropletSpin
      const distance = dropletBase + ((a * dropletSpeed + k * dropletPhase) % dropletSpread)
      fillDisc(ctx, Math.cos(angle) * distance, -h + Math.sin(angle) * dropletRise, dropletR)
    }
  },
  'pool-water'(ctx, part, frame) {
    const { speed, waterRx, waterRy, deepX, deepY, deepRx, deepRy, shallowX, shallowY, shallowRx, shallowRy } = part as unknown as Numbers
    const { shimmerLines, shimmerTop, shimmerGap, shimmerAmp, shimmerWave, shimmerStep, shimmerWidth } = part as unknown as Numbers
    const { shimmerFreq, shimmerSpeedA, shimmerSpeedB } = part as unknown as Numbers
    const a = clockOf(frame) * speed
    ctx.save()
    ctx.beginPath()
    ctx.ellipse(0, 0, waterRx, waterRy, 0, 0, TAU)
    ctx.clip()
    ctx.fillStyle = inkOf(part, 'water', frame)
    ctx.fillRect(-waterRx - 4, -waterRy - 4, 2 * waterRx + 8, 2 * waterRy + 8)
    fillEllipse(ctx, deepX, deepY, deepRx, deepRy, inkOf(part, 'deep', frame))
    fillEllipse(ctx, shallowX, shallowY, shallowRx, shallowRy, inkOf(part, 'shallow', frame))
    ctx.strokeStyle = inkOf(part, 'shimmer', frame)
    ctx.lineWidth = shimmerWidth
    for (let k = 0; k < shimmerLines; k++) {
      const y = shimmerTop + k * shimmerGap + Math.sin(a * shimmerSpeedA + k) * shimmerAmp
      ctx.beginPath()
      for (let x = -waterRx; x <= waterRx; x += shimmerStep) {
        ctx.lineTo(x, y + Math.sin(x * shimmerFreq + a * shimmerSpeedB + k) * shimmerWave)
      }
      ctx.stroke()
    }
    ctx.restore()
  },
} satisfies Record<string, Verb>)

export const paintSceneVerb: PaintOptions['family'] = (ctx, part, frame) => {
  const paint = own(SCENE_VERBS, part.verb)
  if (!paint) throw new Error(`unknown scene family verb "${part.verb}"`)
  paint(ctx, part, frame)
}

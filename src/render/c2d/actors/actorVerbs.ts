// Painters for pieces of figures that the part language can't describe: swarms and rings whose members all move differently.
import type { Color, FamilyPart } from '../../../assets/partLanguage.ts'
import type { Ctx } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import type { FamilyFrame } from '../parts/options.ts'
import { TAU } from '../parts/paths.ts'
import { fillDisc } from '../shapes.ts'
import { getPath, rgbaText } from './actorColor.ts'

type Numbers = Record<string, number>
type Verb = (ctx: Ctx, part: FamilyPart, frame: FamilyFrame) => void

const fillInk = (part: FamilyPart, frame: FamilyFrame) => frame.color(part.fill as Color)
const strokeInk = (part: FamilyPart, frame: FamilyFrame) => frame.color(part.stroke as Color)

function leaf(ctx: Ctx, x: number, y: number, rx: number, ry: number, rotation: number) {
  ctx.beginPath()
  ctx.ellipse(x, y, rx, ry, rotation, 0, TAU)
  ctx.fill()
}

export const ACTOR_VERBS: Readonly<Record<string, Verb>> = Object.freeze({
  'cycle-puffs'(ctx, part, frame) {
    const { n = 0, rate, phaseStep, forward, lift, driftX, driftY, r, rGrow } = part as unknown as Numbers
    const { timeMs, angle = 0 } = frame.vars as Numbers
    const x = frame.X(part.cx) + Math.cos(angle) * forward
    const y = frame.Y(part.cy) + Math.sin(angle) * forward + lift
    ctx.fillStyle = fillInk(part, frame)
    for (let i = 0; i < n; i++) {
      const age = (timeMs * rate + i * phaseStep) % 1
      fillDisc(ctx, x - age * driftX, y - age * driftY, r + age * rGrow)
    }
  },
  'boil-arcs'(ctx, part, frame) {
    const { n = 0, width = 1, hashStep, phaseRate, step, breatheRate, breatheAmp } = part as unknown as Numbers
    const { radiusBase, radiusRange, spanBase, spanRange } = part as unknown as Numbers
    const { phase, timeMs, radius } = frame.vars as Numbers
    ctx.strokeStyle = strokeInk(part, frame)
    ctx.lineWidth = width
    for (let i = 0; i < n; i++) {
      const h = hash01(i * hashStep + phase)
      const start = phase * phaseRate + i * step + Math.sin(timeMs * breatheRate + i) * breatheAmp
      ctx.beginPath()
      ctx.arc(frame.X(part.cx), frame.Y(part.cy), radius * (radiusBase + h * radiusRange), start, start + spanBase + h * spanRange)
      ctx.stroke()
    }
  },
  'swirl-flashes'(ctx, part, frame) {
    const { n = 0, hashX, hashY, spinRate, reverseAt, radiusBase, radiusRange, turnOffset = 0 } = part as unknown as Numbers
    const { rxBase, rxRange, ryBase, ryRange, alphaBase, alphaRange } = part as unknown as Numbers
    const { phase, timeMs, radius } = frame.vars as Numbers
    const rgb = getPath(frame.vars.registry, String(part.rgb).replace(/^@/, '')) as readonly number[]
    for (let i = 0; i < n; i++) {
      const d = hash01(i * hashX + phase)
      const e = hash01(i * hashY + phase)
      const angle = d * TAU + timeMs * spinRate * (e > reverseAt ? 1 : -1)
      const distance = radius * (radiusBase + e * radiusRange)
      const x = frame.X(part.cx) + Math.cos(angle) * distance
      const y = frame.Y(part.cy) + Math.sin(angle) * distance
      ctx.fillStyle = rgbaText(rgb, alphaBase + d * alphaRange)
      leaf(ctx, x, y, rxBase + e * rxRange, ryBase + d * ryRange, angle + turnOffset * TAU)
    }
  },
  'fish-flashes'(ctx, part, frame) {
    if (frame.vars.taken === true) return
    const { n = 0, step, rate, radiusBase, radiusStep, radiusCycle, yScale, rx, ry } = part as unknown as Numbers
    const { phase, timeMs } = frame.vars as Numbers
    ctx.fillStyle = fillInk(part, frame)
    for (let i = 0; i < n; i++) {
      const angle = phase + i * step + timeMs * rate
      const distance = radiusBase + (i % radiusCycle) * radiusStep
      leaf(ctx, Math.cos(angle) * distance, Math.sin(angle) * distance * yScale, rx, ry, angle)
    }
  },
  'root-fan'(ctx, part, frame) {
    const { n, width, gap, baseY, heightBase, heightStep, heightCycle, swayRate, swayAmp } = part as unknown as Numbers
    const { controlDx, controlY, tipDx } = part as unknown as Numbers
    const { phase, timeMs } = frame.vars as Numbers
    ctx.strokeStyle = strokeInk(part, frame)
    ctx.lineWidth = width
    ctx.lineCap = (part.cap as CanvasLineCap) ?? 'round'
    for (let i = 0; i < n; i++) {
      const d = i - (n - 1) / 2
      const height = heightBase + (i % heightCycle) * heightStep + Math.sin(timeMs * swayRate + phase + d) * swayAmp
      const x = d * gap
      ctx.beginPath()
      ctx.moveTo(x, baseY)
      ctx.quadraticCurveTo(x + controlDx, -height * controlY, d % 2 !== 0 ? x + tipDx : x - tipDx, -height)
      ctx.stroke()
    }
    ctx.lineCap = 'butt'
  },
  'whirlpool-rings'(ctx, part, frame) {
    const { n, radiusBase, radiusStep, widthBase, widthStep, startStep, span } = part as unknown as Numbers
    const { radius } = frame.vars as Numbers
    ctx.strokeStyle = strokeInk(part, frame)
    ctx.lineCap = (part.cap as CanvasLineCap) ?? 'round'
    for (let i = 0; i < n; i++) {
      ctx.lineWidth = widthBase - i * widthStep
      ctx.beginPath()
      ctx.arc(0, 0, radius * (radiusBase + i * radiusStep), i * startStep, i * startStep + span)
      ctx.stroke()
    }
    ctx.lineCap = 'butt'
  },
  'whirlpool-foam'(ctx, part, frame) {
    const { n, step, radiusBase, radiusStep, radiusCycle, r } = part as unknown as Numbers
    const { radius } = frame.vars as Numbers
    ctx.fillStyle = fillInk(part, frame)
    for (let i = 0; i < n; i++) {
      const distance = radius * (radiusBase + (i % radiusCycle) * radiusStep)
      fillDisc(ctx, Math.cos(i * step) * distance, Math.sin(i * step) * distance, r)
    }
  },
  'wake-rings'(ctx, part, frame) {
    const { rate, pulse, width } = part as unknown as Numbers
    const { phase, timeMs, radius = 0 } = frame.vars as Numbers
    const grown = radius + Math.sin(timeMs * rate + phase) * pulse
    ctx.strokeStyle = strokeInk(part, frame)
    ctx.lineWidth = width
    for (const offset of part.offsets as number[]) {
      ctx.beginPath()
      ctx.arc(0, 0, Math.max(0, grown + offset), 0, TAU)
      ctx.stroke()
    }
  },
} satisfies Record<string, Verb>)

import { currentTornado } from '../../../game/sky/tornado.ts'
import { world } from '../../../world/current.ts'
import { type Ctx, drawing, type ViewRect } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { beginUpright } from '../labels.ts'
import { materials } from '../palettes.ts'
import { pointInBox } from '../shapes.ts'

const RINGS = 7
const STREAKS = 4
/** The number of corners along each side of a streak. */
const STEPS = 8
const FLECKS = 22
const FLECK_INKS = ['debris', 'leaf', 'plank'] as const

/** The funnel's measures in world px. It stands in the middle and leans about. */
const FUNNEL = { height: 104, foot: 4, top: 42, coils: 13 }

/**
 * Draws the tornado with rings of dust, or of spray at sea. The outermost ring is a warning: it lies just outside the pull.
 */
export function drawTornado(view: ViewRect) {
  const tornado = currentTornado()
  if (!tornado || !pointInBox(tornado.x, tornado.y, view, 1.15 * tornado.r)) return
  const { x, y, r, ph } = tornado
  const { dust, dustEdge, eye, spray } = materials.tornado
  const ctx = drawing.currentContext
  ctx.save()
  ctx.translate(x, y)
  const light = world.inWater(x, y) ? spray : dust
  for (let ring = 0; ring < RINGS; ring++) {
    ctx.fillStyle = ring % 2 ? dustEdge : light
    traceStreaks(ctx, r * (0.3 + 0.135 * ring), ph * (1.7 - 0.16 * ring) + 2.4 * ring)
    ctx.fill()
  }
  drawFlecks(ctx, r, ph)
  ctx.fillStyle = eye
  ctx.beginPath()
  ctx.ellipse(0, 0, 0.14 * r, 0.08 * r, 0, 0, 2 * Math.PI)
  ctx.fill()
  beginUpright(ctx, 0, 0)
  drawFunnel(ctx, ph)
  ctx.restore()
}

/** Makes the context's path the streaks of one ring. They are pointed at both ends and lead a little inward. */
function traceStreaks(ctx: Ctx, radius: number, start: number) {
  ctx.beginPath()
  for (let streak = 0; streak < STREAKS; streak++) {
    const from = start + (streak / STREAKS) * 2 * Math.PI
    for (let i = 0; i < 2 * STEPS; i++) {
      const along = (i < STEPS ? i : 2 * STEPS - i) / STEPS
      const aside = (i < STEPS ? 1 : -1) * Math.sin(along * Math.PI) * 3.2
      const distance = radius * (0.92 + 0.12 * along) + aside
      const angle = from - 1.15 * along
      ctx[i ? 'lineTo' : 'moveTo'](distance * Math.cos(angle), distance * Math.sin(angle))
    }
    ctx.closePath()
  }
}

function drawFlecks(ctx: Ctx, r: number, ph: number) {
  for (let i = 0; i < FLECKS; i++) {
    const n = hash01(7.13 * i)
    const distance = r * (0.24 + 0.84 * n)
    const angle = ph * (1.1 + 0.5 * n) + 2 * Math.PI * hash01(3.7 * i)
    const size = 2 + 2.6 * hash01(5.3 * i)
    ctx.fillStyle = materials.tornado[FLECK_INKS[i % FLECK_INKS.length]]
    ctx.beginPath()
    ctx.ellipse(Math.cos(angle) * distance, Math.sin(angle) * distance, size, 0.5 * size, angle + ph, 0, 2 * Math.PI)
    ctx.fill()
  }
}

function drawFunnel(ctx: Ctx, ph: number) {
  const { funnel, funnelLit } = materials.tornado
  const { height, foot, top, coils } = FUNNEL
  for (let coil = 0; coil <= coils; coil++) {
    const up = coil / coils
    const rx = foot + (top - foot) * up ** 1.5
    const x = Math.sin(0.9 * ph - 2.6 * up) * 9 * up
    const y = -height * up
    ctx.fillStyle = funnel
    ctx.beginPath()
    ctx.ellipse(x, y, rx, 0.3 * rx + 3, 0, 0, 2 * Math.PI)
    ctx.fill()
    // The bright spots run round the front of the funnel.
    const turn = (3 * ph + 1.9 * coil) % Math.PI
    ctx.strokeStyle = funnelLit
    ctx.lineWidth = 1.6
    ctx.beginPath()
    ctx.ellipse(x, y, rx, 0.3 * rx + 3, 0, Math.max(0, turn - 0.5), Math.min(Math.PI, turn + 0.7))
    ctx.stroke()
  }
}

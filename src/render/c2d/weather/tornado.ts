import { currentTornado } from '../../../game/sky/tornado.ts'
import { world } from '../../../world/current.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { materials } from '../palettes.ts'
import { fillDisc, pointInBox } from '../shapes.ts'

const RINGS = 4
const ARCS = 5
const FLECKS = 14

/** Rings of dust, or of spray at sea, that turn the slower the further out they are, with an eye in the middle. */
export function drawTornado(view: ViewRect) {
  const tornado = currentTornado()
  if (!tornado || !pointInBox(tornado.x, tornado.y, view, tornado.r)) return
  const { x, y, r, ph } = tornado
  const { dust, dustEdge, eye, debris, spray } = materials.tornado
  const ctx = drawing.currentContext
  ctx.save()
  ctx.translate(x, y)
  for (let ring = 0; ring < RINGS; ring++) {
    const start = ph * (1.6 - 0.28 * ring)
    ctx.strokeStyle = ring === RINGS - 1 ? dustEdge : world.inWater(x, y) ? spray : dust
    ctx.lineWidth = r * (0.16 - 0.02 * ring)
    ctx.beginPath()
    for (let arc = 0; arc < ARCS; arc++) {
      const from = start + (arc / ARCS) * 2 * Math.PI
      ctx.arc(0, 0, r * (0.34 + 0.22 * ring), from, from + 0.82)
    }
    ctx.stroke()
  }
  ctx.fillStyle = eye
  fillDisc(ctx, 0, 0, 0.2 * r)
  ctx.fillStyle = debris
  for (let i = 0; i < FLECKS; i++) {
    const n = hash01(7.13 * i)
    const distance = r * (0.24 + 0.66 * n)
    const angle = ph * (1.1 + n) + 2 * Math.PI * n
    const size = 1.2 + 2.4 * n
    ctx.beginPath()
    ctx.ellipse(Math.cos(angle) * distance, 0.72 * Math.sin(angle) * distance, size, 0.55 * size, angle, 0, 2 * Math.PI)
    ctx.fill()
  }
  ctx.restore()
}

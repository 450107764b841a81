// Draws the channel's buoys, which lie there in every mode: red ones to the right of a boat that crosses, green ones to the left.
import { type ChannelBuoy, crossingChannels } from '../../../game/crossing/channel.ts'
import { state } from '../../../game/state.ts'
import { world } from '../../../world/current.ts'
import { Surface } from '../../../world/enums.ts'
import { type Ctx, drawing, type ViewRect } from '../drawing.ts'
import { materials } from '../palettes.ts'
import { fillDisc, pointInBox, traceCircle } from '../shapes.ts'

const inks = materials.estero.buoy
const TAU = 2 * Math.PI

/** Whether the buoy lies on water: where the tiles have a dry bank, there is none. */
const afloat = ({ x, y }: ChannelBuoy) => world.surfaceAt(x, y) === Surface.WATER

export function drawChannelBuoys(view: ViewRect, t: number) {
  for (const { buoys } of crossingChannels().values()) {
    for (const buoy of buoys) if (pointInBox(buoy.x, buoy.y, view, 24) && afloat(buoy)) drawBuoy(buoy, t)
  }
}

function fillEllipse(ctx: Ctx, x: number, y: number, rx: number, ry: number, turned = 0) {
  ctx.beginPath()
  ctx.ellipse(x, y, rx, ry, turned, 0, TAU)
  ctx.fill()
}

/** The buoy swings about its mooring, while its shadow and foam stay in place. */
export function drawBuoy({ x, y, red, ph }: ChannelBuoy, t: number) {
  const ctx = drawing.currentContext
  const ink = red ? inks.red : inks.green
  const bob = Math.sin(1.6 * t + ph)
  const r = 6 + 0.25 * bob
  const cx = x + 2.2 * Math.cos(0.7 * t + ph)
  const cy = y + 1.4 * Math.sin(0.5 * t + 1.7 * ph)

  ctx.fillStyle = inks.shadow
  fillEllipse(ctx, x + 2, y + 5, r + 0.5, 0.42 * (r + 0.5))
  ctx.beginPath()
  ctx.ellipse(x, y + 1, r + 3.4 + 0.9 * bob, 0.58 * (r + 3.4), 0, 0, TAU)
  ctx.strokeStyle = inks.foam
  ctx.lineWidth = 1.2
  ctx.stroke()

  ctx.fillStyle = ink.rim
  fillDisc(ctx, cx, cy, r + 1.2)
  ctx.fillStyle = ink.body
  fillDisc(ctx, cx, cy, r)
  ctx.fillStyle = inks.hilite
  fillEllipse(ctx, cx - 0.36 * r, cy - 0.42 * r, 0.34 * r, 0.22 * r, -0.6)

  ctx.beginPath()
  for (let arm = 0; arm < 4; arm++) {
    const dx = [1, 0, -1, 0][arm] * r
    const dy = [0, 1, 0, -1][arm] * r
    ctx.moveTo(cx + 0.42 * dx, cy + 0.42 * dy)
    ctx.lineTo(cx + 0.95 * dx, cy + 0.95 * dy)
  }
  ctx.strokeStyle = inks.reflector
  ctx.lineWidth = 1.3
  ctx.stroke()
  if (red) {
    ctx.beginPath()
    ctx.rect(cx - 0.4 * r, cy - 0.4 * r, 0.8 * r, 0.8 * r)
  } else traceCircle(ctx, cx, cy, 0.44 * r)
  ctx.strokeStyle = ink.pale
  ctx.lineWidth = 1.2
  ctx.stroke()

  if (state.weather === 'night' && Math.sin(2.4 * t + 3 * ph) > 0.2) {
    ctx.fillStyle = ink.halo
    fillDisc(ctx, cx, cy, r + 7)
    ctx.fillStyle = ink.lamp
    fillDisc(ctx, cx, cy, 2.6)
  } else {
    ctx.fillStyle = inks.lampOff
    fillDisc(ctx, cx, cy, 1.5)
  }
}

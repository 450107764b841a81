// Draws the hazards of the estuary crossing, except the sandbanks, which lie under all others.
import { actors } from '../../../assets/actors.ts'
import { ArtRegistry } from '../../../assets/artRegistry.ts'
import type { CrossingThing, Drifter, Fisherman, Whirlpool } from '../../../game/crossing/hazards.ts'
import { state } from '../../../game/state.ts'
import { evalAnimations } from '../actors/channels.ts'
import { type ActorOptions, drawActor } from '../actors/drawActor.ts'
import { drawFigure } from '../actors/people.ts'
import { drawing } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { materials } from '../palettes.ts'
import { fillDisc } from '../shapes.ts'
import { cameraRotation } from '../view.ts'

const inks = materials.estero.pescador

/** The rotation for things that are drawn as seen from the side. */
const upright = () => -cameraRotation()

function drawThing(actor: keyof typeof actors, { x, y, a, ph }: CrossingThing, t: number, extra?: ActorOptions) {
  drawActor(drawing.currentContext, ArtRegistry, actor, { x, y, rotation: a, phase: ph, timeMs: t * 1000, ...extra })
}

export function drawHazard(thing: CrossingThing, t: number) {
  switch (thing.kind) {
    case 'panga':
      return drawPanga(thing, t)
    case 'fish':
      return drawThing('esteroFish', thing, t, {
        rotation: thing.a + 0.3 * Math.sin(0.8 * t + thing.ph),
        variant: thing.taken ? 'taken' : undefined,
      })
    case 'gulls':
      return thing.taken ? undefined : drawGullSwarm(thing, t)
    case 'roots':
      return drawThing('esteroRoots', thing, t, { rotation: upright(), variant: state.weather === 'night' ? 'night' : undefined })
    case 'remolino':
      return drawWhirlpool(thing, t)
    case 'pescador':
      return drawNet(thing, t)
    case 'yate':
      return drawThing('esteroYacht', thing, t, { radius: thing.r })
  }
}

/** Draws a panga. The fisher in its stern stays upright, whatever the boat's heading. */
function drawPanga(panga: Drifter, t: number) {
  const { ph } = panga
  const { bob, yaw } = evalAnimations(actors.esteroPanga.animations, { timeMs: t * 1000, phase: ph }) as { bob: number; yaw: number }
  const y = panga.y + bob
  const rotation = panga.a + yaw
  drawThing('esteroPanga', panga, t, { y, rotation })
  const astern = 6.12
  drawFigure('fisher', {
    x: panga.x - astern * Math.cos(rotation),
    y: y - astern * Math.sin(rotation),
    hue: Math.round(320 * hash01(12.9898 * ph + 4.1)),
    ph: 1.4 * t + ph,
  })
}

function drawGullSwarm(swarm: Drifter, t: number) {
  const rotation = upright()
  for (let i = 0; i < 11; i++) {
    const angle = swarm.ph + 0.55 * i
    const wingW = 3.4 + 0.7 * (i % 3)
    drawThing('esteroGull', swarm, t, {
      x: swarm.x + Math.cos(angle + 0.7 * t) * (14 + 3.2 * i),
      y: swarm.y + Math.sin(angle + 0.9 * t) * (9 + 1.7 * i) - 3 * Math.sin(3 * t + i),
      rotation,
      phase: i,
      wingW,
      negW: -wingW,
    })
  }
}

function drawWhirlpool(pool: Whirlpool, t: number) {
  drawThing('esteroRemolino', pool, t, { rotation: pool.ph + 0.9 * t * (Math.sign(pool.pull) || 1), radius: pool.r })
}

/** Draws a fisher's net, which hangs on six floats between the boat and a buoy. */
function drawNet(fisherman: Fisherman, t: number) {
  const ctx = drawing.currentContext
  const { x, y, fx, fy, ph } = fisherman
  ctx.strokeStyle = inks.net
  ctx.lineWidth = 1.6
  ctx.setLineDash([7, 7])
  ctx.beginPath()
  ctx.moveTo(x, y)
  ctx.lineTo(fx, fy)
  ctx.stroke()
  ctx.setLineDash([])
  ctx.fillStyle = inks.float
  for (let i = 0; i < 6; i++) {
    const share = (i + 1) / 7
    fillDisc(ctx, x + (fx - x) * share, y + (fy - y) * share + 1.4 * Math.sin(2.1 * t + ph + i), 2.6)
  }
  ctx.fillStyle = inks.buoy
  fillDisc(ctx, fx, fy, 4.2)
  drawThing('esteroPescadorBoat', fisherman, t, { rotation: fisherman.a + Math.PI / 2 })
}

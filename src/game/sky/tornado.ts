// The tornado of a severe storm. There is one at most, and it roams near the player.
import { randomIn } from '../../basics/chance.ts'
import type { Point } from '../../basics/route.ts'
import { worldTuning } from '../data/worldTuning.ts'
import { state } from '../state.ts'
import { stormSeverity, tornadoWeather } from './sky.ts'

export interface Tornado {
  x: number
  y: number
  vx: number
  vy: number
  /** The angle by which it has turned, for the picture. */
  ph: number
  r: number
  pull: number
  /** The seconds until it's gone. */
  life: number
}

const { tornadoPull, tornadoRadius, tornadoSpeed } = worldTuning.day
const OUT_OF_SIGHT = 2400

let tornado: Tornado | null = null

export const currentTornado = () => tornado

/** To be called when a run starts, or the last run's tornado might roam where the player sets out. */
export function forgetTornado() {
  tornado = null
}

/** A tornado starts outside the picture and heads toward the player, up to 45 degrees off. */
function spawnTornado(): Tornado {
  const angle = Math.random() * Math.PI * 2
  const distance = randomIn([520, 900])
  const heading = angle + Math.PI + ((Math.random() - 0.5) * Math.PI) / 2
  return {
    x: state.p.x + distance * Math.cos(angle),
    y: state.p.y + distance * Math.sin(angle),
    vx: tornadoSpeed * Math.cos(heading),
    vy: tornadoSpeed * Math.sin(heading),
    ph: 0,
    r: tornadoRadius * (0.7 + 0.5 * stormSeverity()),
    pull: tornadoPull * (0.6 + 0.6 * stormSeverity()),
    life: randomIn([26, 48]),
  }
}

export function stepTornado(dt: number) {
  if (!tornadoWeather()) tornado = null
  else if (!tornado) tornado = spawnTornado()
  else {
    tornado.ph += 3.4 * dt
    tornado.x += tornado.vx * dt
    tornado.y += tornado.vy * dt
    tornado.life -= dt
    if (tornado.life <= 0 || Math.hypot(tornado.x - state.p.x, tornado.y - state.p.y) > OUT_OF_SIGHT) tornado = null
  }
}

/** The tornado's pull at a place, in px/s², and its spin, in rad/s; null out of its reach. */
export function tornadoForce({ x, y }: Point): { ax: number; ay: number; spin: number } | null {
  if (!tornado) return null
  const dx = tornado.x - x
  const dy = tornado.y - y
  const distance = Math.hypot(dx, dy)
  if (distance > tornado.r || distance < 0.001) return null
  const strength = 1 - distance / tornado.r
  const pull = (tornado.pull * strength) / distance
  return { ax: (0.45 * dx - 0.8 * dy) * pull, ay: (0.45 * dy + 0.8 * dx) * pull, spin: 1.4 * strength }
}

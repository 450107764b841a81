import { anyAngle } from '../../basics/chance.ts'
import type { Point } from '../../basics/route.ts'
import type { Pedestrian } from '../figures.ts'

/**
 * Somebody like no other, but for what is told of them. All have the same fields in the same order: a hundred people are
 * looked at many times a frame, and that is several times faster when they are alike.
 */
export const newPerson = ({ x, y, ...traits }: Partial<Pedestrian> & Point): Pedestrian => ({
  x,
  y,
  ang: anyAngle(),
  v: 0,
  hue: Math.floor(Math.random() * 360),
  ph: anyAngle(),
  dead: false,
  persistent: false,
  kind: undefined,
  stationary: false,
  editorRoute: undefined,
  bus: false,
  phase: undefined,
  stop: undefined,
  road: undefined,
  s: 0,
  side: 1,
  baseOff: 0,
  off: 0,
  crossing: false,
  crossPhase: 0,
  field: false,
  stadium: undefined,
  inset: 0,
  swim: false,
  balneario: undefined,
  game: undefined,
  pier: undefined,
  face: 0,
  nx: 0,
  ny: 0,
  tx: 0,
  ty: 0,
  cls: undefined,
  ...traits,
})

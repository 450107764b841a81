import { anyAngle } from '../../basics/chance.ts'
import type { Point } from '../../basics/route.ts'
import type { Movement, Movements, Pedestrian } from '../figures.ts'

type Traits = Partial<Omit<Pedestrian, 'moves' | 'where'>> & Point

/**
 * Somebody like no other, but for what is told of them. All have the same fields in the same order: a hundred people are
 * looked at many times a frame, and that is several times faster when they are alike.
 */
export const newPerson = <M extends Movement>(moves: M, where: Movements[M], { x, y, ...traits }: Traits) =>
  ({
    x,
    y,
    moves,
    where,
    ang: anyAngle(),
    v: 0,
    hue: Math.floor(Math.random() * 360),
    ph: anyAngle(),
    dead: false,
    persistent: false,
    kind: undefined,
    nx: 0,
    ny: 0,
    editorId: undefined,
    drawStyle: undefined,
    color: undefined,
    scale: 1,
    ...traits,
  }) as Pedestrian<M>

/** They move in another way from now on. */
export const beginTo = <M extends Movement>(person: Pedestrian, moves: M, where: Movements[M]) => {
  Object.assign(person, { moves, where })
}

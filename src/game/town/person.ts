import { anyAngle } from '../../basics/chance.ts'
import type { Point } from '../../basics/route.ts'
import type { Movement, Movements, Pedestrian } from '../figures.ts'

type Traits = Partial<Omit<Pedestrian, 'moves' | 'where'>> & Point

/**
 * Makes a person with these traits and random others. All people have the same fields in the same order: a hundred of them are
 * read many times a frame, which is several times faster if their records are alike.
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

/** Changes the way in which a person moves. */
export const beginTo = <M extends Movement>(person: Pedestrian, moves: M, where: Movements[M]) => {
  Object.assign(person, { moves, where })
}

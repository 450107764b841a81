import type { ActorForm, Channels } from '../actorTypes.ts'
import { mul } from '../formulas.ts'
import type { Color, Point, ShapePart } from '../partLanguage.ts'

/** A point in a frame, in shares of the frame's half size. */
const on = (kx: number, ky: number): Point => [
  [kx, 0],
  [ky, 0],
]

/** The direction of the map's south, as seen from a boat: its shadow falls there, wherever the boat heads. */
const south: Channels = { southX: { wave: 'sin', source: 'rotation' }, southY: { wave: 'cos', source: 'rotation' } }

/** Boats are drawn in a frame of half length L and half width H. */
const framed = (parts: readonly ShapePart[]): readonly ShapePart[] => [{ shape: 'group', hw: '$L', hh: '$H', parts }]
const ownHull: ShapePart = { shape: 'prop', ref: 'hull' }
const outboard = (ink: Color, from: Point, to: Point): ShapePart => ({
  shape: 'stroke',
  pts: [from, to],
  stroke: ink,
  width: 1.6,
  cap: 'round',
})

export const boats = {
  hull: {
    parts: framed([
      {
        shape: 'ellipse',
        cx: mul(0.7, 'H', 'southX'),
        cy: mul(0.7, 'H', 'southY'),
        rx: mul(0.95, 'L'),
        ry: mul(0.8, 'H'),
        fill: '@hull.shadow',
      },
      {
        shape: 'poly',
        pts: [
          on(1, 0),
          { q: on(0.55, -1), to: on(-0.7, -0.9) },
          { q: on(-1, -0.5), to: on(-1, 0) },
          { q: on(-1, 0.6), to: on(-0.7, 0.9) },
          { q: on(0.55, 1), to: on(1, 0) },
        ],
        fill: '$topsides',
      },
      {
        shape: 'poly',
        pts: [on(0.92, 0), { q: on(0.5, 1), to: on(-0.7, 0.88) }, { q: on(-1, 0.55), to: on(-1, 0) }],
        fill: '@hull.boottop',
      },
    ]),
  },
  boat: {
    animations: south,
    palette: { topsides: '@hull.topsides' },
    parts: framed([
      {
        shape: 'poly',
        pts: [
          on(-1, -0.5),
          [
            [-1, -26],
            [-1.6, 0],
          ],
          [
            [-1, -26],
            [1.6, 0],
          ],
          on(-1, 0.5),
        ],
        fill: '@actors.boat.wake',
      },
      ownHull,
      { shape: 'roundRect', unless: '$big', x: [-0.35, 0], y: [-0.85, 0], w: [0.42, 0], h: [1.2, 0], r: 2, fill: '@actors.boat.cabin' },
      { shape: 'roundRect', when: '$big', x: [-0.35, 0], y: [-0.85, 0], w: [0.5, 0], h: [1.2, 0], r: 2, fill: '@actors.boat.cabin' },
      { shape: 'rect', unless: '$big', x: [-0.28, 0], y: [-0.35, 0], w: [0.26, 0], h: 2, fill: '@actors.boat.window' },
      { shape: 'rect', when: '$big', x: [-0.28, 0], y: [-0.35, 0], w: [0.34, 0], h: 2, fill: '@actors.boat.window' },
      { shape: 'disc', when: '$big', cx: [-0.6, 0], cy: [-0.2, 0], r: 3.2, fill: '@actors.boat.funnel' },
      { ...outboard('@actors.boat.outboard', [[-1, 1], -1], [[-1, -3], 3]), unless: '$big' },
    ]),
  },
  schoolBoat: {
    values: { L: 15, H: 5 },
    animations: south,
    palette: { topsides: '@hull.topsides' },
    parts: framed([
      ownHull,
      { shape: 'roundRect', x: -5, y: -3, w: 8, h: 6, r: 2, fill: '@actors.school.console' },
      outboard('@actors.school.outboard', [-14, 0], [-18, 0]),
    ]),
  },
  esteroPanga: {
    values: { L: 17, H: 6 },
    animations: south,
    parts: framed([
      ownHull,
      { shape: 'roundRect', x: 4.08, y: -3.3, w: 5.1, h: 6.6, r: 1.5, fill: '@actors.esteroPanga.console' },
      { shape: 'rect', x: -7.14, y: -4.32, w: 2.6, h: 8.64, fill: '@actors.esteroPanga.thwart' },
      outboard('@actors.esteroPanga.outboard', [-16, 0], [-20.5, 0]),
      { shape: 'disc', cx: -21, cy: 0, r: 1.6, fill: '@actors.esteroPanga.figure' },
    ]),
  },
  esteroPescadorBoat: {
    values: { L: 26, H: 10 },
    animations: south,
    parts: framed([
      ownHull,
      { shape: 'disc', cx: 0, cy: -1, r: 3.1, fill: '@actors.esteroPescadorBoat.figure' },
      { shape: 'disc', cx: 0, cy: -5.4, r: 2.1, fill: '@actors.esteroPescadorBoat.hat' },
    ]),
  },
  esteroYacht: {
    animations: { wash: { sources: [{ ref: 'timeMs', scale: 0.006 }, { ref: 'phase' }], offset: 10, amplitude: 2 } },
    parts: [
      {
        shape: 'family',
        verb: 'wake-rings',
        offsets: [46, 74],
        rate: 0.002,
        pulse: 2,
        width: 2.5,
        stroke: '@actors.esteroYacht.wake',
      },
      {
        shape: 'poly',
        pts: [[52, 0], { q: [22, -17], to: [-34, -14] }, [-42, 0], [-34, 14], { q: [22, 17], to: [52, 0] }],
        fill: '@actors.esteroYacht.topsides',
        stroke: '@actors.esteroYacht.sheer',
        width: 1.4,
      },
      { shape: 'roundRect', x: -18, y: -10, w: 34, h: 20, r: 4, fill: '@actors.esteroYacht.cabin' },
      { shape: 'roundRect', x: -8, y: -6, w: 18, h: 12, r: 3, fill: '@actors.esteroYacht.windows' },
      { shape: 'ellipse', cx: -48, cy: 0, rx: '$wash', ry: 6, fill: '@actors.esteroYacht.rail' },
    ],
  },
} satisfies Record<string, ActorForm>

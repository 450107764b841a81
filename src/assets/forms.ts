// The shapes of everything that moves. Local pixels: x to the right or forward, y down; the feet of a person are near y 5.
import type { ActorForm, Channel } from './actorTypes.ts'
import { abs, add, gt, max, min, mul, round, sub } from './formulas.ts'
import type { Color, Coord, Point, ShapePart } from './partLanguage.ts'

/** The sun's shadow: it lies still unless the painter says how far it reaches. */
const sunShadow = (ink: Color, cx: Coord, cy: Coord, rx: number, ry: number): ShapePart => ({
  shape: 'group',
  x: '$shadowDx',
  y: '$shadowDy',
  alpha: '$shadowAlpha',
  parts: [{ shape: 'ellipse', cx, cy, rx, ry, fill: ink }],
})

/** A point on a frame, in shares of its half extents. */
const on = (kx: number, ky: number): Point => [
  [kx, 0],
  [ky, 0],
]

const sway = (amplitude: number, rate = 1): Channel => ({ amplitude, rate })
const limb = { width: 1.2, cap: 'round' } as const

const editorPerson = { animations: { bob: sway(1.2) }, root: { y: '$bob' } } as const
const editorShadow = sunShadow('@actors.editorNpc.shadow', 1, 5, 4.5, 1.7)
const editorBody: ShapePart = { shape: 'rect', x: -2.5, y: -3, w: 5, h: 7, fill: '$color' }
const editorHead: ShapePart = { shape: 'disc', cx: 0, cy: -5.2, r: 2.5, fill: '@actors.editorNpc.skin' }

const animalParts = (ink: Color, ears: readonly ShapePart[]): readonly ShapePart[] => [
  sunShadow('@actors.animal.shadow', 1, 3, 4, 1.4),
  {
    shape: 'group',
    y: '$bob',
    parts: [
      { shape: 'rect', x: -4, y: -2, w: 8, h: 4, fill: ink },
      { shape: 'rect', x: 3, y: -4, w: 3.4, h: 3.4, fill: ink },
      { shape: 'rect', x: -6, y: -3, w: 2, h: 2, fill: ink },
      ...ears,
    ],
  },
]

const people = {
  walker: {
    animations: { bob: sway(1.4), sway: { wave: 'constant', amplitude: 0 } },
    parts: [
      sunShadow('@actors.walker.shadow', 1, 5, 4, 1.6),
      {
        shape: 'group',
        x: '$sway',
        y: '$bob',
        parts: [
          { shape: 'rect', x: -2, y: -3, w: 4, h: 6, fill: '@actors.walker.shirt' },
          {
            shape: 'stroke',
            when: '$raised',
            runs: [
              [
                [-2, -2],
                [-4, -6],
              ],
              [
                [2, -2],
                [4, -6],
              ],
            ],
            stroke: '@actors.walker.skin',
            ...limb,
          },
          { shape: 'disc', cx: 0, cy: -5, r: 2.2, fill: '@actors.walker.skin' },
        ],
      },
    ],
  },
  playeroWalk: {
    animations: { bob: sway(1.2) },
    parts: [
      sunShadow('@actors.playero.shadow', 1, 5, 4, 1.6),
      {
        shape: 'group',
        y: '$bob',
        parts: [
          { shape: 'rect', x: -1.9, y: -3, w: 3.8, h: 4, fill: '@actors.playero.skin' },
          { shape: 'rect', x: -1.9, y: 0.6, w: 3.8, h: 2.2, fill: '@actors.playero.swimsuit' },
          { shape: 'disc', cx: 0, cy: -5, r: 2.2, fill: '@actors.playero.skin' },
        ],
      },
    ],
  },
  playeroRest: {
    parts: [
      { shape: 'rect', x: -7, y: -3.5, w: 15, h: 8, fill: '@actors.playero.towelShadow' },
      { shape: 'rect', x: -7, y: -4, w: 14, h: 7, fill: '@actors.playero.towel' },
      { shape: 'rect', x: -4, y: -1.6, w: 8, h: 3.2, fill: '@actors.playero.skin' },
      { shape: 'disc', cx: 5.2, cy: 0, r: 1.9, fill: '@actors.playero.skin' },
    ],
  },
  jugador: {
    animations: { stride: sway(1, 1.6) },
    values: {
      lean: mul(0.22, 'stride'),
      leftArmY: add(0.4, 'stride'),
      rightArmY: sub(0.4, 'stride'),
      leftLegY: add(5, mul(1.4, 'stride')),
      rightLegY: sub(5, mul(1.4, 'stride')),
    },
    root: { rotation: '$lean' },
    parts: [
      sunShadow('@actors.jugador.shadow', 1, 5, 4.2, 1.6),
      { shape: 'rect', x: -2, y: -3, w: 4, h: 5.4, fill: '@actors.jugador.shirt' },
      {
        shape: 'stroke',
        runs: [
          [
            [-2, -1.6],
            [-4.4, '$leftArmY'],
          ],
          [
            [2, -1.6],
            [4.4, '$rightArmY'],
          ],
          [
            [-1, 2.4],
            [-1.6, '$leftLegY'],
          ],
          [
            [1, 2.4],
            [1.6, '$rightLegY'],
          ],
        ],
        stroke: '@actors.jugador.limbs',
        ...limb,
      },
      { shape: 'disc', cx: 0, cy: -5, r: 2.2, fill: '@actors.jugador.skin' },
    ],
  },
  ball: {
    parts: [
      sunShadow('@actors.ball.shadow', 1, 3, 3.2, 1.3),
      { shape: 'disc', r: 3.1, fill: '@actors.ball.body' },
      {
        shape: 'group',
        rotateRad: '$phase',
        parts: [{ shape: 'orbit', n: 3, r: 1.5, parts: [{ shape: 'disc', r: 0.85, fill: '@actors.ball.panels' }] }],
      },
    ],
  },
  editorPerson: { ...editorPerson, parts: [editorShadow, editorBody, editorHead] },
  editorVendor: {
    ...editorPerson,
    parts: [
      editorShadow,
      { shape: 'roundRect', x: -4, y: -3, w: 8, h: 7, r: 1.5, fill: '$color' },
      { shape: 'rect', x: -5, y: -5, w: 10, h: 2, fill: '@actors.editorNpc.tray' },
      editorHead,
    ],
  },
  editorWorker: {
    ...editorPerson,
    parts: [editorShadow, editorBody, { shape: 'rect', x: -3.2, y: -6.5, w: 6.4, h: 1.6, fill: '@actors.editorNpc.helmet' }, editorHead],
  },
  editorMascot: {
    ...editorPerson,
    parts: [
      editorShadow,
      { shape: 'disc', cx: 0, cy: -1, r: 5.2, fill: '$color' },
      { shape: 'disc', cx: -1.7, cy: -2, r: 1, fill: '@actors.editorNpc.eyes' },
      { shape: 'disc', cx: 1.7, cy: -2, r: 1, fill: '@actors.editorNpc.eyes' },
    ],
  },
  passenger: {
    animations: { bob: sway(1.4) },
    parts: [
      sunShadow('@actors.passenger.shadow', 1, 5, 4, 1.6),
      {
        shape: 'group',
        y: '$bob',
        parts: [
          { shape: 'rect', x: -2, y: -3, w: 4, h: 6, fill: '@actors.passenger.shirt' },
          { shape: 'rect', when: '$waiting', x: 2, y: 0.6, w: 2.2, h: 2.6, fill: '@actors.passenger.bag' },
          { shape: 'disc', cx: 0, cy: -5, r: 2.2, fill: '@actors.passenger.skin' },
        ],
      },
    ],
  },
  fisher: {
    animations: { bob: sway(0.5), dip: sway(1.6, 0.8), rippleGrow: { offset: 3, amplitude: 0.8 } },
    values: { hitY: add(5, 'dip') },
    parts: [
      sunShadow('@actors.fisher.shadow', 1, 4, 3.6, 1.5),
      { shape: 'ellipse', cx: 15, cy: '$hitY', rx: '$rippleGrow', ry: 1.4, stroke: '@actors.fisher.ripple', width: 0.9 },
      {
        shape: 'stroke',
        pts: [[10, -5.5], { q: [13.6, -1], to: [15, '$hitY'] }],
        stroke: '@actors.fisher.line',
        width: 0.8,
        cap: 'round',
      },
      {
        shape: 'group',
        y: '$bob',
        parts: [
          { shape: 'rect', x: -2, y: -2, w: 4, h: 5, fill: '@actors.fisher.shirt' },
          {
            shape: 'stroke',
            pts: [
              [1.4, -1],
              [3.4, -2.6],
            ],
            stroke: '@actors.fisher.arm',
            ...limb,
          },
          {
            shape: 'stroke',
            pts: [
              [2.4, -1.4],
              [10, sub(-5.5, 'bob')],
            ],
            stroke: '@actors.fisher.rod',
            width: 1,
            cap: 'round',
          },
          { shape: 'disc', cx: 0, cy: -4.2, r: 2.2, fill: '@actors.fisher.skin' },
          { shape: 'ellipse', cx: 0.7, cy: -4.4, rx: 3.5, ry: 2.7, fill: '@actors.fisher.hatBrim' },
          { shape: 'disc', cx: 0.5, cy: -4.7, r: 1.7, fill: '@actors.fisher.hatCrown' },
        ],
      },
    ],
  },
  // On a pier: (nx, ny) points at the water.
  muellero: {
    animations: { sway: sway(0.5, 0.7), dip: sway(1.8, 0.8), rippleGrow: { offset: 3, amplitude: 0.8 } },
    values: {
      x: mul('nx', 'sway'),
      y: mul('ny', 'sway'),
      tipX: add('x', mul(11, 'nx')),
      tipY: add('y', mul(11, 'ny'), -6),
      hitX: add('x', mul(19, 'nx')),
      hitY: add('y', mul(19, 'ny'), 4, 'dip'),
      lineX: mul(0.5, add('tipX', 'hitX')),
      lineY: sub(mul(0.5, add('tipY', 'hitY')), 1),
      coolerX: sub('x', add(mul(6, 'nx'), 2)),
      coolerY: sub('y', sub(mul(6, 'ny'), 1)),
      billX: add('x', min(0, mul(3.4, 'nx'))),
      billW: add(abs(mul(3.4, 'nx')), 0.6),
    },
    parts: [
      sunShadow('@actors.muellero.shadow', add('x', 1), add('y', 5), 3.8, 1.6),
      { shape: 'ellipse', cx: '$hitX', cy: '$hitY', rx: '$rippleGrow', ry: 1.3, stroke: '@actors.muellero.ripple', width: 0.9 },
      {
        shape: 'stroke',
        pts: [['$tipX', '$tipY'], { q: ['$lineX', '$lineY'], to: ['$hitX', '$hitY'] }],
        stroke: '@actors.muellero.line',
        width: 0.8,
        cap: 'round',
      },
      { shape: 'rect', x: '$coolerX', y: '$coolerY', w: 4, h: 3.4, fill: '@actors.muellero.cooler' },
      { shape: 'rect', x: '$coolerX', y: '$coolerY', w: 4, h: 1, fill: '@actors.muellero.coolerLid' },
      { shape: 'rect', x: sub('x', 2), y: sub('y', 4), w: 4, h: 7, fill: '@actors.muellero.shirt' },
      {
        shape: 'stroke',
        pts: [
          [add('x', mul(1.2, 'nx')), add('y', mul(1.2, 'ny'), -2.4)],
          [add('x', mul(4, 'nx')), add('y', mul(4, 'ny'), -3.6)],
        ],
        stroke: '@actors.muellero.arm',
        ...limb,
      },
      {
        shape: 'stroke',
        pts: [
          [add('x', mul(2.6, 'nx')), add('y', mul(2.6, 'ny'), -3.2)],
          ['$tipX', '$tipY'],
        ],
        stroke: '@actors.muellero.rod',
        width: 1,
        cap: 'round',
      },
      { shape: 'disc', cx: '$x', cy: sub('y', 6.2), r: 2.2, fill: '@actors.muellero.skin' },
      { shape: 'arc', cx: '$x', cy: sub('y', 6.6), r: 2.5, start: 0.5, end: 1, fill: '@actors.muellero.hatCrown' },
      { shape: 'rect', x: '$billX', y: sub('y', 7), w: '$billW', h: 1.1, fill: '@actors.muellero.hatBrim' },
    ],
  },
  swimmer: {
    animations: { stroke: sway(1.2), wake: { offset: 6, amplitude: 1.5 } },
    values: { strokeNeg: sub(0, 'stroke') },
    parts: [
      { shape: 'ellipse', cx: 0, cy: 1, rx: '$wake', ry: 3, stroke: '@actors.swimmer.splash', width: 1 },
      {
        shape: 'stroke',
        pts: [
          [-3, '$stroke'],
          [3, '$strokeNeg'],
        ],
        stroke: '@actors.swimmer.shirt',
        width: 1.6,
      },
      { shape: 'disc', r: 2.3, fill: '@actors.swimmer.skin' },
    ],
  },
  streetVendor: {
    animations: { sway: { sources: [{ ref: 'timeMs', scale: 0.001 }, { ref: 'phase' }], amplitude: 1.2 } },
    values: { parasolX: add(4, 'sway') },
    parts: [
      sunShadow('@actors.vendor.shadow', 2, 5, 8, 3),
      { shape: 'rect', x: -7, y: -4, w: 14, h: 9, fill: '@actors.vendor.box' },
      { shape: 'rect', x: -7, y: -4, w: 14, h: 3, fill: '@actors.vendor.band' },
      { shape: 'disc', cx: -5, cy: 6, r: 1.6, fill: '@actors.vendor.wheels' },
      { shape: 'disc', cx: 5, cy: 6, r: 1.6, fill: '@actors.vendor.wheels' },
      {
        shape: 'stroke',
        pts: [
          [4, -2],
          ['$parasolX', -14],
        ],
        stroke: '@actors.vendor.pole',
        width: 1.5,
      },
      { shape: 'arc', cx: '$parasolX', cy: -14, r: 9, start: 0.5, end: 1, fill: '@actors.vendor.parasol' },
      {
        shape: 'arc',
        cx: '$parasolX',
        cy: -14,
        r: 9,
        startRad: Math.PI + 0.5,
        endRad: Math.PI + 1.1,
        toCenter: true,
        fill: '@actors.vendor.parasolHilite',
      },
    ],
  },
  targetCustomer: {
    animations: {
      pulse: { source: 'timeMs', rate: 0.005, offset: 18, amplitude: 3 },
      wave: { source: 'timeMs', rate: 0.012, amplitude: 3 },
    },
    values: { handY: sub(-10, 'wave') },
    parts: [
      { shape: 'ellipse', cx: 0, cy: 4, rx: 16, ry: 9, fill: '@actors.targetCustomer.pad' },
      { shape: 'ring', r: '$pulse', width: 2, stroke: '@actors.targetCustomer.ring' },
      sunShadow('@actors.targetCustomer.shadow', 2, 6, 6, 2),
      { shape: 'roundRect', x: -3, y: -6, w: 6, h: 11, r: 2, fill: '@actors.targetCustomer.body' },
      { shape: 'disc', cx: 0, cy: -9, r: 3.4, fill: '@actors.targetCustomer.skin' },
      {
        shape: 'stroke',
        pts: [
          [3, -4],
          [7, '$handY'],
        ],
        stroke: '@actors.targetCustomer.skin',
        width: 2,
      },
    ],
  },
} satisfies Record<string, ActorForm>

const creatures = {
  gull: {
    animations: { flap: sway(5) },
    values: { flapNeg: sub(0, 'flap') },
    parts: [
      { shape: 'ellipse', cx: 0, cy: 14, rx: 6, ry: 1.4, fill: '@actors.gull.shadow' },
      {
        shape: 'stroke',
        runs: [
          [[0, 0], { q: [-5, '$flapNeg'], to: [-9, 1] }],
          [[0, 0], { q: [5, '$flap'], to: [9, 1] }],
        ],
        stroke: '@actors.gull.wings',
        width: 2,
        cap: 'round',
      },
    ],
  },
  animalDog: { animations: { bob: sway(0.8) }, parts: animalParts('@actors.animal.dog', []) },
  animalCat: {
    animations: { bob: sway(0.8) },
    parts: animalParts('@actors.animal.cat', [
      { shape: 'rect', x: 3.4, y: -5.4, w: 1.2, h: 1.6, fill: '@actors.animal.cat' },
      { shape: 'rect', x: 5.2, y: -5.4, w: 1.2, h: 1.6, fill: '@actors.animal.cat' },
    ]),
  },
  school: {
    parts: [
      { shape: 'disc', r: '$radius', fill: '@actors.school.boil' },
      {
        shape: 'family',
        verb: 'boil-arcs',
        n: 7,
        hashStep: 7.13,
        phaseRate: 0.5,
        step: 0.9,
        breatheRate: 0.0009,
        breatheAmp: 0.2,
        radiusBase: 0.82,
        radiusRange: 0.16,
        spanBase: 0.5,
        spanRange: 0.4,
        width: 2,
        stroke: '@actors.school.rim',
      },
      {
        shape: 'family',
        verb: 'swirl-flashes',
        rgb: '@actors.school.flash',
        n: 22,
        hashX: 12.9898,
        hashY: 78.233,
        spinRate: 0.0011,
        reverseAt: 0.5,
        radiusBase: 0.15,
        radiusRange: 0.72,
        turnOffset: 0.25,
        alphaBase: 0.3,
        alphaRange: 0.5,
        rxBase: 1.2,
        rxRange: 1,
        ryBase: 3.4,
        ryRange: 2.4,
      },
    ],
  },
} satisfies Record<string, ActorForm>

/** Boats draw inside a frame of their half length L and half beam H, and share the hull. */
const framed = (parts: readonly ShapePart[]): readonly ShapePart[] => [{ shape: 'group', hw: '$L', hh: '$H', parts }]
const ownHull: ShapePart = { shape: 'prop', ref: 'hull' }
const outboard = (ink: Color, from: Point, to: Point): ShapePart => ({
  shape: 'stroke',
  pts: [from, to],
  stroke: ink,
  width: 1.6,
  cap: 'round',
})

const vessels = {
  hull: {
    parts: framed([
      { shape: 'ellipse', cx: 1, cy: [0.7, 0], rx: mul(0.95, 'L'), ry: mul(0.8, 'H'), fill: '@hull.shadow' },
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
    palette: { topsides: '@hull.topsides' },
    parts: framed([
      ownHull,
      { shape: 'roundRect', x: -5, y: -3, w: 8, h: 6, r: 2, fill: '@actors.school.console' },
      outboard('@actors.school.outboard', [-14, 0], [-18, 0]),
    ]),
  },
  esteroPanga: {
    values: { L: 17, H: 6 },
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

/** What lies in the way on the estuary crossing. */
const estuary = {
  esteroFish: {
    parts: [
      { shape: 'ellipse', rx: 30, ry: 15, fill: '$boil' },
      {
        shape: 'family',
        verb: 'fish-flashes',
        n: 9,
        step: 0.7,
        rate: 0.0014,
        radiusBase: 6,
        radiusStep: 7,
        radiusCycle: 3,
        yScale: 0.5,
        rx: 2.6,
        ry: 1.1,
        fill: '@actors.esteroFish.flash',
      },
    ],
  },
  esteroGull: {
    animations: {
      flap: {
        sources: [
          { ref: 'timeMs', scale: 0.009 },
          { ref: 'phase', scale: 1.3 },
        ],
        amplitude: 1.8,
      },
    },
    parts: [
      {
        shape: 'stroke',
        pts: [
          ['$negW', '$flap'],
          [0, -1],
          ['$wingW', '$flap'],
        ],
        stroke: '@actors.esteroGull.wings',
        width: 1.3,
      },
    ],
  },
  esteroRoots: {
    parts: [
      {
        shape: 'family',
        verb: 'root-fan',
        n: 5,
        gap: 6,
        baseY: 4,
        heightBase: 7,
        heightStep: 4,
        heightCycle: 3,
        swayRate: 0.0008,
        swayAmp: 0.8,
        controlDx: 3,
        controlY: 0.5,
        tipDx: 4,
        width: 2.2,
        cap: 'round',
        stroke: '@actors.esteroRoots.wood',
      },
      { shape: 'ellipse', cx: 0, cy: 3, rx: 16, ry: 4, stroke: '@actors.esteroRoots.waterline', width: 1 },
    ],
  },
  esteroRemolino: {
    parts: [
      { shape: 'disc', r: mul(0.42, 'radius'), fill: '@actors.esteroRemolino.well' },
      {
        shape: 'family',
        verb: 'whirlpool-rings',
        n: 3,
        radiusBase: 0.5,
        radiusStep: 0.22,
        widthBase: 2.4,
        widthStep: 0.5,
        startStep: 1.7,
        span: 1.25 * Math.PI,
        cap: 'round',
        stroke: '@actors.esteroRemolino.swirl',
      },
      {
        shape: 'family',
        verb: 'whirlpool-foam',
        n: 6,
        step: 1.05,
        radiusBase: 0.55,
        radiusStep: 0.16,
        radiusCycle: 3,
        r: 1.5,
        fill: '@actors.esteroRemolino.foam',
      },
    ],
  },
} satisfies Record<string, ActorForm>

const carShadow: ShapePart = { shape: 'rect', x: -17, y: -6, w: 34, h: 13, fill: '@actors.train.shadow' }

const train = {
  trainLoco: {
    parts: [
      carShadow,
      { shape: 'rect', x: -18, y: -7, w: 36, h: 14, fill: '@actors.train.loco' },
      { shape: 'rect', x: -18, y: -7, w: 10, h: 14, fill: '@actors.train.cab' },
      { shape: 'rect', x: 12, y: -4, w: 5, h: 8, fill: '@actors.train.smokebox' },
      { shape: 'rect', x: 16, y: -2, w: 2, h: 4, fill: '@actors.train.lamp' },
      { shape: 'strokeRect', x: -18, y: -7, w: 36, h: 14, stroke: '@actors.train.outline', width: 1 },
    ],
  },
  trainWagon: {
    parts: [
      carShadow,
      { shape: 'rect', x: -16, y: -6, w: 32, h: 12, fill: '@actors.train.wagon' },
      { shape: 'rect', x: -16, y: -6, w: 32, h: 3, fill: '@actors.train.loco' },
      { shape: 'repeat', n: 4, dx: 7, parts: [{ shape: 'rect', x: -11, y: -2, w: 4, h: 4, fill: '@actors.train.windows' }] },
      { shape: 'strokeRect', x: -16, y: -6, w: 32, h: 12, stroke: '@actors.train.outline', width: 1 },
    ],
  },
  trainSmoke: {
    parts: [
      {
        shape: 'family',
        verb: 'cycle-puffs',
        n: 3,
        rate: 0.0012,
        phaseStep: 0.33,
        forward: 14,
        lift: -8,
        driftX: 16,
        driftY: 14,
        r: 2,
        rGrow: 4,
        fill: '@actors.train.smoke',
      },
    ],
  },
} satisfies Record<string, ActorForm>

const coin = {
  coin: {
    // It spins about its upright axis: sx is how much of its face shows.
    animations: {
      sx: {
        wave: 'abs-cos',
        sources: [
          { ref: 'phase', scale: 2.2 },
          { ref: 'timeMs', scale: 0.0088 },
        ],
      },
      bob: {
        sources: [
          { ref: 'phase', scale: 3 },
          { ref: 'timeMs', scale: 0.012 },
        ],
        amplitude: 1.6,
      },
    },
    values: {
      faceRx: mul('radius', 'sx'),
      rimRx: add('faceRx', 0.6),
      rimRy: add('radius', 0.6),
      shadowRx: sub('radius', 1),
      shadowRy: mul(0.34, 'radius'),
      markVisible: gt('sx', 0.35),
      fontSize: add(round(mul('fontBase', 'sx')), 3),
      coinY: sub(0, 'bob'),
    },
    parts: [
      { shape: 'ellipse', cx: 0, cy: 5, rx: '$shadowRx', ry: '$shadowRy', fill: '@coins.shadow' },
      {
        shape: 'group',
        y: '$coinY',
        parts: [
          { shape: 'ellipse', rx: '$rimRx', ry: '$rimRy', fill: '$rim' },
          { shape: 'ellipse', rx: '$faceRx', ry: '$radius', fill: '$face' },
          {
            shape: 'text',
            when: '$markVisible',
            x: 0,
            y: 0.5,
            text: '₡',
            baseline: 'middle',
            font: { weight: 'bold', size: '$fontSize', family: "'Space Grotesk', sans-serif" },
            fill: '$mark',
          },
        ],
      },
    ],
  },
} satisfies Record<string, ActorForm>

/** What holds the order on a vehicle, with a gauge of how far it has melted, and the food in it. */
const cargo = {
  cargoBag: {
    parts: [
      {
        shape: 'stroke',
        when: '$straps',
        runs: [
          [
            [2.5, -2.4],
            [6, -2],
          ],
          [
            [2.5, 2.4],
            [6, 2],
          ],
        ],
        stroke: '@cargo.bag.straps',
        width: 1.2,
      },
      { shape: 'roundRect', x: -4, y: -4, w: 8, h: 8, r: 1.5, fill: '@cargo.bag.body' },
      { shape: 'strokeRect', x: -3.5, y: -3.5, w: 7, h: 7, stroke: '@cargo.bag.seam', width: 1 },
      { shape: 'rect', x: -3.5, y: -3.5, w: 1.2, h: 7, fill: '@cargo.bag.seam' },
      { shape: 'rect', x: -1.4, y: -2.2, w: 2.8, h: 3.4, fill: { model: 'oklch', l: 0.66, c: 0.2, h: [30, 48], at: 'melt' } },
      { shape: 'rect', x: -1.4, y: -2.8, w: 2.8, h: 1, fill: '@cargo.bag.label' },
    ],
  },
  cargoCooler: {
    values: { redH: mul(6, sub(1, mul(0.5, 'melt'))), redY: sub(2, 'redH') },
    parts: [
      { shape: 'rect', x: -3, y: -4, w: 6, h: 8, fill: '@cargo.cooler.body' },
      { shape: 'rect', x: -3, y: '$redY', w: 6, h: '$redH', fill: { model: 'oklch', l: 0.62, c: 0.22, h: [25, 45], at: 'melt' } },
      { shape: 'rect', x: -3, y: -5, w: 6, h: 2, fill: '@cargo.cooler.lid' },
    ],
  },
  cargoFreezer: {
    values: { gaugeW: max(2, mul(sub('width', 2), sub(1, mul(0.55, 'melt')))) },
    parts: [
      { shape: 'roundRect', x: 0, y: 0, w: '$width', h: 3, r: 1, fill: '@cargo.freezer.lid' },
      { shape: 'rect', x: 1, y: 1, w: '$gaugeW', h: 1, fill: { model: 'oklch', l: 0.68, c: 0.18, h: [210, 40], at: 'melt' } },
      { shape: 'rect', x: '$handleX', y: -0.8, w: 4, h: 1, fill: '@cargo.freezer.handle' },
    ],
  },
  cargoCup: {
    palette: { cup: '#f5fbff', rim: '#c5dce7', syrup: '#f04e68', straw: '#fff1a8' },
    parts: [
      {
        shape: 'poly',
        pts: [
          [-2, -2],
          [2, -2],
          [1.45, 2.2],
          [-1.45, 2.2],
        ],
        fill: '$cup',
        stroke: '$rim',
        width: 0.5,
      },
      { shape: 'rect', x: -1.25, y: -0.35, w: 2.5, h: 2.15, fill: '$syrup' },
      {
        shape: 'stroke',
        pts: [
          [0.65, -1.8],
          [1.25, -3.1],
        ],
        stroke: '$straw',
        width: 0.6,
        cap: 'round',
      },
    ],
  },
  cargoBox: {
    palette: { board: '#f2c86f', edge: '#9a5d35', fold: '#fff0bd' },
    parts: [
      { shape: 'roundRect', x: -2.35, y: -2.05, w: 4.7, h: 4.1, r: 0.55, fill: '$board', stroke: '$edge', width: 0.55 },
      {
        shape: 'stroke',
        runs: [
          [
            [-1.85, -0.9],
            [1.85, -0.9],
          ],
          [
            [0, -1.75],
            [0, 1.7],
          ],
        ],
        stroke: '$fold',
        width: 0.55,
      },
    ],
  },
  cargoLeaf: {
    palette: { leaf: '#4f9d5b', vein: '#285f3b', food: '#f0d59b' },
    parts: [
      {
        shape: 'poly',
        pts: [
          [-2.8, 0],
          [0, -2.05],
          [2.8, 0],
          [0, 2.05],
        ],
        fill: '$leaf',
        stroke: '$vein',
        width: 0.55,
      },
      {
        shape: 'stroke',
        pts: [
          [-2.15, 0],
          [2.15, 0],
        ],
        stroke: '$vein',
        width: 0.45,
      },
      { shape: 'ellipse', cx: 0, cy: -0.15, rx: 1.2, ry: 0.75, fill: '$food' },
    ],
  },
} satisfies Record<string, ActorForm>

export const forms: Readonly<Record<string, ActorForm>> = {
  ...people,
  ...creatures,
  ...vessels,
  ...estuary,
  ...train,
  ...coin,
  ...cargo,
}

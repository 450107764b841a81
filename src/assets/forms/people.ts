// People on foot or in the water. Their feet are near y 5.
import type { ActorForm, Channel } from '../actorTypes.ts'
import { abs, add, min, mul, sub } from '../formulas.ts'
import type { ShapePart } from '../partLanguage.ts'
import { limb, line, sunShadow, sway } from './pieces.ts'

const editorPerson = { animations: { bob: sway(1.2) }, root: { y: '$bob' } } as const
const editorShadow = sunShadow('@actors.editorNpc.shadow', 1, 5, 4.5, 1.7)
const editorBody: ShapePart = { shape: 'rect', x: -2.5, y: -3, w: 5, h: 7, fill: '$color' }
const editorHead: ShapePart = { shape: 'disc', cx: 0, cy: -5.2, r: 2.5, fill: '@actors.editorNpc.skin' }

const ringPulse: Channel = { source: 'timeMs', rate: 0.005, offset: 18, amplitude: 3 }
const targetRing: ShapePart = { shape: 'ring', r: '$pulse', width: 2, stroke: '@actors.targetCustomer.ring' }

export const people = {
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
            runs: [line(-2, -2, -4, -6), line(2, -2, 4, -6)],
            stroke: '$skin',
            ...limb,
          },
          { shape: 'disc', cx: 0, cy: -5, r: 2.2, fill: '$skin' },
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
          line(-2, -1.6, -4.4, '$leftArmY'),
          line(2, -1.6, 4.4, '$rightArmY'),
          line(-1, 2.4, -1.6, '$leftLegY'),
          line(1, 2.4, 1.6, '$rightLegY'),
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
            pts: line(1.4, -1, 3.4, -2.6),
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
  // A fisher on a pier; (nx, ny) points to the water.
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
        pts: line(-3, '$stroke', 3, '$strokeNeg'),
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
      sunShadow('@actors.streetVendor.shadow', 2, 5, 8, 3),
      { shape: 'rect', x: -7, y: -4, w: 14, h: 9, fill: '@actors.streetVendor.box' },
      { shape: 'rect', x: -7, y: -4, w: 14, h: 3, fill: '@actors.streetVendor.band' },
      { shape: 'disc', cx: -5, cy: 6, r: 1.6, fill: '@actors.streetVendor.wheels' },
      { shape: 'disc', cx: 5, cy: 6, r: 1.6, fill: '@actors.streetVendor.wheels' },
      {
        shape: 'stroke',
        pts: line(4, -2, '$parasolX', -14),
        stroke: '@actors.streetVendor.pole',
        width: 1.5,
      },
      { shape: 'arc', cx: '$parasolX', cy: -14, r: 9, start: 0.5, end: 1, fill: '@actors.streetVendor.parasol' },
      {
        shape: 'arc',
        cx: '$parasolX',
        cy: -14,
        r: 9,
        startRad: Math.PI + 0.5,
        endRad: Math.PI + 1.1,
        toCenter: true,
        fill: '@actors.streetVendor.parasolHilite',
      },
    ],
  },
  /** The customer's ring alone, which is drawn once more over the darkness. */
  targetRing: { animations: { pulse: ringPulse }, parts: [targetRing] },
  /** The spot on the ground on which the customer stands. */
  targetPad: { parts: [{ shape: 'ellipse', cx: 0, cy: 4, rx: 16, ry: 9, fill: '@actors.targetCustomer.pad' }] },
  targetCustomer: {
    animations: {
      pulse: ringPulse,
      wave: { source: 'timeMs', rate: 0.012, amplitude: 3 },
    },
    values: { handY: sub(-10, 'wave') },
    parts: [
      targetRing,
      sunShadow('@actors.targetCustomer.shadow', 2, 6, 6, 2),
      { shape: 'roundRect', x: -3, y: -6, w: 6, h: 11, r: 2, fill: '@actors.targetCustomer.body' },
      { shape: 'disc', cx: 0, cy: -9, r: 3.4, fill: '@actors.targetCustomer.skin' },
      {
        shape: 'stroke',
        pts: line(3, -4, 7, '$handY'),
        stroke: '@actors.targetCustomer.skin',
        width: 2,
      },
    ],
  },
} satisfies Record<string, ActorForm>

import type { ActorForm } from '../actorTypes.ts'
import type { Color, ShapePart } from '../partLanguage.ts'
import { sunShadow, sway } from './pieces.ts'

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

export const animals = {
  gull: {
    animations: { flap: sway(5) },
    parts: [
      { shape: 'ellipse', cx: 0, cy: 14, rx: 6, ry: 1.4, fill: '@actors.gull.shadow' },
      {
        shape: 'stroke',
        runs: [
          [[0, 0], { q: [-5, '$flap'], to: [-9, 1] }],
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

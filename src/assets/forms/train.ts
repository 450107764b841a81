import type { ActorForm } from '../actorTypes.ts'
import type { ShapePart } from '../partLanguage.ts'

const carShadow: ShapePart = { shape: 'rect', x: -17, y: -6, w: 34, h: 13, fill: '@actors.train.shadow' }

export const train = {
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

import type { ActorForm } from '../actorTypes.ts'
import { add, gt, mul, round, sub } from '../formulas.ts'

export const coin = {
  coin: {
    // The coin spins about its upright axis: sx is the share of its face that is seen.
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

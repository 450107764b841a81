// Obstacles of the estuary crossing.
import type { ActorForm } from '../actorTypes.ts'
import { mul } from '../formulas.ts'

export const estuary = {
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
        stroke: '$wood',
      },
      { shape: 'ellipse', cx: 0, cy: 3, rx: 16, ry: 4, stroke: '$waterline', width: 1 },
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

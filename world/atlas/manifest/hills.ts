import type { HillBand } from '../../../src/world/manifestTypes.ts'

export const hills: HillBand[] = [
  { x0: 33799, x1: 79400, baseY: 750, color: '#5e8a55' },
  { x0: 34999, x1: 78800, baseY: 600, color: '#4c7848' },
]

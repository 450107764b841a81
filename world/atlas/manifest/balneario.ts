import type { BalnearioArea } from '../../../src/world/manifestTypes.ts'

export const balneario: BalnearioArea = {
  x0: 19040,
  y0: 15160,
  x1: 19500,
  y1: 15460,
  cx: 19250,
  cy: 15270,
}

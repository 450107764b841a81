import type { Bridge } from '../../../src/world/manifestTypes.ts'

export const bridge: Bridge = {
  x0: 57431,
  x1: 57527,
  cy: 29002,
  deckW: 60,
  towers: [57445, 57513],
  towerH: 180,
  pts: [57527, 29367, 57459, 28897, 57431, 28742],
}

import type { Estuary } from '../../../src/world/manifestTypes.ts'

export const estuary: Estuary = {
  cx: 58204,
  cy: 13505,
  rx: 7682,
  ry: 6636,
}

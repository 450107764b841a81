import type { SurfaceStyle } from '../../../src/world/manifestTypes.ts'

export const surfaceStyles: SurfaceStyle[] = [
  { id: 'style_cuadra_1c2eqar', pts: [19776, 15380, 19876, 15372, 19976, 15364, 19980, 15428, 19984, 15496, 19880, 15504, 19776, 15512, 19776, 15448], surfaceClass: null, groundPreset: 'cuadra', groundColor: '#d8cfbc', aceraColor: '#c4c0b6', aceraWidthCells: 3, collisionMode: 'auto' },
]

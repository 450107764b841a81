import type { SurfaceStyle } from '../../../src/world/manifestTypes.ts'

export const surfaceStyles: SurfaceStyle[] = [
  { id: 'style_cuadra_1c2eqar', pts: [19784, 15392, 19876, 15384, 19964, 15380, 19964, 15440, 19964, 15500, 19876, 15508, 19784, 15512, 19784, 15452], surfaceClass: null, groundPreset: 'cuadra', groundColor: '#d8cfbc', aceraColor: '#c4c0b6', aceraWidthCells: 3, collisionMode: 'auto' },
]

import type { WorldMeta } from '../../../src/world/manifestTypes.ts'

export const meta: WorldMeta = {
  W: 79400,
  H: 49780,
  centerY: 24890,
  cell: 4,
  cuad: 20,
  cuadsPerView: 20,
  aceraPx: 12,
  pxPerMeter: 2.5,
  geo: { ax: 274091.4367, bx: 23276014.91, ay: -276349.3773, by: 2772393.71 },
  warp: [
    { x: 13140, y: -1220, cols: 422, rows: 327, step: 160 },
    { x: 72160, y: 17720, cols: 53, rows: 43, step: 160 },
    { x: -1120, y: 47560, cols: 29, rows: 22, step: 160 },
    { x: 3680, y: -1200, cols: 17, rows: 24, step: 160 },
  ],
  tilePx: 2000,
  tileCells: 500,
  tileCols: 40,
  tileRows: 25,
  elevSamplesPerTile: 25,
}

// Puts a place given in degrees into the world: a straight map from degrees to pixels, bent onto the drawn coast by
// the first warp grid that holds the point.
import type { WarpGrid, WorldMeta } from './manifestTypes.ts'
import { bytesOf } from './tileFormat.ts'
import type { World } from './world.ts'

interface DecodedGrid extends WarpGrid {
  dx: Int16Array
  dy: Int16Array
}

function decodeGrid(grid: WarpGrid): DecodedGrid {
  const nodes = grid.cols * grid.rows
  const dx = new Int16Array(nodes)
  const dy = new Int16Array(nodes)
  if (grid.d) {
    const view = new DataView(bytesOf(grid.d).buffer)
    for (let n = 0; n < nodes; n++) {
      dx[n] = view.getInt16(4 * n, true)
      dy[n] = view.getInt16(4 * n + 2, true)
    }
  }
  return { ...grid, dx, dy }
}

export function createProjection({ geo, warp = [] }: WorldMeta): World['geoToWorld'] {
  // The grids take half a megabyte, so they are decoded only when the first place given in degrees needs them.
  let decoded: DecodedGrid[] | undefined
  const warpGrids = () => (decoded ??= warp.map(decodeGrid))

  function warpAt(x: number, y: number) {
    for (const { x: x0, y: y0, cols, rows, step, dx, dy } of warpGrids()) {
      const fx = (x - x0) / step
      const fy = (y - y0) / step
      if (!(fx >= 0 && fx <= cols - 1 && fy >= 0 && fy <= rows - 1)) continue
      const i = Math.floor(fx)
      const j = Math.floor(fy)
      const tx = fx - i
      const ty = fy - j
      const east = Math.min(i + 1, cols - 1)
      const south = Math.min(j + 1, rows - 1)
      const blend = (d: Int16Array) =>
        (d[j * cols + i] * (1 - tx) + d[j * cols + east] * tx) * (1 - ty) +
        (d[south * cols + i] * (1 - tx) + d[south * cols + east] * tx) * ty
      return { dx: blend(dx), dy: blend(dy) }
    }
    return { dx: 0, dy: 0 }
  }

  return (lat, lon) => {
    if (!geo) return null
    const x = geo.ax * lon + geo.bx
    const y = geo.ay * lat + geo.by
    const { dx, dy } = warpAt(x, y)
    return { x: x + dx, y: y + dy }
  }
}

// Each tile's heights at the corners of its lattice squares, for drawing the ground in relief.
import type { WorldMeta } from './manifestTypes.ts'
import type { TileStore } from './tileStore.ts'
import type { ElevationMesh, TileRecord } from './tileTypes.ts'
import type { World } from './world.ts'

export function createElevationMeshes(
  { tilePx, tileCols }: WorldMeta,
  store: TileStore,
  groundZAt: World['groundZAt'],
): World['residentElevationTiles'] {
  /** A mesh waits for all neighbouring tiles, since the heights at its edges blend their samples with its own. */
  function surrounded({ tc, tr }: TileRecord) {
    for (let r = tr - 1; r <= tr + 1; r++) {
      for (let c = tc - 1; c <= tc + 1; c++) if (store.exists(c, r) && !store.residentTileAt(c, r)) return false
    }
    return true
  }

  function elevationMeshFor(tile: TileRecord): ElevationMesh | null {
    if (!tile.z || !tile.zCols) return null
    if (tile._elevationMesh || !surrounded(tile)) return tile._elevationMesh
    const { tc, tr, x, y, zCols: segments } = tile
    const side = segments + 1
    const spacing = tilePx / segments
    const heightsM = new Float32Array(side * side)
    for (let row = 0; row < side; row++) {
      for (let col = 0; col < side; col++) heightsM[row * side + col] = groundZAt(x + col * spacing, y + row * spacing)
    }
    tile._elevationMesh = Object.freeze({ key: tr * tileCols + tc, tc, tr, x, y, size: tilePx, segments, side, heightsM })
    return tile._elevationMesh
  }

  return ({ x0, y0, x1, y1 }) =>
    store
      .visibleTiles(x0, y0, x1, y1)
      .map(elevationMeshFor)
      .filter((mesh) => mesh !== null)
}

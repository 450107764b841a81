// The ground under a point: its class, height and slope, and what stands on it. The answers come at once, from the tiles
// that are loaded.
import { clamp } from '../basics/clamp.ts'
import { Surface } from './enums.ts'
import type { EditorFeature, WorldMeta } from './manifestTypes.ts'
import { nearestOnPolyline } from './nearestOnPolyline.ts'
import { pointInFlatRing } from './polygon.ts'
import { bucketNumber } from './tileFormat.ts'
import type { TileStore } from './tileStore.ts'
import type { TileBuilding, TileRoad } from './tileTypes.ts'
import type { World } from './world.ts'

/** How far the deck of a raised road reaches beyond its carriageway. */
const DECK_EDGE_PX = 4
const NO_BUILDINGS: readonly TileBuilding[] = Object.freeze([])

type Terrain = Pick<
  World,
  | 'surfaceAt'
  | 'onRoad'
  | 'onPaseo'
  | 'inWater'
  | 'onBeach'
  | 'onElevated'
  | 'driveUnderAt'
  | 'zSampleAt'
  | 'groundZAt'
  | 'groundGradeAt'
  | 'buildingsNear'
>

export function createTerrain(meta: WorldMeta, pxPerMeter: number, store: TileStore, roofs: EditorFeature[]): Terrain {
  const { W, H, cell, tilePx, tileCols, tileRows, elevSamplesPerTile: samplesPerTile } = meta
  const { residents } = store
  const openRoofs = roofs
    .filter(({ properties }) => properties?.driveUnder || properties?.collisionMode === 'drivable')
    .map(({ geometry }) => (geometry.points ?? []).flat())

  const tileUnder = (x: number, y: number) =>
    x >= 0 && y >= 0 && x < W && y < H ? residents[Math.floor(y / tilePx) * tileCols + Math.floor(x / tilePx)] : null

  // This is called thousands of times a frame, hence the plain arithmetic.
  function surfaceAt(x: number, y: number): Surface {
    if (!(x >= 0 && y >= 0 && x < W && y < H)) return Surface.WATER
    const tile = residents[((y / tilePx) | 0) * tileCols + ((x / tilePx) | 0)]
    if (tile === null) return Surface.WATER
    const col = ((x - tile.x) / cell) | 0
    const row = ((y - tile.y) / cell) | 0
    if (col >= tile.cols || row >= tile.rows) return Surface.WATER
    return tile.grid[row * tile.cols + col] as Surface
  }

  function zSampleAt(i: number, j: number): number | null {
    if (!samplesPerTile) return null
    const tc = Math.floor(i / samplesPerTile)
    const tr = Math.floor(j / samplesPerTile)
    if (tc < 0 || tr < 0 || tc >= tileCols || tr >= tileRows) return 0
    const tile = residents[tr * tileCols + tc]
    if (!tile) return store.exists(tc, tr) ? null : 0
    const col = i - tc * samplesPerTile
    const row = j - tr * samplesPerTile
    return tile.z && col < tile.zCols && row < tile.zCols ? tile.z[row * tile.zCols + col] : 0
  }

  /** The place of the first height sample. Between the world's edge and it the ground is as high as at the sample. */
  const firstSample = samplesPerTile ? tilePx / samplesPerTile / 2 : 0

  function groundZAt(atX: number, atY: number): number {
    const x = clamp(atX, firstSample, W - 1)
    const y = clamp(atY, firstSample, H - 1)
    const tile = tileUnder(x, y)
    const samples = tile && (tile.zCols || samplesPerTile)
    if (!samples) return 0
    // Samples sit at the centres of the lattice squares, hence the half-square shift.
    const gx = (x * samples) / tilePx - 0.5
    const gy = (y * samples) / tilePx - 0.5
    const i = Math.floor(gx)
    const j = Math.floor(gy)
    const nw = zSampleAt(i, j)
    const ne = zSampleAt(i + 1, j)
    const sw = zSampleAt(i, j + 1)
    const se = zSampleAt(i + 1, j + 1)
    if (nw === null || ne === null || sw === null || se === null) return 0
    const north = nw + (ne - nw) * (gx - i)
    const south = sw + (se - sw) * (gx - i)
    return (north + (south - north) * (gy - j)) / 10
  }

  return {
    surfaceAt,
    onRoad(x, y) {
      const surface = surfaceAt(x, y)
      return surface === Surface.ROAD || surface === Surface.BRIDGE
    },
    onPaseo: (x, y) => surfaceAt(x, y) === Surface.PASEO,
    inWater: (x, y) => surfaceAt(x, y) === Surface.WATER,
    onBeach: (x, y) => surfaceAt(x, y) === Surface.BEACH,
    onElevated(x, y) {
      const tile = tileUnder(x, y)
      if (!tile) return false
      for (const road of tile.roads) if (road.elev && onDeck(road, x, y)) return true
      return false
    },
    driveUnderAt(x, y) {
      for (const roof of openRoofs) if (pointInFlatRing(x, y, roof)) return true
      return false
    },
    zSampleAt,
    groundZAt,
    groundGradeAt: (x, y, d = 40) => ({
      dzdx: ((groundZAt(x + d, y) - groundZAt(x - d, y)) / (2 * d)) * pxPerMeter,
      dzdy: ((groundZAt(x, y + d) - groundZAt(x, y - d)) / (2 * d)) * pxPerMeter,
    }),
    buildingsNear: (x, y) => tileUnder(x, y)?.bhash.get(bucketNumber(x, y)) ?? NO_BUILDINGS,
  }
}

function onDeck({ pts, w, aabb }: TileRoad, x: number, y: number): boolean {
  const reach = w / 2 + DECK_EDGE_PX
  if (x < aabb.x0 - reach || x > aabb.x1 + reach || y < aabb.y0 - reach || y > aabb.y1 + reach) return false
  return nearestOnPolyline(pts, x, y).d <= reach
}

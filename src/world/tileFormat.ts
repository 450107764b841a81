// The tile files' codec: the world builder encodes, the game decodes.
import { lengthsAlong } from '../basics/route.ts'
import type { Box, FileBuilding, FileRoad, FlatPoints, TileBuilding, TileFile, TileRecord, TileRoad } from './tileTypes.ts'

const BUCKET_PX = 64
const BUCKET_MARGIN_PX = 12

/** The number of the 64-px square that holds the point. */
export const bucketNumber = (x: number, y: number) => Math.floor(x / BUCKET_PX) * 65536 + Math.floor(y / BUCKET_PX)

export function flatBounds(pts: FlatPoints): Box {
  let x0 = Infinity
  let y0 = Infinity
  let x1 = -Infinity
  let y1 = -Infinity
  for (let i = 0; i < pts.length; i += 2) {
    const x = pts[i]
    const y = pts[i + 1]
    if (x < x0) x0 = x
    if (x > x1) x1 = x
    if (y < y0) y0 = y
    if (y > y1) y1 = y
  }
  return { x0, y0, x1, y1 }
}

export function bytesOf(base64: string): Uint8Array {
  const text = atob(base64)
  const bytes = new Uint8Array(text.length)
  for (let i = 0; i < text.length; i++) bytes[i] = text.charCodeAt(i)
  return bytes
}

function base64Of(bytes: number[]): string {
  let text = ''
  for (let i = 0; i < bytes.length; i += 8192) text += String.fromCharCode(...bytes.slice(i, i + 8192))
  return btoa(text)
}

// Half of the world's tiles have a grid of a single class. Grids are never written to, so equal ones are shared.
const uniformGrids = new Map<number, Uint8Array>()

function uniformGrid(cells: number, surface: number): Uint8Array {
  const key = cells * 256 + surface
  let grid = uniformGrids.get(key)
  if (!grid) {
    grid = new Uint8Array(cells).fill(surface)
    uniformGrids.set(key, grid)
  }
  return grid
}

/** Cells that no run covers stay water; runs past the end are ignored. */
export function decodeClassGrid(base64: string, cells: number): Uint8Array {
  const runs = bytesOf(base64)
  let covered = 0
  let uniform = true
  for (let i = 0; i + 1 < runs.length; i += 2) {
    covered += runs[i]
    if (runs[i + 1] !== runs[1]) uniform = false
  }
  if (uniform && covered >= cells) return uniformGrid(cells, runs[1])

  const grid = new Uint8Array(cells)
  let at = 0
  for (let i = 0; i + 1 < runs.length && at < cells; i += 2) {
    const end = Math.min(cells, at + runs[i])
    grid.fill(runs[i + 1], at, end)
    at = end
  }
  return grid
}

export function encodeClassGrid(grid: Uint8Array): string {
  const runs: number[] = []
  for (let at = 0; at < grid.length; ) {
    const surface = grid[at]
    let end = at + 1
    while (end < grid.length && end - at < 255 && grid[end] === surface) end++
    runs.push(end - at, surface)
    at = end
  }
  return base64Of(runs)
}

export function decodeElevation(base64: string, samples: number): Uint16Array {
  const runs = bytesOf(base64)
  const z = new Uint16Array(samples)
  let at = 0
  for (let i = 0; i + 2 < runs.length && at < samples; i += 3) {
    const end = Math.min(samples, at + runs[i])
    z.fill(runs[i + 1] + 256 * runs[i + 2], at, end)
    at = end
  }
  return z
}

export function encodeElevation(z: Uint16Array): string {
  const runs: number[] = []
  for (let at = 0; at < z.length; ) {
    const height = z[at]
    let end = at + 1
    while (end < z.length && end - at < 255 && z[end] === height) end++
    runs.push(end - at, height & 255, height >> 8)
    at = end
  }
  return base64Of(runs)
}

function normaliseRoad(road: FileRoad): TileRoad {
  const { cls, w, name, ref, pts } = road
  const cum = lengthsAlong(pts)
  return {
    cls,
    w,
    name,
    ref,
    bridge: road.bridge ?? 0,
    barro: road.barro ?? 0,
    gravel: road.gravel ?? 0,
    elev: road.elev ?? 0,
    pts,
    cum,
    len: cum[cum.length - 1],
    aabb: flatBounds(pts),
  }
}

export const normaliseRoads = (roads: FileRoad[] = []): TileRoad[] => roads.map(normaliseRoad)

function decodeBuilding({ pts, color, roof, wnd, ghost, cat, osmId }: FileBuilding): TileBuilding {
  const building: TileBuilding = { pts, aabb: flatBounds(pts), color, roof, wnd }
  if (ghost !== undefined) building.ghost = ghost
  if (cat !== undefined) building.cat = cat
  if (osmId !== undefined) building.osmId = osmId
  return building
}

function bucketBuildings(buildings: TileBuilding[]): Map<number, TileBuilding[]> {
  const buckets = new Map<number, TileBuilding[]>()
  const square = (px: number) => Math.max(0, Math.trunc(px / BUCKET_PX))
  for (const building of buildings) {
    const { x0, y0, x1, y1 } = building.aabb
    for (let bx = square(x0 - BUCKET_MARGIN_PX); bx <= square(x1 + BUCKET_MARGIN_PX); bx++) {
      for (let by = square(y0 - BUCKET_MARGIN_PX); by <= square(y1 + BUCKET_MARGIN_PX); by++) {
        const number = bx * 65536 + by
        const bucket = buckets.get(number)
        if (bucket) bucket.push(building)
        else buckets.set(number, [building])
      }
    }
  }
  return buckets
}

/** `elevSamplesPerTile` comes from the manifest, and the tile's own figure has to agree with it. */
export function decodeTile(tc: number, tr: number, file: TileFile, elevSamplesPerTile?: number): TileRecord {
  const grid = decodeClassGrid(file.rle, file.cols * file.rows)
  const zCols = file.zCols ?? 0
  if (zCols && elevSamplesPerTile && zCols !== elevSamplesPerTile) {
    throw new Error(`inconsistent elevation lattice: ${elevSamplesPerTile} vs ${zCols}`)
  }
  const buildings = (file.buildings ?? []).map(decodeBuilding)
  return {
    tc,
    tr,
    x: file.x,
    y: file.y,
    cols: file.cols,
    rows: file.rows,
    grid,
    z: file.zRle ? decodeElevation(file.zRle, zCols * zCols) : null,
    zCols,
    roads: normaliseRoads(file.roads),
    rails: file.rails ?? [],
    medians: file.medians ?? [],
    buildings,
    trees: file.trees ?? [],
    palms: file.palms ?? [],
    mangroves: file.mangroves ?? [],
    lamps: file.lamps ?? [],
    bhash: bucketBuildings(buildings),
    _elevationMesh: null,
  }
}

/** The layers of things that stand on a tile, in the order of its document. */
export const LAYERS = ['roads', 'rails', 'medians', 'buildings', 'trees', 'palms', 'mangroves', 'lamps'] as const
export type TileLayers = Pick<TileFile, (typeof LAYERS)[number]>

interface TileContent {
  grid: Uint8Array
  z?: Uint16Array | null
  zCols?: number
  layers?: TileLayers
}

/** Makes the tile's document. Its keys have a fixed order, and empty layers are left out. */
export function encodeTile(frame: Pick<TileFile, 'tc' | 'tr' | 'x' | 'y' | 'cols' | 'rows'>, content: TileContent): TileFile {
  const { tc, tr, x, y, cols, rows } = frame
  const file: TileFile = { tc, tr, x, y, cols, rows, rle: encodeClassGrid(content.grid) }
  if (content.z) {
    file.zRle = encodeElevation(content.z)
    file.zCols = content.zCols ?? Math.sqrt(content.z.length)
  }
  for (const layer of LAYERS) {
    const records = content.layers?.[layer]
    if (records?.length) Object.assign(file, { [layer]: records })
  }
  return file
}

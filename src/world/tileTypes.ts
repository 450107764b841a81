// A map tile as it is stored and as it is held in memory. Coordinates are world pixels;
// polylines and polygons are flat lists [x0, y0, x1, y1, …].

export type FlatPoints = number[]

export interface Box {
  x0: number
  y0: number
  x1: number
  y1: number
}

export interface FileRoad {
  cls: string
  w: number
  pts: FlatPoints
  name?: string
  ref?: string
  gravel?: 1
  barro?: 1
  bridge?: 1
  elev?: 1
}

export interface Rail {
  pts: FlatPoints
}

export interface Median {
  pts: FlatPoints
  w: number
}

export interface FileBuilding {
  pts: FlatPoints
  color: string
  roof: string
  wnd: 0 | 1
  casona?: 1
  name?: string
  cat?: string | null
  ghost?: 1
  osmId?: number
  parcelId?: string
  building?: string
  label?: true
  marineBlock?: 1
}

export interface Tree {
  x: number
  y: number
  /** Factor on the tree's size. */
  s: number
  /** The species; an almendro when left out. */
  k?: string
  /** The entry of `plantingRuns` that placed the tree. */
  line?: string
}

export interface Palm {
  x: number
  y: number
  s: number
  /** Phase of the palm's sway, in radians. */
  sway: number
  /** The species; a palma when left out. */
  k?: string
  line?: string
}

export interface Mangrove {
  x: number
  y: number
  r: number
  /** The species; when left out, the painter picks one by the place. */
  k?: string
}

export interface Lamp {
  x: number
  y: number
  /** Direction of the street beside the lamp, in radians. */
  ang: number
  type: string
}

export interface TileFile {
  tc: number
  tr: number
  x: number
  y: number
  cols: number
  rows: number
  /** Class grid: base64 of (count, class) pairs, row by row. */
  rle: string
  /** Elevation lattice in decimetres: base64 of (count, low, high) triples. */
  zRle?: string
  zCols?: number
  roads?: FileRoad[]
  rails?: Rail[]
  medians?: Median[]
  buildings?: FileBuilding[]
  trees?: Tree[]
  palms?: Palm[]
  mangroves?: Mangrove[]
  lamps?: Lamp[]
}

export interface TileRoad {
  cls: string
  w: number
  name?: string
  ref?: string
  bridge: 0 | 1
  barro: 0 | 1
  gravel: 0 | 1
  elev: 0 | 1
  pts: FlatPoints
  /** Length along the line at each point. */
  cum: number[]
  len: number
  aabb: Box
}

export interface TileBuilding {
  pts: FlatPoints
  aabb: Box
  color: string
  roof: string
  wnd: 0 | 1
  ghost?: 1
  cat?: string | null
  osmId?: number
}

/** A decoded tile. Readers may hang caches of their own on it and on its records, under names that begin with "_". */
export interface TileRecord {
  tc: number
  tr: number
  x: number
  y: number
  cols: number
  rows: number
  grid: Uint8Array
  z: Uint16Array | null
  zCols: number
  roads: TileRoad[]
  rails: Rail[]
  medians: Median[]
  buildings: TileBuilding[]
  trees: Tree[]
  palms: Palm[]
  mangroves: Mangrove[]
  lamps: Lamp[]
  /** Buildings by 64-px square: ⌊x / 64⌋ × 65536 + ⌊y / 64⌋. */
  bhash: Map<number, TileBuilding[]>
  _elevationMesh: ElevationMesh | null
}

export interface ElevationMesh {
  readonly key: number
  readonly tc: number
  readonly tr: number
  readonly x: number
  readonly y: number
  readonly size: number
  readonly segments: number
  readonly side: number
  readonly heightsM: Float32Array
}

/** The source of tile documents: the site's files, or a test's fixtures. */
export interface TileIndex {
  has(tc: number, tr: number): boolean
  /** Rejects when the tile cannot be had. */
  load(tc: number, tr: number): Promise<TileFile>
}

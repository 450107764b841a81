// Reads the atlas into typed records. Errors in a table are reported with file, line and reason.
import { Surface, type SurfaceName, SurfaceNames } from '../../../src/world/enums.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import { CELL } from '../frame.ts'
import { flagsOf, HIGHWAY_SWING_PX, LANE_SWING_PX, number, numbers, oneOf, points, readCounts } from './cells.ts'
import { documents } from './documents.ts'
import { readLot } from './lots.ts'
import { nameFaults } from './names.ts'
import { readMix, readNumbers } from './numbers.ts'
import { AtlasError, type Row, readRegions, readRows, readTable } from './tables.ts'

/** The width of the carriageway in px, by the road's class. */
export const roadWidths: Readonly<Record<string, number>> = {
  service: 26,
  pedestrian: 29,
  residential: 41,
  unclassified: 41,
  tertiary_link: 46,
  tertiary: 52,
  secondary: 64,
  primary_link: 64,
  trunk_link: 70,
  bridge: 70,
  primary: 81,
  trunk: 93,
}

export interface AtlasRoad {
  id: string
  cls: string
  w: number
  name?: string
  ref?: string
  gravel: boolean
  barro: boolean
  bridge: boolean
  elev: boolean
  /** The road's ends are meant to be free, however near the next street lies. */
  apart: boolean
  pts: FlatPoints
  dark: Set<number>
  /** The road was added when the town was finished, so the town makes way for it. */
  isNew: boolean
  at: string
}

export interface AtlasRail {
  id: string
  pts: FlatPoints
}

const coastKinds = ['land', 'water', 'beach'] as const
export interface CoastRing {
  id: string
  kind: (typeof coastKinds)[number]
  /** The ring is only drawn, and doesn't change the ground that vehicles feel. */
  picture: boolean
  pts: FlatPoints
}

/** The ground under areas of each use, unless their row names another. Undefined leaves the ground as it is. */
const areaUses = {
  promenade: Surface.MALECON,
  esplanade: Surface.MALECON,
  fair: Surface.BOULEVARD,
  ground: Surface.ACERA,
  pitch: Surface.BOULEVARD,
  stand: Surface.LAND,
  marine: Surface.ACERA,
  casonas: undefined,
  open: undefined,
  houses: undefined,
  paving: undefined,
  kerb: undefined,
  asphalt: Surface.ROAD,
} satisfies Record<string, Surface | undefined>
export type AreaUse = keyof typeof areaUses

export interface Area {
  id: string
  use: AreaUse
  ground?: Surface
  /** The width of a band along the points; 0 if the points are a polygon. */
  w: number
  ang: number
  pts: FlatPoints
}

const medianPlants = ['', 'paseo_median', 'leon_cortes'] as const
export interface MedianLine {
  id: string
  plants: (typeof medianPlants)[number]
  pts: FlatPoints
}

export interface Place {
  id: string
  name?: string
  cat?: string | null
  flags: Set<string>
  color?: string
  roof?: string
  wnd?: 0 | 1
  osmId?: number
  parcelId?: string
  pts: FlatPoints
}

const plantKinds = ['palm', 'tree', 'mangrove'] as const
export interface PlantRow {
  id: string
  plant: (typeof plantKinds)[number]
  line?: string
  /** The least and the greatest distance from one plant to the next, in px. */
  step: [number, number]
  off: number
  pts: FlatPoints
}

const groupKinds = ['houses', 'trees', 'palms'] as const
/** Exactly `n` houses or plants stand in the polygon: the builder deals no others there. */
export interface Group {
  id: string
  what: (typeof groupKinds)[number]
  n: number
  /** The number of each size, such as 16x36, or of each species. The rest are mixed as elsewhere in the tile. */
  kinds: Map<string, number>
  pts: FlatPoints
}

const heightKinds = ['level', 'ridge', 'row', 'plain', 'bank'] as const
export interface HeightStep {
  id: string
  kind: (typeof heightKinds)[number]
  /** The height in metres. A "row" has one for each of its samples, from west to east. */
  m: number[]
  ramp: number
  pts: FlatPoints
}

const signKinds = ['alto', 'bus', 'crossing', 'semaforo', 'tope', 'banca'] as const
/** A sign's place is where `streets` meet `to`, or its own `pts`. */
export interface SignRow {
  kind: (typeof signKinds)[number]
  streets: AtlasRoad[]
  to: AtlasRoad[]
  step: number
  pts: FlatPoints
  at: string
}

/** A named business. It stands at its own place, at a kiosk, or in any house of its street. */
export interface PoiRow {
  name: string
  cat: string
  street?: AtlasRoad
  /** The name belongs to a kiosk's stall, so it needs no house. */
  stall?: true
  pts: FlatPoints
  at: string
}

function streetCalled(row: Row, id: string, roads: AtlasRoad[]): AtlasRoad {
  const road = roads.find((one) => one.id === id)
  if (!road) throw new AtlasError(row.at, `there is no street "${id}"`)
  return road
}

function surface(row: Row): Surface | undefined {
  const name = row.cells.ground
  if (!name) return undefined
  const code = SurfaceNames.indexOf(name as SurfaceName)
  if (code < 0) throw new AtlasError(row.at, `ground is "${name}", not one of ${SurfaceNames.join(', ')}`)
  return code as Surface
}

/** Reads one kind of table in all regions. Ids have to be unique, unless several rows may form one record. */
function read<T>(faults: string[], kind: string, columns: string, make: (row: Row) => T, sharedIds = false): T[] {
  const seen = new Map<string, string>()
  return readRows(readRegions(kind, columns.split(' ')), faults, (row) => {
    const { id } = row.cells
    if (!id) throw new AtlasError(row.at, 'the id is missing')
    const before = seen.get(id)
    if (before && !sharedIds) throw new AtlasError(row.at, `the id "${id}" stands already in ${before}`)
    seen.set(id, row.at)
    return make(row)
  })
}

const highways = ['trunk', 'trunk_link', 'primary', 'secondary']

const readRoad = (row: Row): AtlasRoad => {
  const cls = oneOf(row, 'cls', Object.keys(roadWidths))
  const flags = flagsOf(row, ['bridge', 'barro', 'gravel', 'elev', 'apart'] as const)
  const dark = row.cells.dark ? row.cells.dark.split(',').map(Number) : []
  if (!dark.every((k) => Number.isInteger(k) && k > 0))
    throw new AtlasError(row.at, `dark is "${row.cells.dark}", not a list of lamp numbers`)
  return {
    id: row.cells.id,
    cls,
    w: roadWidths[cls],
    name: row.cells.name || undefined,
    ref: row.cells.ref || undefined,
    gravel: flags.has('gravel'),
    barro: flags.has('barro'),
    bridge: flags.has('bridge'),
    elev: flags.has('elev'),
    apart: flags.has('apart'),
    pts: points(row, 2, 1, false, highways.includes(cls) ? HIGHWAY_SWING_PX : LANE_SWING_PX),
    dark: new Set(dark),
    isNew: row.at.startsWith('roads/new.tsv'),
    at: row.at,
  }
}

const readArea = (row: Row): Area => {
  const use = oneOf(row, 'use', Object.keys(areaUses) as AreaUse[])
  const w = number(row, 'w', 0)
  const ground = surface(row) ?? areaUses[use]
  if (use === 'paving' && ground === undefined) throw new AtlasError(row.at, 'paving needs a ground')
  return { id: row.cells.id, use, ground, w, ang: number(row, 'ang', 0), pts: points(row, w ? 2 : 3, 1, !w) }
}

/** The polygon of a row. If it has only two places, they are the north-west and south-east corner of a box. */
function boxOrPolygon(row: Row): FlatPoints {
  const pts = points(row, 2)
  const [x0, y0, x1, y1] = pts
  return pts.length === 4 ? [x0, y0, x1, y0, x1, y1, x0, y1] : pts
}

const readPlace = (row: Row): Place => {
  const { id, name, cat, color, roof, wnd, osm, parcel } = row.cells
  for (const value of [color, roof]) {
    if (value && !/^#[0-9a-f]{6}$/.test(value)) throw new AtlasError(row.at, `"${value}" is not a colour of the form #rrggbb`)
  }
  return {
    id,
    name: name || undefined,
    cat: cat === '-' ? null : cat || undefined,
    flags: flagsOf(row, ['casona', 'ghost', 'building', 'label', 'marineBlock', 'unmarked']),
    color: color || undefined,
    roof: roof || undefined,
    wnd: wnd ? (Number(oneOf(row, 'wnd', ['0', '1'])) as 0 | 1) : undefined,
    osmId: osm ? number(row, 'osm') : undefined,
    parcelId: parcel || undefined,
    pts: boxOrPolygon(row),
  }
}

/** Reads the distance between plants: "40", or "47-80" if it varies. A single plant needs none. */
function stepOf(row: Row): [number, number] {
  const [, least, most = least] = /^([\d.]+)(?:-([\d.]+))?$/.exec(row.cells.step) ?? []
  const single = !row.cells.pts.includes(' ')
  if (!single && !(Number(least) > 0 && Number(most) >= Number(least)))
    throw new AtlasError(row.at, `step is "${row.cells.step}", not px such as 40 or 47-80`)
  return [Number(least ?? 0), Number(most ?? 0)]
}

const readGroup = (row: Row): Group => ({
  id: row.cells.id,
  what: oneOf(row, 'what', groupKinds),
  n: number(row, 'n'),
  kinds: readCounts(row, 'kinds'),
  pts: boxOrPolygon(row),
})

/** Reads a railway. It has places of its own, or runs in the middle of a street: "=calle-el-mojon". */
const readRail = (row: Row, roads: AtlasRoad[]): AtlasRail => ({
  id: row.cells.id,
  pts: row.cells.pts[0] === '=' ? streetCalled(row, row.cells.pts.slice(1), roads).pts : points(row, 2, 1, false, HIGHWAY_SWING_PX),
})

function readSign(row: Row, roads: AtlasRoad[]): SignRow {
  const kind = oneOf(row, 'kind', signKinds)
  const atMouths = kind === 'alto' || kind === 'semaforo'
  const streetsIn = (column: string) => (atMouths ? row.cells[column].split(',').map((id) => streetCalled(row, id, roads)) : [])
  const step = kind === 'banca' ? number(row, 'step') : 0
  if (kind === 'banca' && step <= 0) throw new AtlasError(row.at, `step is "${step}", not the px from bench to bench`)
  return {
    kind,
    streets: streetsIn('street'),
    to: streetsIn('to'),
    step,
    pts: atMouths ? [] : points(row, kind === 'banca' ? 2 : 1),
    at: row.at,
  }
}

function readPoi(row: Row, roads: AtlasRoad[]): PoiRow {
  const { name, cat, street, pts } = row.cells
  const kiosk = documents.kiosks.find(({ id }) => id === street)
  if (kiosk) {
    const [aside, down] = points(row, 1)
    return { name: name || kiosk.name, cat, stall: true, pts: [kiosk.x + aside, kiosk.y + down], at: row.at }
  }
  // Only the names of kiosks have both a place and something that it's measured from.
  if (street && pts) throw new AtlasError(row.at, `there is no kiosk "${street}"`)
  return { name, cat, ...(pts ? { pts: points(row, 1) } : { street: streetCalled(row, street, roads), pts: [] }), at: row.at }
}

/** Whether the road is a street, beside which signs may stand. */
export const isStreet = ({ cls, bridge }: AtlasRoad) => cls !== 'pedestrian' && !bridge

function tellAll(faults: string[]) {
  if (faults.length) throw new Error(faults.join('\n'))
}

/** Reads the whole atlas. All errors in it are reported together, before anything is built. */
export function readAtlas() {
  const faults = nameFaults(documents)
  const roads = read(faults, 'roads', 'id cls name ref flags pts dark', readRoad)
  // Errors in the streets come first: other tables name the streets, and would seem wrong too if one were missing.
  tellAll(faults)
  const streets = roads.filter(isStreet)
  const atlas = {
    ...documents,
    roads,
    rails: read(faults, 'rails', 'id pts', (row) => readRail(row, roads)),
    coast: read(
      faults,
      'coast',
      'id kind flags pts',
      (row): CoastRing => ({
        id: row.cells.id,
        kind: oneOf(row, 'kind', coastKinds),
        picture: flagsOf(row, ['picture']).has('picture'),
        pts: points(row, 3, CELL, true),
      }),
    ),
    areas: read(faults, 'areas', 'id use ground w ang pts', readArea, true),
    medians: read(
      faults,
      'medians',
      'id plants pts',
      (row): MedianLine => ({ id: row.cells.id, plants: oneOf(row, 'plants', medianPlants), pts: points(row, 2) }),
    ),
    places: read(faults, 'places', 'id name cat flags color roof wnd osm parcel pts', readPlace),
    plants: read(
      faults,
      'plants',
      'id plant line step off pts',
      (row): PlantRow => ({
        id: row.cells.id,
        plant: oneOf(row, 'plant', plantKinds),
        line: row.cells.line || undefined,
        step: stepOf(row),
        off: number(row, 'off', 0),
        pts: points(row, 1),
      }),
    ),
    groups: read(faults, 'groups', 'id what n kinds pts', readGroup),
    heights: read(
      faults,
      'heights',
      'id kind m ramp pts',
      (row): HeightStep => ({
        id: row.cells.id,
        kind: oneOf(row, 'kind', heightKinds),
        m: numbers(row, 'm'),
        ramp: number(row, 'ramp', 0),
        pts: points(row, 1),
      }),
    ),
    lots: read(faults, 'lots', 'id name use sport decor pts', readLot),
    signs: readRows(readRegions('signs', ['kind', 'street', 'to', 'step', 'pts']), faults, (row) => readSign(row, streets)),
    pois: readRows(readRegions('pois', ['name', 'cat', 'street', 'pts']), faults, (row) => readPoi(row, roads)),
    numbers: readNumbers(faults),
    mixes: readRows(readTable('mixes.tsv', ['tiles', 'what', 'kinds']), faults, readMix),
  }
  tellAll(faults)
  return atlas
}
export type Atlas = ReturnType<typeof readAtlas>

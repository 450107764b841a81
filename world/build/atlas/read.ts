// The atlas as typed records. A slip in a table is reported with file, line and reason.
import { Surface, type SurfaceName, SurfaceNames } from '../../../src/world/enums.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import { seedOf } from '../dice.ts'
import { CELL, WORLD_H, WORLD_W } from '../frame.ts'
import { streetCalled } from '../town/streets.ts'
import { drawBend, type Stop } from './curves.ts'
import { AtlasError, type Row, readRegions } from './tables.ts'

/** Carriageway width by class, px. */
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
  /** Its ends are free, however near the next street lies. */
  apart: boolean
  pts: FlatPoints
  dark: Set<number>
  /** It came when the town was finished. */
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
  /** Drawn, but not felt. */
  picture: boolean
  pts: FlatPoints
}

/** What ground an area of this use gets where its row names none; undefined leaves the ground as it is. */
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
  asphalt: Surface.ROAD,
} satisfies Record<string, Surface | undefined>
export type AreaUse = keyof typeof areaUses

export interface Area {
  id: string
  use: AreaUse
  ground?: Surface
  /** Width of a band along the points; 0 for a polygon. */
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
  /** The least and the most from one plant to the next. */
  step: [number, number]
  off: number
  pts: FlatPoints
}

const groupKinds = ['houses', 'trees', 'palms'] as const
/** So many houses or plants stand within the polygon, and the builder deals no others of them there. */
export interface Group {
  id: string
  what: (typeof groupKinds)[number]
  n: number
  /** Sizes such as 16x36, or species, and how many are of each; the others are as elsewhere in the tile. */
  kinds: Map<string, number>
  pts: FlatPoints
}

const heightKinds = ['level', 'ridge', 'row', 'plain', 'bank'] as const
export interface HeightStep {
  id: string
  kind: (typeof heightKinds)[number]
  /** One height, or those of a row's samples from west to east. */
  m: number[]
  ramp: number
  pts: FlatPoints
}

export function number(row: Row, column: string, missing?: number): number {
  const text = row.cells[column]
  if (text === '' && missing !== undefined) return missing
  const value = Number(text)
  if (text === '' || !Number.isFinite(value)) throw new AtlasError(row.at, `${column} is "${text}", not a number`)
  return value
}

export function numbers(row: Row, column: string): number[] {
  const values = row.cells[column].split(' ').map(Number)
  if (row.cells[column] === '' || !values.every(Number.isFinite))
    throw new AtlasError(row.at, `${column} is "${row.cells[column]}", not numbers`)
  return values
}

/** Parts such as "16x36:4 56x56"; without a number one is meant. */
export function readCounts(row: Row, column: string): Map<string, number> {
  const counts = new Map<string, number>()
  for (const part of row.cells[column].split(' ').filter(Boolean)) {
    const [, name, n = '1'] = /^([a-z\d_]+?)(?::(\d+))?$/.exec(part) ?? []
    if (!name) throw new AtlasError(row.at, `"${part}" is not of the form 16x36:4`)
    counts.set(name, (counts.get(name) ?? 0) + Number(n))
  }
  return counts
}

/** Every name as often as it counts. */
export const listed = (counts: ReadonlyMap<string, number>) => [...counts].flatMap(([name, n]) => Array<string>(n).fill(name))

export function oneOf<T extends string>(row: Row, column: string, words: readonly T[]): T {
  const text = row.cells[column] as T
  if (!words.includes(text)) throw new AtlasError(row.at, `${column} is "${text}", not one of ${words.filter(Boolean).join(', ')}`)
  return text
}

function flagsOf<T extends string>(row: Row, words: readonly T[]): Set<T> {
  const flags = row.cells.flags ? row.cells.flags.split(',').map((flag) => flag.trim() as T) : []
  const strange = flags.find((flag) => !words.includes(flag))
  if (strange !== undefined) throw new AtlasError(row.at, `the flag "${strange}" is not one of ${words.join(', ')}`)
  return new Set(flags)
}

// Rings may reach a little over the world's edge, so that their strokes and corners stay out of sight.
const OUTSIDE_PX = 400

/** Between two points of a bend a line turns by so much, radians; a shore on its lattice has no use for more. */
const ROAD_TURN = 0.12
const SHORE_TURN = 0.2
/** How far roads run between two bends: those that go through the country, and those through villages and hills. */
const HIGHWAY_SWING_PX = 1000
const LANE_SWING_PX = 430
const highways = ['trunk', 'trunk_link', 'primary', 'secondary']

/** A place "x,y" or, with how far along the line it lies, "x,y@length". */
function readStop(row: Row, place: string, lattice: number, curved: boolean): Stop {
  const [, x, y, , at] = (/^(-?\d+),(-?\d+)(@(\d+))?$/.exec(place) ?? []).map(Number)
  if (x === undefined) throw new AtlasError(row.at, `the place "${place}" is not two whole numbers "x,y"`)
  if (x < -OUTSIDE_PX || x > WORLD_W + OUTSIDE_PX || y < -OUTSIDE_PX || y > WORLD_H + OUTSIDE_PX) {
    throw new AtlasError(row.at, `the place "${place}" lies outside the world (${WORLD_W} × ${WORLD_H} px)`)
  }
  if (x % lattice || y % lattice) throw new AtlasError(row.at, `the place "${place}" is not on the ${lattice}-px lattice`)
  return { x, y, curved, ...(at >= 0 && { at }) }
}

/** The places of a row; the builder bends the ways between those that follow a "~", as far as a "|". */
export function points(row: Row, least: number, lattice = 1, closed = false, swingPx = LANE_SWING_PX): FlatPoints {
  const stops: Stop[] = []
  let curved = false
  let count: number | undefined
  for (const word of row.cells.pts.split(' ').filter(Boolean)) {
    if (/^~\d*$/.test(word)) {
      curved = true
      if (word.length > 1) count = Number(word.slice(1))
    } else if (word === '|') curved = false
    else {
      const stop = readStop(row, word, lattice, curved)
      const before = stops[stops.length - 1]
      if (before && stop.x === before.x && stop.y === before.y) throw new AtlasError(row.at, `the place "${word}" stands twice in a row`)
      stops.push(stop)
    }
  }
  if (stops.length < least) throw new AtlasError(row.at, `it has ${stops.length} of at least ${least} places`)
  if (!stops.some((stop) => stop.curved)) return stops.flatMap(({ x, y }) => [x, y])
  if (closed) stops[0].curved = curved && stops[0].curved
  try {
    const bend = { closed, count, swingPx, seed: seedOf(row.cells.id ?? ''), turn: lattice > 1 ? SHORE_TURN : ROAD_TURN }
    return onLattice(drawBend(stops, bend), lattice)
  } catch (error) {
    throw new AtlasError(row.at, (error as Error).message)
  }
}

/** Rounded to the lattice, without points that fall on the one before. */
function onLattice(line: FlatPoints, lattice: number): FlatPoints {
  const pts: FlatPoints = []
  for (let i = 0; i < line.length; i += 2) {
    const [x, y] = [line[i], line[i + 1]].map((value) => Math.round(value / lattice) * lattice)
    if (x !== pts.at(-2) || y !== pts.at(-1)) pts.push(x, y)
  }
  return pts
}

function surface(row: Row): Surface | undefined {
  const name = row.cells.ground
  if (!name) return undefined
  const code = SurfaceNames.indexOf(name as SurfaceName)
  if (code < 0) throw new AtlasError(row.at, `ground is "${name}", not one of ${SurfaceNames.join(', ')}`)
  return code as Surface
}

/** Reads one kind of table over all regions; ids are unique unless several rows may form one record. */
function read<T>(kind: string, columns: string, make: (row: Row) => T, sharedIds = false): T[] {
  const seen = new Map<string, string>()
  return readRegions(kind, columns.split(' ')).map((row) => {
    const { id } = row.cells
    if (!id) throw new AtlasError(row.at, 'the id is missing')
    const before = seen.get(id)
    if (before && !sharedIds) throw new AtlasError(row.at, `the id "${id}" stands already in ${before}`)
    seen.set(id, row.at)
    return make(row)
  })
}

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

/** Two places are the north-west and the south-east corner of a box. */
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

/** An even step "40", or one that varies: "47-80"; a single plant needs none. */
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

/** A railway runs on its own places, or in the middle of a street: "=calle-el-mojon". */
const readRail = (row: Row, roads: AtlasRoad[]): AtlasRail => ({
  id: row.cells.id,
  pts: row.cells.pts[0] === '=' ? streetCalled(row, row.cells.pts.slice(1), roads).pts : points(row, 2, 1, false, HIGHWAY_SWING_PX),
})

export function readAtlas() {
  const roads = read('roads', 'id cls name ref flags pts dark', readRoad)
  return {
    roads,
    rails: read('rails', 'id pts', (row) => readRail(row, roads)),
    coast: read(
      'coast',
      'id kind flags pts',
      (row): CoastRing => ({
        id: row.cells.id,
        kind: oneOf(row, 'kind', coastKinds),
        picture: flagsOf(row, ['picture']).has('picture'),
        pts: points(row, 3, CELL, true),
      }),
    ),
    areas: read('areas', 'id use ground w ang pts', readArea, true),
    medians: read(
      'medians',
      'id plants pts',
      (row): MedianLine => ({ id: row.cells.id, plants: oneOf(row, 'plants', medianPlants), pts: points(row, 2) }),
    ),
    places: read('places', 'id name cat flags color roof wnd osm parcel pts', readPlace),
    plants: read(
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
    groups: read('groups', 'id what n kinds pts', readGroup),
    heights: read(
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
  }
}
export type Atlas = ReturnType<typeof readAtlas>

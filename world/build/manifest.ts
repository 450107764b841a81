// The manifest: what the atlas states as it is, and the sections that follow from the same lines as the ground.
import { Surface, SurfaceNames } from '../../src/world/enums.ts'
import type {
  Cuadra,
  Fairground,
  GreenArea,
  KioskPath,
  Landmark,
  MaleconArea,
  Manifest,
  Parcel,
  PlazaRow,
  Poi,
  Sign,
  Stadium,
  StadiumStands,
  XY,
} from '../../src/world/manifestTypes.ts'
import { flatBounds } from '../../src/world/tileFormat.ts'
import type { FlatPoints } from '../../src/world/tileTypes.ts'
import { readJson } from './atlas.ts'
import { type AtlasFerry, sailFerries } from './ferries.ts'
import { CELL, PX_PER_M } from './frame.ts'
import { every, lineLength, walk } from './lines.ts'
import { eachSpan, type Ground, groundAt } from './raster.ts'
import type { Area, AreaUse, Atlas } from './read.ts'

type AtlasStadium = Omit<Stadium, 'footprint' | 'outline' | 'x0' | 'y0' | 'x1' | 'y1'> & { id: string }

export interface Given
  extends Pick<Manifest, 'meta' | 'districts' | 'landmarks' | 'customers' | 'stages' | 'bridge' | 'estuary' | 'hills'> {
  attractions: NonNullable<Manifest['attractions']>
  balneario: NonNullable<Manifest['balneario']>
  piers: NonNullable<Manifest['piers']>
  surfaceStyles: NonNullable<Manifest['surfaceStyles']>
  stadiums: AtlasStadium[]
  ferries: AtlasFerry[]
}

const files = [
  'meta',
  'districts',
  'landmarks',
  'customers',
  'stages',
  'bridge',
  'estuary',
  'hills',
  'attractions',
  'stadiums',
  'balneario',
  'piers',
  'ferries',
  'surfaceStyles',
] as const

export const readGiven = (): Given => Object.fromEntries(files.map((name) => [name, readJson(`manifest/${name}.json`)])) as unknown as Given

/** An area with a width is a band along its points; its outline is drawn round that. */
function outline({ pts, w }: Area): FlatPoints {
  if (!w) return pts
  const side = (off: number) => {
    const places: number[][] = []
    for (let i = 0; i < pts.length; i += 2) {
      const [ax, ay, bx, by] = [pts[Math.max(0, i - 2)], pts[Math.max(1, i - 1)], pts[i], pts[i + 1]]
      const [cx, cy] = i + 2 < pts.length ? [pts[i + 2], pts[i + 3]] : [bx, by]
      const length = Math.hypot(cx - ax, cy - ay)
      places.push([Math.round(bx - ((cy - ay) / length) * off), Math.round(by + ((cx - ax) / length) * off)])
    }
    return places
  }
  return [...side(w / 2), ...side(-w / 2).reverse()].flat()
}

const boundsOf = (polys: FlatPoints[]) => flatBounds(polys.flat())

function cellsIn(polys: FlatPoints[]): number {
  let cells = 0
  eachSpan(polys, (_, from, to) => (cells += to - from))
  return cells
}

/** The areas of one use, those with the same id together. */
function gather(areas: Area[], use: AreaUse) {
  const found = new Map<string, { id: string; ang: number; polys: FlatPoints[] }>()
  for (const area of areas) {
    if (area.use !== use) continue
    const record = found.get(area.id) ?? { id: area.id, ang: area.ang, polys: [] }
    record.polys.push(outline(area))
    found.set(area.id, record)
  }
  return [...found.values()]
}

/**
 * The esplanade once more as rectangles, equal rows of cells taken together. Only whole cells count: a corner would show
 * beyond the pavement's smooth edge.
 */
function plazaRows(polys: FlatPoints[]): PlazaRow[] {
  const spans: [row: number, from: number, to: number][] = []
  const movedBy = (dy: number) => polys.map((pts) => pts.map((value, i) => (i % 2 ? value + dy : value)))
  const topEdges: typeof spans = []
  eachSpan(movedBy(CELL / 2), (...span) => topEdges.push(span))
  eachSpan(movedBy(-CELL / 2), (row, from, to) => {
    for (const [topRow, left, right] of topEdges) {
      const first = Math.max(from, left) + 1
      const end = Math.min(to, right) - 1
      if (topRow === row && first < end) spans.push([row, first, end])
    }
  })
  spans.sort((a, b) => a[0] - b[0] || a[1] - b[1])
  const rows: PlazaRow[] = []
  for (const [row, from, to] of spans) {
    const above = rows.find(([x, y, w, h]) => x === from * CELL && w === (to - from) * CELL && y + h === row * CELL && h < 20)
    if (above) above[3] += CELL
    else rows.push([from * CELL, row * CELL, (to - from) * CELL, CELL, 'esplanade'])
  }
  return rows
}

const sides = ['east', 'south', 'west', 'north']

function standsOf({ id, x: cx, y: cy, stands }: Landmark, areas: Area[]): StadiumStands | undefined {
  const quads = areas.filter((area) => area.use === 'stand' && area.id === id).map(({ pts }) => pts)
  if (!quads.length) return undefined
  const found = quads.map((quad) => {
    const { x0, y0, x1, y1 } = flatBounds(quad)
    return sides[(Math.round(Math.atan2((y0 + y1) / 2 - cy, (x0 + x1) / 2 - cx) / (Math.PI / 2)) + 4) % 4]
  })
  return { ...(found.length === 1 ? { side: found[0] } : { sides: found }), ...stands, quads }
}

const RIM_POINTS = 58
const COMMAS = 12
const POOLS = 5

/** Places along a ring that is drawn in towards a centre, evenly spread over those stretches of it that fit. */
function round(ring: FlatPoints, [cx, cy]: XY, inwards: number, count: number, fits: (x: number, y: number) => boolean): XY[] {
  const drawn = [...ring, ring[0], ring[1]].map((value, i) => value + ((i % 2 ? cy : cx) - value) * inwards)
  const places = walk(drawn, every(1, lineLength(drawn))).filter(({ x, y }) => fits(x, y))
  return Array.from({ length: places.length && count }, (_, i) => {
    const { x, y } = places[Math.floor(((i + 0.5) * places.length) / count)]
    return [Math.round(x), Math.round(y)]
  })
}

/** The ground at eight places round about. */
const around = (ground: Ground, x: number, y: number): number[] =>
  Array.from({ length: 8 }, (_, i) => groundAt(ground, x + 10 * Math.cos((i * Math.PI) / 4), y + 10 * Math.sin((i * Math.PI) / 4)))

/** Places in the polygons that keep the farthest from their edges and from each other. */
function spread(polys: FlatPoints[], count: number, apart: number): [number, number][] {
  const inside = new Set<string>()
  const places: [number, number][] = []
  eachSpan(polys, (row, from, to) => {
    if (row % 5) return
    for (let col = Math.ceil(from / 5) * 5; col < to; col += 5) {
      inside.add(`${col} ${row}`)
      places.push([col, row])
    }
  })
  const room = ([col, row]: [number, number]) => {
    for (let r = 5; ; r += 5) {
      for (const [dx, dy] of [
        [r, 0],
        [-r, 0],
        [0, r],
        [0, -r],
        [r, r],
        [-r, r],
        [r, -r],
        [-r, -r],
      ])
        if (!inside.has(`${col + dx} ${row + dy}`)) return r
    }
  }
  const ranked = places.map((place) => ({ place, room: room(place) })).sort((a, b) => b.room - a.room)
  const chosen: [number, number][] = []
  for (const { place } of ranked) {
    const [x, y] = [place[0] * CELL, place[1] * CELL]
    if (chosen.length < count && chosen.every(([px, py]) => Math.hypot(px - x, py - y) >= apart)) chosen.push([x, y])
  }
  return chosen
}

function dressLandmark(landmark: Landmark, areas: Area[], ground: Ground): Landmark {
  const { id, type, x, y } = landmark
  const first = (use: AreaUse) => gather(areas, use).find((area) => area.id === id || use === 'esplanade' || use === 'marine')
  if (type === 'lighthouse') {
    const ring = first('esplanade')?.polys[0]
    if (!ring) return landmark
    // The marks lie on the paving, clear of the way to the pier; the stones only where the sea beats against it.
    const commas = round(ring, [x, y], 0.42, COMMAS, (px, py) => around(ground, px, py).every((surface) => surface === Surface.MALECON))
    return { ...landmark, commas, rim: round(ring, [x, y], 0, RIM_POINTS, (px, py) => around(ground, px, py).includes(Surface.WATER)) }
  }
  if (landmark.marine)
    return { ...landmark, pools: spread(first('marine')?.polys ?? [], POOLS, 28.8 * PX_PER_M), poolScale: landmark.poolScale ?? 0.32 }
  if (type === 'stadium') {
    const footprint = first('pitch')?.polys[0]
    if (!footprint) return landmark
    const { towers, ...rest } = landmark
    return { ...rest, footprint, outline: first('ground')?.polys[0] ?? footprint, stands: standsOf(landmark, areas), towers }
  }
  return landmark
}

/** The stadiums whose pitches are drawn, by their ids. */
export function layStadiums(given: Given, areas: Area[]): Map<string, Stadium> {
  const stadiums = new Map<string, Stadium>()
  for (const { id, ...record } of given.stadiums) {
    const footprint = gather(areas, 'pitch').find((area) => area.id === id)?.polys[0]
    if (!footprint) continue
    const outline = gather(areas, 'ground').find((area) => area.id === id)?.polys[0] ?? footprint
    stadiums.set(id, { ...flatBounds(footprint), ...record, footprint, outline })
  }
  return stadiums
}

/** The sections that follow from the streets and houses. */
interface Derived {
  stadiums: Stadium[]
  kioskPaths: KioskPath[]
  pois: Poi[]
  parcels: Parcel[]
  signs: Sign[]
  cuadras: Cuadra[]
}

export function assembleManifest(given: Given, atlas: Atlas, ground: Ground, derived: Derived): Manifest {
  const rings = (kind: string) => atlas.coast.filter((ring) => ring.kind === kind).map(({ pts }) => pts)
  const promenade = (use: 'promenade' | 'esplanade'): MaleconArea[] =>
    gather(atlas.areas, use).map(({ polys, ang }) => ({
      polys,
      ang,
      ...boundsOf(polys),
      cells: cellsIn(polys),
      ...(use === 'esplanade' && { style: use }),
    }))
  const feria = gather(atlas.areas, 'fair').map(({ id, polys, ang }): Fairground => {
    const box = boundsOf(polys)
    const centre = { cx: Math.round((box.x0 + box.x1) / 2), cy: Math.round((box.y0 + box.y1) / 2) }
    return { id, name: 'Campo Ferial del Paseo', polys, ang, ...box, ...centre, cells: cellsIn(polys) }
  })
  const greens: GreenArea[] = [
    ...gather(atlas.areas, 'pitch').map(({ polys }) => ({ pts: polys[0], type: 'stadium' })),
    ...gather(atlas.areas, 'marine').map(({ polys }) => ({ pts: polys[0], type: 'marine', polys })),
  ]
  return {
    meta: given.meta,
    grid: { classes: [...SurfaceNames] },
    districts: given.districts,
    landmarks: given.landmarks.map((landmark) => dressLandmark(landmark, atlas.areas, ground)),
    customers: given.customers,
    stages: given.stages,
    bridge: given.bridge,
    estuary: given.estuary,
    hills: given.hills,
    beaches: rings('beach'),
    waters: rings('water'),
    landPolys: rings('land'),
    plazas: gather(atlas.areas, 'esplanade').flatMap(({ polys }) => plazaRows(polys)),
    greens,
    malecon: [...promenade('promenade'), ...promenade('esplanade')],
    attractions: given.attractions,
    feria,
    stadiums: derived.stadiums,
    balneario: given.balneario,
    kioskPaths: derived.kioskPaths,
    piers: given.piers,
    pois: derived.pois,
    parcels: derived.parcels,
    signs: derived.signs,
    ferries: sailFerries(given.ferries, ground),
    cuadras: derived.cuadras,
    surfaceStyles: given.surfaceStyles,
  }
}

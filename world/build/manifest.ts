// Puts the manifest together. Some sections come straight from the atlas, others are made from the same lines as the ground.
import { SurfaceNames } from '../../src/world/enums.ts'
import type {
  Cuadra,
  Fairground,
  GreenArea,
  KioskPath,
  MaleconArea,
  Manifest,
  Parcel,
  PlazaRow,
  Poi,
  Sign,
  Stadium,
} from '../../src/world/manifestTypes.ts'
import { flatBounds } from '../../src/world/tileFormat.ts'
import type { FlatPoints } from '../../src/world/tileTypes.ts'
import type { Atlas } from './atlas/read.ts'
import { CELL } from './frame.ts'
import { gather } from './ground/areas.ts'
import { eachSpan, type Ground } from './ground/raster.ts'
import { sailFerries } from './town/ferries.ts'
import { kioskLandmark } from './town/kiosks.ts'
import { dressLandmark } from './town/landmarks.ts'

const boundsOf = (polys: FlatPoints[]) => flatBounds(polys.flat())

function cellsIn(polys: FlatPoints[]): number {
  let cells = 0
  eachSpan(polys, (_, from, to) => (cells += to - from))
  return cells
}

/**
 * The esplanade as rectangles, made of equal rows of cells. Cells at its edge are left out, since their corners would show beyond
 * the pavement's smooth edge.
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

/** The sections that are made from the streets and houses. */
interface Derived {
  stadiums: Stadium[]
  kioskPaths: KioskPath[]
  pois: Poi[]
  parcels: Parcel[]
  signs: Sign[]
  cuadras: Cuadra[]
}

/** The outlines of sand, waters and land, for drawing. */
function coastSections({ coast }: Atlas) {
  const rings = (kind: string) => coast.filter((ring) => ring.kind === kind).map(({ pts }) => pts)
  return { beaches: rings('beach'), waters: rings('water'), landPolys: rings('land') }
}

export function assembleManifest(atlas: Atlas, ground: Ground, derived: Derived): Manifest {
  const { meta, districts, customers, stages, bridge, estuary, hills, attractions, balneario, piers, surfaceStyles } = atlas
  const kerbs = gather(atlas.areas, 'kerb')
  const promenade = (use: 'promenade' | 'esplanade'): MaleconArea[] =>
    gather(atlas.areas, use).map(({ id, polys, ang }) => ({
      polys,
      kerbs: kerbs.find((kerb) => kerb.id === id)?.polys,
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
    meta,
    grid: { classes: [...SurfaceNames] },
    districts,
    landmarks: [...atlas.landmarks.map((landmark) => dressLandmark(landmark, atlas.areas, ground)), ...atlas.kiosks.map(kioskLandmark)],
    customers,
    stages,
    bridge,
    estuary,
    hills,
    ...coastSections(atlas),
    plazas: gather(atlas.areas, 'esplanade').flatMap(({ polys }) => plazaRows(polys)),
    greens,
    malecon: [...promenade('promenade'), ...promenade('esplanade')],
    asphalt: gather(atlas.areas, 'asphalt').flatMap(({ polys }) => polys),
    attractions,
    feria,
    stadiums: derived.stadiums,
    balneario,
    kioskPaths: derived.kioskPaths,
    piers,
    pois: derived.pois,
    parcels: derived.parcels,
    signs: derived.signs,
    ferries: sailFerries(atlas.ferries, ground),
    cuadras: derived.cuadras,
    surfaceStyles,
  }
}

// A small world that shows every kind of ground, with the real map's measures: a street that runs east through
// three tiles, a coast south of it, a slope, and a street that rises onto a deck.
//
//   10_7  flat town        11_7  street, beach, sea        12_7  hill, 1 m up every 40 px east
//   10_8  raised street    11_8  sea
import { Surface, SurfaceNames } from '../src/world/enums.ts'
import type { Manifest } from '../src/world/manifestTypes.ts'
import { encodeTile, flatBounds } from '../src/world/tileFormat.ts'
import type { FileBuilding, FileRoad, FlatPoints, Lamp, TileFile, TileIndex } from '../src/world/tileTypes.ts'

const CELL = 4
const TILE_PX = 2000
const ACERA_PX = 12

const roads: FileRoad[] = [
  { cls: 'residential', w: 41, pts: [20000, 15000, 26000, 15000], name: 'Avenida Uno' },
  { cls: 'residential', w: 41, pts: [21000, 14000, 21000, 16000], name: 'Calle Dos' },
  { cls: 'primary', w: 81, pts: [21000, 16000, 21000, 17900], name: 'Calle Dos', elev: 1 },
]

const buildings: FileBuilding[] = [
  { pts: [20500, 14860, 20560, 14860, 20560, 14940, 20500, 14940], color: '#e85d75', roof: '#9e6f4a', wnd: 1, cat: 'amenity=restaurant' },
  { pts: [21100, 14860, 21160, 14860, 21160, 14940, 21100, 14940], color: '#5fb0d6', roof: '#8c4a3a', wnd: 0 },
]

const lamps: Lamp[] = Array.from({ length: 24 }, (_, i) => ({
  x: 20080 + i * 80,
  y: 15000 + (i % 2 ? -27 : 27),
  ang: 0,
  type: 'warm',
}))

const touches = (pts: FlatPoints, x: number, y: number) => {
  const { x0, y0, x1, y1 } = flatBounds(pts)
  return x0 <= x + TILE_PX && x1 >= x && y0 <= y + TILE_PX && y1 >= y
}

/** The ground without its streets: sand and sea in the south of tile 11_7, only sea in 11_8, land elsewhere. */
function groundAt(x: number, y: number): Surface {
  if (x < 22000 || x >= 24000) return Surface.LAND
  if (y < 15400) return Surface.LAND
  return y < 15600 ? Surface.BEACH : Surface.WATER
}

function streetAt(x: number, y: number): Surface | undefined {
  let found: Surface | undefined
  for (const { pts, w } of roads) {
    const dx = Math.max(Math.min(pts[0], pts[2]) - x, 0, x - Math.max(pts[0], pts[2]))
    const dy = Math.max(Math.min(pts[1], pts[3]) - y, 0, y - Math.max(pts[1], pts[3]))
    const distance = Math.hypot(dx, dy)
    if (distance <= w / 2) return Surface.ROAD
    if (distance <= w / 2 + ACERA_PX) found = Surface.ACERA
  }
  return found
}

function fixtureTile(tc: number, tr: number): TileFile {
  const x = tc * TILE_PX
  const y = tr * TILE_PX
  const grid = new Uint8Array(500 * 500)
  for (let row = 0; row < 500; row++) {
    for (let col = 0; col < 500; col++) {
      const px = x + (col + 0.5) * CELL
      const py = y + (row + 0.5) * CELL
      grid[row * 500 + col] = streetAt(px, py) ?? groundAt(px, py)
    }
  }
  const hill = tc === 12 ? Uint16Array.from({ length: 625 }, (_, n) => 10 + (n % 25) * 20) : null
  const inTile = (p: { x: number; y: number }) => p.x >= x && p.x < x + TILE_PX && p.y >= y && p.y < y + TILE_PX
  return encodeTile(
    { tc, tr, x, y, cols: 500, rows: 500 },
    {
      grid,
      z: hill,
      layers: {
        roads: roads.filter((road) => touches(road.pts, x, y)),
        buildings: buildings.filter((building) => touches(building.pts, x, y)),
        lamps: lamps.filter(inTile),
      },
    },
  )
}

export const fixtureManifest: Manifest = {
  meta: {
    W: 79400,
    H: 49780,
    centerY: 24890,
    cell: CELL,
    cuad: 20,
    cuadsPerView: 20,
    aceraPx: ACERA_PX,
    pxPerMeter: 2.5,
    tilePx: TILE_PX,
    tileCells: 500,
    tileCols: 40,
    tileRows: 25,
    elevSamplesPerTile: 25,
  },
  grid: { classes: [...SurfaceNames] },
  districts: [
    {
      id: 'oeste',
      name: 'OESTE',
      short: 'Oeste',
      tone: '#f4d77a',
      x0: 0,
      x1: 22000,
      y0: 0,
      y1: 49780,
      poly: [0, 0, 22000, 0, 22000, 49780, 0, 49780],
    },
    {
      id: 'este',
      name: 'ESTE',
      short: 'Este',
      tone: '#9bc4d4',
      x0: 22000,
      x1: 79400,
      y0: 0,
      y1: 49780,
      poly: [22000, 0, 79400, 0, 79400, 49780, 22000, 49780],
    },
  ],
  landmarks: [
    {
      id: 'kios_oeste',
      name: 'Kiosco Oeste',
      x: 20400,
      y: 14990,
      type: 'kiosk',
      district: 'oeste',
      product: 'copaluz',
      spawn: [20404, 14990],
    },
    {
      id: 'kios_este',
      name: 'Kiosco Este',
      x: 23000,
      y: 14990,
      type: 'kiosk',
      district: 'este',
      product: 'ceviche',
      spawn: [23004, 14990],
    },
  ],
  customers: [
    { id: 'ana', name: 'Ana', x: 21040, y: 14600, district: 'oeste', line: '¡Fresquito, como el mar!' },
    { id: 'beto', name: 'Beto', x: 22600, y: 15040, district: 'este', line: 'Este sí que está fresco.' },
    { id: 'carla', name: 'Carla', x: 25000, y: 14950, district: 'este', line: '¡Qué frío tan sabroso!' },
  ],
  stages: [
    {
      id: 's1',
      num: 1,
      name: 'Primera vuelta',
      district: 'oeste',
      brief: 'Tres entregas.',
      kiosks: ['kios_oeste'],
      customers: ['ana', 'beto'],
      targetDeliveries: 3,
      timeLimit: 115,
      weather: 'sunny',
      unlock: 'este',
    },
  ],
}

const places = ['10_7', '11_7', '12_7', '10_8', '11_8']

interface FixtureTileIndex extends TileIndex {
  /** The tiles that were requested so far, oldest first, as "tc_tr". */
  readonly requests: string[]
  /** Tiles whose loading fails, as "tc_tr". */
  readonly absent: Set<string>
}

/** The tiles as texts. Every world parses its own records from them, as it would from files. */
const written = new Map<string, string>()

/** Serves the fixture's tiles. The rest of the grid has no files and is sea. */
export function fixtureTileIndex(): FixtureTileIndex {
  const requests: string[] = []
  const absent = new Set<string>()
  return {
    requests,
    absent,
    has: (tc, tr) => places.includes(`${tc}_${tr}`),
    async load(tc, tr) {
      const place = `${tc}_${tr}`
      requests.push(place)
      if (absent.has(place)) throw new Error(`no answer for ${place}`)
      const text = written.get(place) ?? JSON.stringify(fixtureTile(tc, tr))
      written.set(place, text)
      return JSON.parse(text)
    },
  }
}

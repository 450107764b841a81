// Works out details of the great landmarks: the lighthouse's plaza, the marine park's pools, and the stadiums.
import { landmarks as drawings } from '../../../src/assets/landmarks.ts'
import { Surface } from '../../../src/world/enums.ts'
import type { Landmark, Stadium, StadiumStands, XY } from '../../../src/world/manifestTypes.ts'
import { toPx, worldScale } from '../../../src/world/scale.ts'
import { flatBounds } from '../../../src/world/tileFormat.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import type { Area, AreaUse } from '../atlas/read.ts'
import { CELL } from '../frame.ts'
import { gather } from '../ground/areas.ts'
import { every, lineLength, walk } from '../ground/lines.ts'
import { eachSpan, type Ground, groundAt } from '../ground/raster.ts'

export type AtlasStadium = Omit<Stadium, 'footprint' | 'outline' | 'x0' | 'y0' | 'x1' | 'y1'> & { id: string }

/** A landmark in the atlas. The builder adds the fields that can be worked out from the areas. */
export interface AtlasLandmark
  extends Omit<Landmark, 'product' | 'spawn' | 'commas' | 'rim' | 'pools' | 'footprint' | 'outline' | 'stands'> {
  stands?: Pick<StadiumStands, 'palette'>
}

/** The px around a landmark's foot in which it would cut off a palm's crown: landmarks are drawn over all plants. */
const CLEARING = { aside: 52, above: 30, below: 40 }

export function clearingOf({ id, type, x, y }: AtlasLandmark): FlatPoints {
  const { aside = 0, foot = 0 } = drawings[id] ?? drawings[type] ?? {}
  const [x0, x1] = [x + aside - CLEARING.aside, x + aside + CLEARING.aside]
  const [y0, y1] = [y + foot - CLEARING.above, y + foot + CLEARING.below]
  return [x0, y0, x1, y0, x1, y1, x0, y1]
}

const sides = ['east', 'south', 'west', 'north']

function standsOf({ id, x: cx, y: cy }: Landmark, look: AtlasLandmark['stands'], areas: Area[]): StadiumStands | undefined {
  const quads = areas.filter((area) => area.use === 'stand' && area.id === id).map(({ pts }) => pts)
  if (!quads.length) return undefined
  const found = quads.map((quad) => {
    const { x0, y0, x1, y1 } = flatBounds(quad)
    return sides[(Math.round(Math.atan2((y0 + y1) / 2 - cy, (x0 + x1) / 2 - cx) / (Math.PI / 2)) + 4) % 4]
  })
  return { ...(found.length === 1 ? { side: found[0] } : { sides: found }), ...look, quads }
}

const RIM_POINTS = 58
const COMMAS = 12
const POOLS = 5
const POOLS_APART_PX = toPx(worldScale.world.marine.poolSpacingM)

/** `count` places along a ring that is shrunk toward its centre. They are spread evenly over the parts where `fits` is true. */
function round(ring: FlatPoints, [cx, cy]: XY, inwards: number, count: number, fits: (x: number, y: number) => boolean): XY[] {
  const drawn = [...ring, ring[0], ring[1]].map((value, i) => value + ((i % 2 ? cy : cx) - value) * inwards)
  const places = walk(drawn, every(1, lineLength(drawn))).filter(({ x, y }) => fits(x, y))
  return Array.from({ length: places.length && count }, (_, i) => {
    const { x, y } = places[Math.floor(((i + 0.5) * places.length) / count)]
    return [Math.round(x), Math.round(y)]
  })
}

/** The ground at eight places around a point. */
const around = (ground: Ground, x: number, y: number): number[] =>
  Array.from({ length: 8 }, (_, i) => groundAt(ground, x + 10 * Math.cos((i * Math.PI) / 4), y + 10 * Math.sin((i * Math.PI) / 4)))

/** `count` places in the polygons, as far from their edges and from each other as possible. */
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

/** A stadium's pitch and the ground around it, if the atlas has them. */
function groundsOf(id: string, areas: Area[]) {
  const drawn = (use: AreaUse) => gather(areas, use).find((area) => area.id === id)?.polys[0]
  const footprint = drawn('pitch')
  return footprint && { footprint, outline: drawn('ground') ?? footprint }
}

export function dressLandmark({ stands, ...landmark }: AtlasLandmark, areas: Area[], ground: Ground): Landmark {
  const { id, type, x, y } = landmark
  if (type === 'lighthouse') {
    const [esplanade] = gather(areas, 'esplanade')
    if (!esplanade) return landmark
    const [ring] = esplanade.polys
    // The marks lie on the paving, away from the way to the pier. The stones lie where the paving meets the sea, but not on the pier.
    const commas = round(ring, [x, y], 0.42, COMMAS, (px, py) => around(ground, px, py).every((surface) => surface === Surface.MALECON))
    const rim = round(ring, [x, y], 0, RIM_POINTS, (px, py) => {
      const near = around(ground, px, py)
      return near.includes(Surface.WATER) && !near.includes(Surface.BRIDGE)
    })
    return { ...landmark, commas, rim }
  }
  if (landmark.marine) {
    const polys = gather(areas, 'marine').flatMap((park) => park.polys)
    return { ...landmark, pools: spread(polys, POOLS, POOLS_APART_PX), poolScale: landmark.poolScale ?? 0.32 }
  }
  const grounds = type === 'stadium' && groundsOf(id, areas)
  if (!grounds) return landmark
  const { towers, ...rest } = landmark
  return { ...rest, stands: standsOf(landmark, stands, areas), ...grounds, towers }
}

/** The stadiums whose pitches are drawn, by their ids. */
export function layStadiums(stadiums: AtlasStadium[], areas: Area[]): Map<string, Stadium> {
  const laid = new Map<string, Stadium>()
  for (const { id, ...record } of stadiums) {
    const grounds = groundsOf(id, areas)
    if (grounds) laid.set(id, { ...flatBounds(grounds.footprint), ...record, ...grounds })
  }
  return laid
}

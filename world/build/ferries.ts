// The vessels' courses, and how much open water the launch has beside its own.
import { Surface } from '../../src/world/enums.ts'
import type { ChannelData, FerryRoute, XY } from '../../src/world/manifestTypes.ts'
import { beside, every, lineLength, type Step, walk } from './lines.ts'
import { type Ground, groundAt } from './raster.ts'

/** As the atlas gives it: the course goes from the berth through these places. */
export type AtlasFerry = Omit<FerryRoute, 'route' | 'channel'> & { via: XY[] }

const CAR_FERRY_PX = 720 * 2.5
const CAR_FERRY_POINTS = 74
const PITCH_PX = 40
const WIDEST_PX = 190

const tenth = (value: number) => Math.round(value * 10) / 10

/** Open water from a place to one side, px, as far as anyone asks. */
function openWater(ground: Ground, place: Step, side: 1 | -1): number {
  for (let off = 0; off < 2 * WIDEST_PX; off += 2) {
    const [x, y] = beside(place, off * side)
    if (groundAt(ground, x, y) !== Surface.WATER) return off
  }
  return 2 * WIDEST_PX
}

function measureChannel(ground: Ground, route: number[]): ChannelData {
  const samples = walk(route, every(PITCH_PX, lineLength(route))).map((place) => {
    const left = openWater(ground, place, -1)
    const right = openWater(ground, place, 1)
    const hw = Math.min(WIDEST_PX, Math.round((left + right) / 2))
    // The lane keeps to the route where it can and gives way where a bank is near.
    const off = Math.round(Math.min(Math.max(0, hw - left), right - hw))
    return { hw, off: off || 0 }
  })
  return { pitch: PITCH_PX, hw: samples.map(({ hw }) => hw), off: samples.map(({ off }) => off) }
}

export function sailFerries(ferries: AtlasFerry[], ground: Ground): FerryRoute[] {
  return ferries.map(({ via, ...ferry }) => {
    const course = [ferry.berth, ...via].flat()
    if (ferry.oneWay) return { ...ferry, route: course, channel: measureChannel(ground, course) }
    if (lineLength(course) < CAR_FERRY_PX)
      throw new Error(`ferries.json: the course of "${ferry.id}" is ${Math.round(lineLength(course))} px long, not ${CAR_FERRY_PX}`)
    const points = walk(course, every(CAR_FERRY_PX / (CAR_FERRY_POINTS - 1), CAR_FERRY_PX + 1e-6))
    return { ...ferry, route: points.flatMap(({ x, y }) => [tenth(x), tenth(y)]) }
  })
}

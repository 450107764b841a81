// The ferries' routes, and the width of open water along the launch's.
import { Surface } from '../../../src/world/enums.ts'
import type { ChannelData, FerryRoute, XY } from '../../../src/world/manifestTypes.ts'
import { toPx, worldScale } from '../../../src/world/scale.ts'
import { beside, every, lineLength, type Step, walk } from '../ground/lines.ts'
import { type Ground, groundAt } from '../ground/raster.ts'

/** A ferry in the atlas. Its route leads from the berth through the places of `via`. */
export type AtlasFerry = Omit<FerryRoute, 'route' | 'channel'> & {
  via: XY[]
  /** The channel's first samples, which aren't measured: beside the pier the lane would jump to the open side. */
  harbour?: Omit<ChannelData, 'pitch'>
}

const CAR_FERRY_PX = toPx(worldScale.world.ferry.rideM)
const CAR_FERRY_POINTS = 74
const PITCH_PX = 40
const WIDEST_PX = 190

const STEP_PX = 2

const tenth = (value: number) => Math.round(value * 10) / 10

/** The open water across the route at a place, or the nearest beside it. Returns its left and right end, in px from the route. */
function openWater(ground: Ground, place: Step): [number, number] {
  const wet = (off: number) => {
    const [x, y] = beside(place, off)
    return Math.abs(off) <= 2 * WIDEST_PX && groundAt(ground, x, y) === Surface.WATER
  }
  let start = 0
  while (!wet(start) && start < WIDEST_PX) start = start < 0 ? -start + STEP_PX : -start - STEP_PX
  let [left, right] = [start, start]
  while (wet(left - STEP_PX)) left -= STEP_PX
  while (wet(right + STEP_PX)) right += STEP_PX
  return [left, right]
}

function measureChannel(ground: Ground, route: number[], harbour: AtlasFerry['harbour']): ChannelData {
  const samples = walk(route, every(PITCH_PX, lineLength(route))).map((place) => {
    const [left, right] = openWater(ground, place)
    const hw = Math.min(WIDEST_PX, Math.round((right - left) / 2))
    // The lane stays on the route if possible, and moves aside where a bank is near.
    return { hw, off: Math.round(Math.min(Math.max(0, left + hw), right - hw)) || 0 }
  })
  const { hw, off } = harbour ?? { hw: [], off: [] }
  return {
    pitch: PITCH_PX,
    hw: samples.map((sample, i) => hw[i] ?? sample.hw),
    off: samples.map((sample, i) => off[i] ?? sample.off),
  }
}

export function sailFerries(ferries: AtlasFerry[], ground: Ground): FerryRoute[] {
  return ferries.map(({ via, harbour, ...ferry }) => {
    const course = [ferry.berth, ...via].flat()
    if (ferry.oneWay) return { ...ferry, route: course, channel: measureChannel(ground, course, harbour) }
    if (lineLength(course) < CAR_FERRY_PX)
      throw new Error(`manifest/ferries.ts: the course of "${ferry.id}" is ${Math.round(lineLength(course))} px long, not ${CAR_FERRY_PX}`)
    const points = walk(course, every(CAR_FERRY_PX / (CAR_FERRY_POINTS - 1), CAR_FERRY_PX + 1e-6))
    return { ...ferry, route: points.flatMap(({ x, y }) => [tenth(x), tenth(y)]) }
  })
}

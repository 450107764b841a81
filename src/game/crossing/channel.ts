// The lane across the estuary. It follows a one-way ferry's route between pairs of buoys, some of which are gates. `s` is
// always a distance along the route, in px.
import { shortestTurn } from '../../basics/angle.ts'
import { clamp } from '../../basics/clamp.ts'
import { oncePer } from '../../basics/oncePer.ts'
import { distanceAlong, type Point, type Pose, pointAlong, type Route, segmentEndAt } from '../../basics/route.ts'
import { StageKind } from '../../world/enums.ts'
import type { ChannelData, Stage } from '../../world/manifestTypes.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import { CHANNEL_PITCH_PX, CHANNEL_TANGENT_SPAN_PX } from '../../world/scale.ts'
import { type Ferry, ferryList } from '../drive/ferries.ts'
import { state } from '../state.ts'

export interface ChannelBuoy extends Point {
  /** -1 on the left of a boat that crosses, 1 on the right, where the buoys are red. */
  side: -1 | 1
  red: boolean
  /** The phase of the buoy's bobbing, in radians. */
  ph: number
  gate: boolean
}

export interface ChannelGate {
  s: number
  index: number
  /** The places of the left buoy (a), the right buoy (b) and the lane's middle between them (c). */
  ax: number
  ay: number
  bx: number
  by: number
  cx: number
  cy: number
  hw: number
  /** Passing through the gate's middle gives boost at once. */
  boost: boolean
  /** Both belong to the crossing under way. A missed gate can still be taken. */
  taken: boolean
  missed: boolean
}

export interface CrossingChannel extends Route {
  id: string
  chan?: ChannelData
  buoys: ChannelBuoy[]
  gates: ChannelGate[]
}

/** The lane's middle, its direction and half its width. */
export interface ChannelLane extends Pose {
  hw: number
}

/** Half the lane's width, in px. The lane keeps away from the banks, but a narrow channel stays passable. */
export const LANE_HALF_WIDTH_DEFAULT = 105
const LANE_HALF_WIDTH_CAP = 190
const LANE_NARROWING_PX = 24
const LANE_NARROWING_FACTOR = 0.6

const BUOY_STEP = 260
const BUOY_STEP_ON_BENDS = 130
/** Two segments of the route make a bend if their directions differ by more than this, in radians. */
const BEND_ANGLE = 0.35
const GATE_SPACING = 900
const BOOST_GATE_EVERY = 3

const GUIDE_FAR = 900
const GUIDE_LEAD = 500

/**
 * The samples before and after the place `i`, a number with a fraction. Places before the start count as the start. Beyond the
 * end both are the last sample.
 */
const sampleBefore = (samples: readonly number[], i: number) => samples[clamp(Math.floor(i), 0, samples.length - 1)]
const sampleAfter = (samples: readonly number[], i: number) => sampleBefore(samples, Math.max(0, i) + 1)

const between = (samples: readonly number[], i: number) => {
  const from = sampleBefore(samples, i)
  return from + (sampleAfter(samples, i) - from) * (Math.max(0, i) % 1)
}

/** The narrower of the two samples around `i`. Anything wider could let a boat in the lane touch the bank between them. */
const narrowest = (samples: readonly number[], i: number) => Math.min(sampleBefore(samples, i), sampleAfter(samples, i))

export function laneAt(channel: CrossingChannel, s: number): ChannelLane {
  const { chan } = channel
  const at = pointAlong(channel, s)
  if (!chan?.hw?.length) return { ...at, hw: LANE_HALF_WIDTH_DEFAULT }
  const before = pointAlong(channel, s - CHANNEL_TANGENT_SPAN_PX)
  const after = pointAlong(channel, s + CHANNEL_TANGENT_SPAN_PX)
  const a = Math.atan2(after.y - before.y, after.x - before.x)
  const i = s / (chan.pitch || CHANNEL_PITCH_PX)
  const off = chan.off?.length ? between(chan.off, i) : 0
  const room = narrowest(chan.hw, i) || LANE_HALF_WIDTH_DEFAULT
  return {
    x: at.x - Math.sin(a) * off,
    y: at.y + Math.cos(a) * off,
    a,
    hw: Math.min(LANE_HALF_WIDTH_CAP, Math.max(room - LANE_NARROWING_PX, room * LANE_NARROWING_FACTOR)),
  }
}

/** The distance in px from the lane's middle to the point; negative on the left. */
export function laneOffsetOf(channel: CrossingChannel, s: number, x: number, y: number) {
  const lane = laneAt(channel, s)
  return (y - lane.y) * Math.cos(lane.a) - (x - lane.x) * Math.sin(lane.a)
}

/** The nearest place on the route, its distance `s`, and the px from there to the point, negative on the left of the route. */
export function projectOnRoute(route: Route, x: number, y: number) {
  const foot = nearestOnPolyline(route.pts, x, y)
  const s = distanceAlong(route, foot)
  const { a } = pointAlong(route, s)
  return { s, ax: foot.x, ay: foot.y, offset: (y - foot.y) * Math.cos(a) - (x - foot.x) * Math.sin(a) }
}

function isBend({ pts, cum }: Route, s: number) {
  const at = 2 * segmentEndAt(cum, s)
  if (at < 4 || at >= pts.length - 2) return false
  const heading = (end: number) => Math.atan2(pts[end + 1] - pts[end - 1], pts[end] - pts[end - 2])
  return Math.abs(shortestTurn(heading(at + 2) - heading(at))) > BEND_ANGLE
}

function makeChannel({ id, pts, cum, total, channel: chan }: Ferry): CrossingChannel {
  const buoys: ChannelBuoy[] = []
  const gates: ChannelGate[] = []
  const channel = { id, pts, cum, total, chan, buoys, gates }
  for (let s = BUOY_STEP / 2; s < total - BUOY_STEP; s += isBend(channel, s) ? BUOY_STEP_ON_BENDS : BUOY_STEP) {
    const { x, y, a, hw } = laneAt(channel, s)
    const gate = !gates.length || s - gates[gates.length - 1].s >= GATE_SPACING
    const [left, right] = ([-1, 1] as const).map((side) => ({
      x: x - Math.sin(a) * hw * side,
      y: y + Math.cos(a) * hw * side,
      side,
      red: side === 1,
      ph: (s * 0.017) % (2 * Math.PI),
      gate,
    }))
    buoys.push(left, right)
    if (!gate) continue
    gates.push({
      s,
      index: gates.length,
      ax: left.x,
      ay: left.y,
      bx: right.x,
      by: right.y,
      cx: x,
      cy: y,
      hw,
      boost: gates.length % BOOST_GATE_EVERY === 0,
      taken: false,
      missed: false,
    })
  }
  return channel
}

const channelsOf = oncePer(
  (ferries: readonly Ferry[]): ReadonlyMap<string, CrossingChannel> =>
    new Map(ferries.filter(({ oneWay }) => oneWay).map((ferry) => [ferry.id, makeChannel(ferry)])),
)

/** The channels by the ids of their one-way ferries. */
export const crossingChannels = () => channelsOf(ferryList())

export const channelOf = (ferryId: string | null | undefined) => crossingChannels().get(ferryId ?? '')

export const crossingGateCount = ({ kind, ferry }: Stage) => (kind === StageKind.CROSSING ? (channelOf(ferry)?.gates.length ?? 0) : 0)

/**
 * The place that the needle points to on a crossing. In the story it's the next gate, by way of the lane. If no gate is left, and
 * on free trips, it's the far shore.
 */
export function nextGateGuide() {
  const { active, level, ferry, s } = state.crossing
  const channel = active ? channelOf(ferry) : undefined
  if (!channel) return null
  const gates = channel.gates.length
  // A missed gate can still be taken, but the player isn't sent back to it.
  const gate = level && channel.gates.find(({ taken, missed }) => !taken && !missed)
  if (!gate) {
    const { x, y } = pointAlong(channel, channel.total)
    return { x, y, gate: gates, gates, finish: true }
  }
  const { x, y } = gate.s - s > GUIDE_FAR ? laneAt(channel, Math.min(s + GUIDE_LEAD, gate.s)) : { x: gate.cx, y: gate.cy }
  return { x, y, gate: gate.index + 1, gates, finish: false }
}

/** The place in the lane to steer for while the goal of a crossing is far away, since the lane winds between the banks. */
export function laneToward({ x, y }: Point): Point | undefined {
  const { active, ferry, s } = state.crossing
  const channel = active ? channelOf(ferry) : undefined
  if (channel && projectOnRoute(channel, x, y).s - s > GUIDE_FAR) return laneAt(channel, s + GUIDE_LEAD)
}

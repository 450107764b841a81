import { beforeEach, expect, test } from 'vitest'
import { playIn } from '../../../test/playRun.ts'
import type { ChannelData, FerryRoute } from '../../world/manifestTypes.ts'
import type { FlatPoints } from '../../world/tileTypes.ts'
import { bearingTo } from '../run/needle.ts'
import { state } from '../state.ts'
import { channelOf, laneAt, nextGateGuide, projectOnRoute } from './channel.ts'
import { type CrossingThing, crossingThings, placeCrossingThings } from './hazards.ts'

const lancha = (route: FlatPoints, channel?: ChannelData): FerryRoute => ({
  id: 'lancha',
  name: 'Lancha',
  berth: [route[0], route[1]],
  ang: 0,
  oneWay: true,
  route,
  channel,
})

async function channelIn(ferry: FerryRoute) {
  await playIn({ ferries: [ferry] }, { loaded: false })
  const channel = channelOf('lancha')
  if (!channel) throw new Error('the route has no channel')
  return channel
}

const straight = lancha([22000, 17000, 36200, 17000], { pitch: 40, hw: [190], off: [0] })

beforeEach(() => {
  state.weather = 'sunny'
})

test('a straight channel has buoys all along, and a gate at every fourth pair', async () => {
  const { buoys, gates } = await channelIn(straight)
  expect(buoys).toHaveLength(2 * 54)
  expect(buoys.slice(0, 2)).toMatchObject([
    { x: 22130, y: 16834, red: false, gate: true },
    { x: 22130, y: 17166, red: true, gate: true },
  ])
  expect(gates.map(({ s }) => s)).toEqual(Array.from({ length: 14 }, (_, n) => 130 + n * 1040))
  expect(gates.filter(({ boost }) => boost).map(({ index }) => index)).toEqual([0, 3, 6, 9, 12])
})

test('after a pair on a bend the next one stands sooner', async () => {
  const { buoys } = await channelIn(lancha([22000, 17000, 22300, 17000, 22600, 17000, 22600, 18000]))
  expect(buoys.filter(({ side }) => side === 1).map(({ x, y }) => [Math.round(x), Math.round(y)])).toEqual([
    [22130, 17105],
    [22390, 17105],
    [22520, 17105],
    [22495, 17050],
    [22495, 17310],
    [22495, 17570],
  ])
})

test.each([
  [undefined, 0, { y: 17000, hw: 105 }],
  [{ pitch: 40, hw: [50], off: [] }, 0, { y: 17000, hw: 30 }],
  [{ pitch: 40, hw: [230], off: [10, 30] }, 20, { y: 17020, hw: 190 }],
  [{ pitch: 0, hw: [100, 60], off: [0, -40] }, 10, { y: 16990, hw: 36 }],
  [{ pitch: 40, hw: [100, 60], off: [0, -40] }, 900, { y: 16960, hw: 36 }],
])('with the samples %o the lane at %i is %o', async (samples, s, lane) => {
  expect(laneAt(await channelIn(lancha([22000, 17000, 23000, 17000], samples)), s)).toMatchObject({ ...lane, x: 22000 + s, a: 0 })
})

test('a boat is found along the route, to the right of its line', async () => {
  const channel = await channelIn(lancha([22000, 17000, 23000, 17000, 23000, 18000]))
  expect(projectOnRoute(channel, 22400, 17030)).toMatchObject({ s: 400, offset: 30 })
  expect(projectOnRoute(channel, 23050, 17700)).toMatchObject({ s: 1700, offset: -50, ax: 23000, ay: 17700 })
})

test('the guide leads along the lane, through the gates, past a missed one, and to the far shore', async () => {
  const { gates } = await channelIn(straight)
  Object.assign(state.crossing, { active: true, level: true, ferry: 'lancha', s: 200 })
  gates[0].taken = true
  expect(nextGateGuide()).toEqual({ x: 22700, y: 17000, gate: 2, gates: 14, finish: false })
  state.crossing.s = 1300
  gates[1].missed = true
  expect(nextGateGuide()).toMatchObject({ x: 22000 + 1800, gate: 3 })
  state.crossing.s = 2000
  expect(nextGateGuide()).toMatchObject({ x: 22000 + 2210, gate: 3 })
  for (const gate of gates) gate.taken = true
  expect(nextGateGuide()).toEqual({ x: 36200, y: 17000, gate: 14, gates: 14, finish: true })
  gates[0].taken = false
  state.crossing.level = false
  expect(nextGateGuide()).toMatchObject({ x: 36200, finish: true })
  state.crossing.active = false
  expect(nextGateGuide()).toBeNull()
})

test('on a free trip the needle leads round the bends of the lane, not straight across the land', async () => {
  await channelIn(lancha([22000, 17000, 24000, 17000, 24000, 19000]))
  Object.assign(state.crossing, { active: true, level: false, ferry: 'lancha', s: 200 })
  Object.assign(state.p, { x: 22200, y: 17000 })
  expect(bearingTo(nextGateGuide()!)).toBeCloseTo(0)
  state.crossing.s = 3200
  Object.assign(state.p, { x: 23900, y: 18900 })
  expect(bearingTo(nextGateGuide()!)).toBeCloseTo(Math.PI / 4)
})

function countKinds() {
  const counts: Partial<Record<CrossingThing['kind'], number>> = {}
  for (const { kind } of crossingThings) counts[kind] = (counts[kind] ?? 0) + 1
  return counts
}
const first = <Kind extends CrossingThing['kind']>(kind: Kind) =>
  crossingThings.find((thing): thing is CrossingThing & { kind: Kind } => thing.kind === kind)

// Each random number depends on all draws before it, so these few places prove the whole layout.
test('the same channel always has the same hazards, and a storm more whirlpools', async () => {
  const channel = await channelIn(straight)
  placeCrossingThings(channel)
  const calm = { panga: 10, fish: 10, gulls: 7, pescador: 19, yate: 11, remolino: 15, roots: 144, banco: 25 }
  expect(countKinds()).toEqual(calm)
  expect(first('fish')).toMatchObject({ s: 500, off: expect.closeTo(-147.079, 3) })
  expect(first('panga')).toMatchObject({ s: 3860, off: expect.closeTo(-124.085, 3), drift: expect.closeTo(1.137, 3) })
  expect(first('yate')?.run).toBeCloseTo(-160.609, 3)
  expect(crossingThings.at(-1)).toMatchObject({
    s: 12500,
    off: expect.closeTo(43.271, 3),
    depth: expect.closeTo(0.486, 3),
    r: expect.closeTo(52.262, 3),
  })

  state.weather = 'storm'
  placeCrossingThings(channel)
  expect(countKinds()).toEqual({ ...calm, remolino: 25, banco: 22 })
  expect(first('remolino')?.pull).toBeCloseTo(34.533, 3)
})

test('no boat, whirlpool or shoal of fish lies on a sandbank', async () => {
  placeCrossingThings(await channelIn(straight))
  const afloat = crossingThings.filter(({ kind }) => ['panga', 'fish', 'pescador', 'remolino'].includes(kind))
  const banks = crossingThings.filter(({ kind }) => kind === 'banco')
  expect(banks.filter((bank) => afloat.some(({ x, y }) => Math.hypot(x - bank.x, y - bank.y) < 0.74 * bank.r))).toEqual([])
})

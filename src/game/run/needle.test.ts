import { beforeEach, expect, test } from 'vitest'
import { playIn } from '../../../test/playRun.ts'
import { shortestTurn } from '../../basics/angle.ts'
import { setWorld, world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { flatBounds } from '../../world/tileFormat.ts'
import type { Median, TileRecord } from '../../world/tileTypes.ts'
import { state } from '../state.ts'
import { Game } from './Game.ts'
import { bearingTo, stepNeedle } from './needle.ts'

const EAST = 0
const SOUTH = Math.PI / 2
const WEST = Math.PI
const NORTH = -SOUTH
const ground: Record<string, Surface> = { '.': Surface.LAND, '~': Surface.WATER, '=': Surface.BRIDGE }

/** Lays out a town. Each letter is 40 px of ground, P is the player and G the goal. Only the first letters and lines are loaded. */
function layOut(town: string, loaded = 50) {
  const rows = town.trim().split('\n')
  const at = (x: number, y: number) => rows[Math.floor((y - 14000) / 40)]?.[Math.floor((x - 20000) / 40)] ?? '.'
  const find = (letter: string) => {
    const row = rows.findIndex((line) => line.includes(letter))
    return { x: 20020 + rows[row].indexOf(letter) * 40, y: 14020 + row * 40 }
  }
  const isKnown = (x: number, y: number) => x >= 20000 && x < 20000 + loaded * 40 && y >= 14000 && y < 16000
  setWorld({ ...world, surfaceAt: (x, y) => ground[at(x, y)] ?? Surface.ROAD, tileResident: isKnown, groundKnown: isKnown })
  Object.assign(state.p, find('P'))
  const goal = { ...world.CUSTOMERS[0], ...find('G') }
  state.carrying = { kioskId: '', product: 'copaluz', customer: goal, melt: 0, total: 99 }
  return goal
}

/** The angle between the needle and the bearing, in radians, after some steps. */
function missed(goal: { x: number; y: number }, bearing: number, steps = 90) {
  for (let step = 0; step < steps; step++) stepNeedle(1 / 60)
  return Math.abs(shortestTurn(bearingTo(goal) - bearing))
}

beforeEach(async () => {
  await playIn()
  Game.startExplore({ x: 20020, y: 14020, angle: 0 })
  state.barriers = []
})

const block = `
..............
.P##########..
.#.........#..
.#.........#..
.#...G.....#..
.#...#######..
.#............
.#######......`

const plaza = `
..............
.P##########..
.##########...
.##########...
.######G......`

const river = `
..............
.P#####~~~G#..
.#.....~~~.#..
.#.....~~~.#..
.######===##..`

/** Only the lower street leads on to the east, where the town goes on. */
const outskirts = `
${'.'.repeat(64)}
.P########${'.'.repeat(52)}G.
.#${'.'.repeat(62)}
.#${'.'.repeat(62)}
.#${'#'.repeat(48)}${'.'.repeat(14)}`

test.each([
  ['behind a block: round it', block, EAST],
  ['in plain sight: straight there', plaza, Math.atan2(3, 6)],
  ['across the water: to the bridge', river, SOUTH],
  ['across the water without a bridge: straight there', river.replace('===', '~~~'), EAST],
  ['beyond the known ground: to the street that leads there', outskirts, SOUTH],
])('the needle leads to a goal %s', (_, town, bearing) => {
  expect(missed(layOut(town), bearing)).toBeLessThan(0.3)
})

test('the needle shows a way that leads far out and back, even if the search ends before', () => {
  const street = '#'.repeat(230)
  const goal = layOut(
    `
${'.'.repeat(232)}
.P${street}
${'.'.repeat(231)}#
.G${street}`,
    250,
  )
  expect(missed(goal, EAST)).toBeLessThan(0.3)
})

test('the needle shows the way as soon as the player drives off a ferry', () => {
  const goal = layOut(`${'.'.repeat(232)}\n.G####P${'#'.repeat(225)}`, 250)
  state.p.y += 200
  missed(goal, WEST)
  state.p.y -= 200
  expect(missed(goal, WEST)).toBeLessThan(0.3)
})

test('no way leads through a closed district', () => {
  state.barriers = [{ district: 'este', mvp: true, x0: 20200, x1: 20300, y0: 14000, y1: 14140 }]
  expect(missed(layOut(river.replaceAll('~', '#')), SOUTH)).toBeLessThan(0.3)
})

test('no way leads between a kerb and a closed district’s line without room for a vehicle', () => {
  state.barriers = [{ district: 'este', x: 20292 }]
  const goal = layOut(`
..............
.P######......
.#.....#......
.#...G##......
.#...#........
.#...#........
.#...#........
.#...#........
.#####........`)
  expect(missed(goal, SOUTH)).toBeLessThan(0.3)
})

test('the needle tells of a turn before the crossing, and stays there while the driver brakes', () => {
  const goal = layOut(`
..............
.P##########..
..........#...
..........#...
..........G...`)
  const { p } = state
  missed(goal, EAST)
  let toldAt = 0
  for (let speed = 190; p.x < 20410; p.x += speed / 60) {
    if (toldAt) speed = Math.max(60, speed - 5)
    Object.assign(p, { vx: speed, vy: 0, speed })
    const turned = missed(goal, SOUTH, 1) < 0.7
    if (turned) toldAt ||= p.x
    else expect(toldAt).toBe(0)
  }
  // The corner is at 20420, and half a second before it the vehicle is 95 px away.
  expect(20420 - toldAt).toBeGreaterThan(60)
  expect(20420 - toldAt).toBeLessThan(160)
})

test('the needle points at the customer until the vehicle is there', () => {
  const goal = layOut('.P###########G#####.')
  const { p } = state
  Object.assign(p, { x: goal.x - 116, vx: 120, speed: 120 })
  missed(goal, EAST)
  for (; p.x < goal.x - 20; p.x += 2) expect(missed(goal, EAST, 1)).toBeLessThan(0.3)
})

test('the needle turns to a new goal at once, not across the sea', () => {
  const goal = layOut('.G#########P#########.')
  const customer = { ...goal, x: goal.x + 720 }
  state.carrying!.customer = customer
  missed(customer, EAST)
  state.carrying!.customer = goal
  for (let step = 0; step < 60 && Math.abs(shortestTurn(bearingTo(goal) - EAST)) < 0.2; step++) stepNeedle(1 / 60)
  expect(missed(goal, WEST, 0)).toBeLessThan(0.2)
})

test('the needle leads to the right lane, but not to the wrong side of a median', () => {
  const avenue = (middle: string) => `
.##############################.
.###${middle}#######.
.###G########################P#.`
  const pts = [20000, 14100, 21300, 14100]
  const road = { cls: 'primary', w: 120, len: 1300, pts, aabb: flatBounds(pts) }
  const missedOn = (town: string) => {
    const goal = layOut(town)
    setWorld({ ...world, visibleTiles: () => [{ roads: [road], rails: [], medians: [] } as unknown as TileRecord] })
    Object.assign(state.p, { a: WEST, vx: -120, vy: 0, speed: 120 })
    return missed(goal, WEST)
  }
  expect(missedOn(avenue('#'.repeat(20)))).toBeGreaterThan(0.2)
  expect(missedOn(avenue('.'.repeat(20)))).toBeLessThan(0.1)
})

/** A tile that only has medians. */
const withMedians = (medians: Median[]) => ({ roads: [], rails: [], medians }) as unknown as TileRecord

test('the way back round the end of a median is shown at its end, also after a slip to its wrong side', () => {
  const goal = layOut(`
.########G#########.
.##...........#####.
.############P#####.`)
  setWorld({ ...world, visibleTiles: () => [withMedians([{ pts: [20120, 14060, 20560, 14060], w: 40 }])] })
  const { p } = state
  missed(goal, NORTH)
  Object.assign(p, { x: 20360, y: 14100, vx: 120, speed: 120 })
  missed(goal, EAST)
  for (; p.x < 20500; p.x += 2) expect(missed(goal, EAST, 1)).toBeLessThan(0.4)
  for (; p.x < 20580; p.x += 2) missed(goal, EAST, 1)
  expect(missed(goal, NORTH, 1)).toBeLessThan(0.8)
})

test.each([
  ['straight on beside grass', [], EAST],
  ['round a median rather than against the traffic', [{ pts: [20120, 14040, 20680, 14040], w: 10 }], SOUTH],
])('the needle leads %s', (_, medians, bearing) => {
  const goal = layOut(`
.P################G.
.##..............##.
.##################.`)
  setWorld({ ...world, visibleTiles: () => [withMedians(medians)] })
  expect(missed(goal, bearing)).toBeLessThan(0.8)
})

test('the needle keeps still while ground arrives', () => {
  const goal = layOut(block)
  missed(goal, EAST)
  const bearing = bearingTo(goal)
  for (let tile = 1; tile <= 20; tile++) {
    setWorld({ ...world, changes: world.changes + 1 })
    expect(missed(goal, bearing, 15)).toBeLessThan(0.02)
  }
})

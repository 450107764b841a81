import { beforeEach, expect, test } from 'vitest'
import { playIn } from '../../../test/playRun.ts'
import { shortestTurn } from '../../basics/angle.ts'
import { setWorld, world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { state } from '../state.ts'
import { Game } from './Game.ts'
import { bearingTo, stepStreetWay } from './streetWay.ts'

const EAST = 0
const SOUTH = Math.PI / 2
const ground: Record<string, Surface> = { '.': Surface.LAND, '~': Surface.WATER, '=': Surface.BRIDGE }

/** Each letter is 40 px of ground, as wide as a street. P is the player, and G where the needle leads. */
function layOut(town: string) {
  const rows = town.trim().split('\n')
  const at = (x: number, y: number) => rows[Math.floor((y - 14000) / 40)]?.[Math.floor((x - 20000) / 40)] ?? '.'
  const find = (letter: string) => {
    const row = rows.findIndex((line) => line.includes(letter))
    return { x: 20020 + rows[row].indexOf(letter) * 40, y: 14020 + row * 40 }
  }
  setWorld({ ...world, surfaceAt: (x, y) => ground[at(x, y)] ?? Surface.ROAD })
  Object.assign(state.p, find('P'))
  const customer = { ...world.CUSTOMERS[0], ...find('G') }
  state.carrying = { kioskId: '', product: 'copaluz', customer, melt: 0, total: 99 }
  return customer
}

/** How far the needle points from there when it has come to rest. */
function missed(goal: { x: number; y: number }, bearing: number) {
  for (let step = 0; step < 90; step++) stepStreetWay(1 / 60)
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

test.each([
  ['behind a block: round it', block, EAST],
  ['in plain sight: straight there', plaza, Math.atan2(3, 6)],
  ['across the water: to the bridge', river, SOUTH],
  ['across the water without a bridge: straight there', river.replace('===', '~~~'), EAST],
])('the needle leads to a goal %s', (_, town, bearing) => {
  expect(missed(layOut(town), bearing)).toBeLessThan(0.3)
})

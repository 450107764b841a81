import { beforeEach, expect, test, vi } from 'vitest'
import { fixtureManifest } from '../../../test/fixtureWorld.ts'
import { memoryStorage } from '../../../test/memoryStorage.ts'
import { drive, playIn } from '../../../test/playRun.ts'
import type { FerryRoute, Stage } from '../../world/manifestTypes.ts'
import { loadProgress } from '../garage/progress.ts'
import { Game } from '../run/Game.ts'
import { state } from '../state.ts'
import { type CrossingThing, crossingThings } from './hazards.ts'

const START = { x: 22000, y: 17000 }
const LENGTH = 14200
const lancha: FerryRoute = {
  id: 'lancha',
  name: 'Lancha',
  berth: [START.x, START.y],
  ang: 0,
  oneWay: true,
  route: [START.x, START.y, START.x + LENGTH, START.y],
  channel: { pitch: 40, hw: [190], off: [0] },
}
const stage: Stage = { ...fixtureManifest.stages[0], id: 's8', kind: 'crossing', ferry: 'lancha', kiosks: [], targetDeliveries: 0 }

beforeEach(async () => {
  vi.stubGlobal('localStorage', memoryStorage())
  state.progress = loadProgress()
  await playIn({ stages: [stage], ferries: [lancha] })
  Game.startStage(0)
  drive(1 / 60)
})

const clearWater = () => void (crossingThings.length = 0)

/** Moves the boat in one step to the distance `s` along the route, `off` px to the right of it. */
function sailTo(s: number, off = 0, speed = 0) {
  Object.assign(state.p, { x: START.x + s, y: START.y + off, a: 0, vx: speed, vy: 0 })
  drive(1 / 60)
}
const texts = () => state.floats.map(({ text }) => text)

test('the tide and the sky take turns over the starts', () => {
  const skies = [[state.weather, state.crossing.level]]
  for (let start = 0; start < 4; start++) {
    Game.startStage(0)
    skies.push([state.weather, state.crossing.level])
  }
  expect(skies).toEqual(['sunny', 'sunset', 'night', 'storm', 'sunny'].map((weather) => [weather, true]))
})

test('gates give time, boost and a whole hull, and a missed one can still be taken', () => {
  clearWater()
  state.crossing.knocks = 2
  state.timeLeft = 100
  sailTo(200)
  expect(state.timeLeft).toBeCloseTo(106, 1)
  expect(state).toMatchObject({ score: 80, crossing: { gateIndex: 1, knocks: 2, boost: 1 } })
  sailTo(1200, 100)
  expect(state.crossing).toMatchObject({ gateIndex: 2, knocks: 1 })
  sailTo(2200, 400)
  sailTo(2400, 400)
  expect(texts()).toContain('¡TE SALTASTE LA BOYA!')
  sailTo(3300)
  expect(state.crossing.gateIndex).toBe(4)
  sailTo(2400)
  expect(state.storyTip).toBe('¡VAS AL REVÉS!')
  sailTo(2200, 0)
  sailTo(2201, 0)
  expect(state.storyTip).toBe('')
  expect(state.timeLeft).toBeCloseTo(100 + 4 * 6, 0)
})

test('boost lasts as long as the gauge', () => {
  clearWater()
  sailTo(70)
  state.crossing.boost = 1
  drive(2, ['boost'])
  expect(state.crossing.boost).toBeCloseTo(0.1, 2)
  drive(1, ['boost'])
  expect(state.crossing.boost).toBeCloseTo(0.05, 1)
})

test('the third knock puts the boat back to its last gate, where nothing is the wrong way', () => {
  sailTo(200, 20)
  sailTo(700)
  const panga = crossingThings.find(({ kind }) => kind === 'panga')!
  clearWater()
  for (let knock = 1; knock <= 3; knock++) {
    crossingThings.push({ ...panga, x: state.p.x + 20, y: state.p.y, taken: false })
    drive(1 / 60)
  }
  expect(texts()).toContain('Se hundió la lancha')
  clearWater()
  drive(1 / 60)
  expect(state).toMatchObject({ over: false, p: { x: START.x + 200, y: START.y }, crossing: { knocks: 0, s: 200 } })
  expect(state.storyTip).not.toBe('¡VAS AL REVÉS!')
})

test('a landing wins the stage, and the best results outlive the page', () => {
  const land = (t: number, fish: number) => {
    clearWater()
    for (const gate of Game.crossingChannel('lancha')!.gates) gate.taken = true
    Object.assign(state.crossing, { t, fish, near: 5, bestStreak: 3, gateIndex: 6 })
    state.timeLeft = 30
    sailTo(LENGTH - 100)
  }
  land(80, 9)
  expect(state).toMatchObject({ over: false, won: true, score: 990, crossing: { done: 'landed' } })
  Game.startStage(0)
  land(71.24, 3)
  expect(loadProgress()).toMatchObject({
    clearedStages: ['s8'],
    crossings: { s8: { runs: 2, bestTime: 71.3, bestFish: 9, bestStreak: 3 } },
  })
})

type Kind = CrossingThing['kind']
test.each<[Kind, away: number, speed: number, text: string, outcome: object]>([
  ['fish', 40, 0, '+3 🐟', { crossing: { fish: 3, boost: 0.12 } }],
  ['gulls', 40, 0, '', { gullBlind: expect.closeTo(0.7, 1) }],
  ['roots', 30, 0, '¡Raíces!', { crossing: { knocks: 1 } }],
  ['yate', 98, 250, '¡SALTO!', { score: 60, crossing: { jumps: 1, boost: 0.25 } }],
  ['yate', 98, 150, '', { score: 0, crossing: { jumps: 0 } }],
  ['banco', 20, 250, '¡Encalló!', { crossing: { knocks: 1 } }],
  ['banco', 20, 200, '¡ENCALLASTE!', { crossing: { knocks: 0 } }],
  // Here the hull is in clear water beside the bank.
  ['banco', 60, 250, '', { crossing: { knocks: 0 } }],
])('%s at %i px and a speed of %i: %s', (kind, away, speed, text, outcome) => {
  const thing = crossingThings.find((one) => one.kind === kind)!
  crossingThings.splice(0, crossingThings.length, thing)
  if ('drift' in thing) thing.drift = 0
  if ('run' in thing) thing.run = 0.01
  for (const gate of Game.crossingChannel('lancha')!.gates) gate.taken = true
  const { x, y } = thing
  sailTo(x - START.x, y - START.y + away, speed)
  drive(1 / 60)
  expect(texts()).toEqual(text ? [text] : [])
  expect(state).toMatchObject(outcome)
})

test.each<[Kind, closest: number, near: number]>([
  ['panga', 60, 1],
  ['panga', 30, 0],
  ['yate', 90, 1],
  ['yate', 60, 0],
  ['pescador', 40, 1],
  ['pescador', 10, 0],
])('a %s that was passed at %i px counts as %i near misses, once the boat is past', (kind, closest, near) => {
  const thing = crossingThings.find((one) => one.kind === kind)!
  crossingThings.splice(0, crossingThings.length, thing)
  for (const gate of Game.crossingChannel('lancha')!.gates) gate.taken = true
  const passAt = (away: number) => {
    // Nets reach into the lane, so their boats are passed on the other side.
    const side = Math.sign(thing.off)
    sailTo(thing.s, thing.off + side * away)
  }
  passAt(closest + 50)
  passAt(closest)
  expect(state.crossing.near).toBe(0)
  passAt(160)
  expect(state).toMatchObject({ score: 15 * near, crossing: { near, streak: near } })
})

test('a net costs the boat a second or two, whatever the pace of the screen', () => {
  const net = crossingThings.find(({ kind }) => kind === 'pescador')!
  const secondsPast = (things: CrossingThing[], dt: number) => {
    crossingThings.splice(0, crossingThings.length, ...things)
    sailTo(net.s - 200, net.off, 230)
    let seconds = 0
    for (; state.crossing.s < net.s + 200; seconds += dt) drive(dt, ['up'], dt)
    return seconds
  }
  const lost = (dt: number) => secondsPast([{ ...net }], dt) - secondsPast([], dt)
  for (const dt of [1 / 120, 1 / 60, 1 / 30]) {
    expect(lost(dt)).toBeGreaterThan(1)
    expect(lost(dt)).toBeLessThan(2)
  }
  crossingThings.push({ ...net })
  sailTo(net.s, net.off)
  expect(texts()).toContain('¡Te enredaste en la red!')
})

test('what drifts from beyond the edge comes into the lane, and yachts stay between the ends of the route', () => {
  sailTo(70)
  const things = crossingThings.filter((thing) => 'drift' in thing || thing.kind === 'yate')
  const yachts = things.filter((thing) => thing.kind === 'yate')
  drive(90, [], 0.05)
  for (const { off, hw } of things) expect(Math.abs(off)).toBeLessThan(0.96 * hw)
  for (const { s } of yachts) expect(s).toBeGreaterThanOrEqual(600)
  expect(Math.max(...yachts.map(({ s }) => s))).toBeLessThanOrEqual(LENGTH - 600)
  // The route leads east, and a yacht looks where it sails.
  for (const { run, a } of yachts) expect(Math.cos(a) * run).toBeGreaterThan(0)
})

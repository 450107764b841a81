import { beforeEach, expect, test, vi } from 'vitest'
import { drive, playIn } from '../../../test/playRun.ts'
import { distance } from '../../basics/route.ts'
import { setWorld, world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { VEHICLES } from '../data/vehicles.ts'
import { Game } from '../run/Game.ts'
import { state } from '../state.ts'

beforeEach(async () => {
  await playIn()
  state.vehicleKey = 'scooter'
})

test('a scooter reaches its top speed on an open street in little more than a second', () => {
  Game.startExplore({ x: 20300, y: 15000, weather: 'sunny' })
  drive(1, ['up'])
  expect(state.p.speed).toBeLessThan(VEHICLES.scooter.top)
  drive(0.2, ['up'])
  expect(state.p.speed).toBeCloseTo(VEHICLES.scooter.top, 1)
})

test.each([
  ['a scooter on the street', 'scooter', 15000, 5.795],
  ['a panga on the sea', 'panga', 17000, 4.121],
])('%s turns on the spot', (_, vehicle, y, rate) => {
  Game.startExplore({ x: 22300, y, weather: 'sunny' })
  Game.setVehicle(vehicle)
  drive(1, ['right'])
  expect(state.p.a).toBeCloseTo(rate, 2)
})

test('without throttle the scooter rolls out, and the brakes stop it sooner', () => {
  const secondsToRest = (held: 'brake'[]) => {
    Game.startExplore({ x: 20300, y: 15000, weather: 'sunny' })
    drive(0.02)
    Object.assign(state.p, { vx: 100, speed: 100 })
    for (let steps = 1; ; steps++) {
      drive(1 / 60, held)
      if (state.p.speed === 0) return steps
    }
  }
  expect(secondsToRest([])).toBe(56)
  expect(secondsToRest(['brake'])).toBeLessThan(10)
})

test('wet roads take grip and speed, an uphill street takes thrust', () => {
  const speedAfter = (x: number, weather: string, seconds = 3) => {
    Game.startExplore({ x, y: 15000, weather })
    drive(seconds, ['up'])
    return state.p.speed
  }
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
  const { top } = VEHICLES.scooter
  for (const speed of [speedAfter(24300, 'sunny'), speedAfter(20300, 'storm')]) {
    expect(speed).toBeGreaterThan(0.75 * top)
    expect(speed).toBeLessThan(0.96 * top)
  }
  expect(speedAfter(24300, 'sunny', 0.5)).toBeLessThan(speedAfter(20300, 'sunny', 0.5))
  vi.restoreAllMocks()
})

test('a run waits for the ground under it: no driving, no clock, no boost used up', async () => {
  await playIn({}, { loaded: false })
  state.progress!.boosts = { icepack: 1 }
  state.armedBoosts = { icepack: true }
  Game.startStage(0)
  drive(1, ['up'])
  expect(state.p).toMatchObject({ x: 20404, speed: 0 })
  expect(state).toMatchObject({ timeLeft: 115, icepackT: 0, progress: { boosts: { icepack: 1 } } })
  await world.ready(20300, 15000)
  drive(1, ['up'])
  expect(state.p.x).toBeGreaterThan(20450)
  expect(state.timeLeft).toBeCloseTo(114)
  expect(state.icepackT).toBeGreaterThan(28)
  expect(state.progress!.boosts).toEqual({ icepack: 0 })
})

test('a run that is given up before its streets arrive leaves its boost in stock, also when another begins', async () => {
  await playIn({}, { loaded: false })
  state.progress!.boosts = { icepack: 1 }
  state.armedBoosts = { icepack: true }
  Game.startStage(0)
  drive(1)
  Game.quit()
  await world.ready(20300, 15000)
  Game.startTutorial()
  drive(1)
  expect(state).toMatchObject({ icepackT: 0, progress: { boosts: { icepack: 1 } } })
})

test('who is put down beside the street stands on it, and who is put down far from any can leave', () => {
  Game.startExplore({ x: 20300, y: 14900 })
  drive(1 / 60)
  expect(Math.hypot(state.p.x - 20300, state.p.y - 14900)).toBeLessThan(100)
  expect(world.onRoad(state.p.x, state.p.y)).toBe(true)

  Game.startExplore({ x: 20400, y: 15600, angle: -Math.PI / 2 })
  drive(1 / 60)
  expect(state.p).toMatchObject({ x: 20400, y: 15600 })
  drive(5, ['up'])
  expect(world.onRoad(state.p.x, state.p.y)).toBe(true)
  expect(state.p.ground).toBeUndefined()
})

test('the kerb stops the scooter and lets it slide along', () => {
  Game.startExplore({ x: 20300, y: 15000, angle: 0.5, weather: 'sunny' })
  drive(1.5, ['up'])
  expect(state.p.x).toBeGreaterThan(20400)
  expect(state.p.y).toBeLessThan(15021)
  expect(world.onRoad(state.p.x, state.p.y)).toBe(true)
})

test('a kerb that runs askew is slid along, though its cells are a stair', () => {
  const cell = (at: number) => Math.floor(at / 4) * 4
  const kerbAt = (x: number) => 15000 + (20300 - cell(x)) / 6
  setWorld({ ...world, surfaceAt: (x, y) => (cell(y) > kerbAt(x) ? Surface.ROAD : Surface.ACERA) })
  Game.startExplore({ x: 20300, y: 15030, angle: -2.2, weather: 'sunny' })
  drive(5, ['up'])
  expect(state.p.x).toBeLessThan(20200)
})

/** A street as cells, like those of the map where a lane turns off. None of its kerbs is straight. */
const fork = `
###############
################
#################
##################
###################
####################
#########  ##########
#######      #########
#####         ########
##             #########
                #########
                 #########
                  #########
                   #########`.split('\n')

/** Lays a street that is given as cells, with its corner at 20300, 14996. */
function pave(street: string[]) {
  const at = (x: number, y: number) => street[Math.floor((y - 14996) / 4)]?.[Math.floor((x - 20300) / 4)]
  setWorld({ ...world, surfaceAt: (x, y) => (at(x, y) === '#' ? Surface.ROAD : Surface.ACERA) })
}

test('a scooter that brushes the kerb of a narrow lane keeps its speed', () => {
  pave(fork)
  Game.startExplore({ x: 20336, y: 15010, angle: 0.7, weather: 'sunny' })
  drive(1 / 60)
  Object.assign(state.p, { vx: 168, vy: 142, speed: 220 })
  while (state.p.y < 15040) {
    drive(1 / 60, ['up'])
    expect(state.p.speed).toBeGreaterThan(180)
  }
})

/** A kiosk's bay beside its street. */
const bay = `
            ##########
            ##########
            ##########
          ############
       ###############
      ################
      ################
      ################
     #################
      ################
      ################
      ################
       ###############
          #   ########
              ########
              ########`.split('\n')

/** The blunt corner of a block. */
const corner = `
#############
############
############
###########
###########
##########
##########
###########
###########
############
#############
##############
###############
################
#################`.split('\n')

test.each([
  ['into a nook stands there, so that the kiosk can serve it', bay, 20346, 15034],
  ["against a blunt corner doesn't race on the spot", corner, 20332, 15037],
])('a scooter that is driven %s', (_, street, x, y) => {
  pave(street)
  for (let angle = 0; angle < 6.28; angle += 0.13) {
    Game.startExplore({ x, y, angle, weather: 'sunny' })
    drive(2, ['up'])
    const before = { ...state.p }
    drive(0.1, ['up'])
    expect(state.p.speed).toBeLessThan(distance(before, state.p) * 10 + 40)
  }
})

test.each([
  ['brushes a corner keeps its speed', 15002, 195],
  ['clips a corner comes round it', 14997, 50],
])('a scooter that %s', (_, y, least) => {
  setWorld({ ...world, surfaceAt: (px, py) => (px > 20400 && py < 15000 ? Surface.ACERA : Surface.ROAD) })
  Game.startExplore({ x: 20360, y, angle: 0, weather: 'sunny' })
  drive(1 / 60)
  Object.assign(state.p, { vx: 200, speed: 200 })
  let slowest = 200
  for (let t = 0; t < 1; t += 1 / 60) {
    drive(1 / 60, ['up'])
    slowest = Math.min(slowest, state.p.speed)
  }
  expect(slowest).toBeGreaterThan(least)
  expect(state.p.x).toBeGreaterThan(20450)
})

test('on a beach, too, a scooter with its nose at the wall can turn', () => {
  Game.startExplore({ x: 22800, y: 15440, angle: -2.4, weather: 'sunny' })
  drive(1.5, ['up'])
  const before = state.p.a
  drive(1, ['up', 'right'])
  expect(state.p.a - before).toBeGreaterThan(1)
})

test('a paused run stands still', () => {
  Game.startStage(0)
  Game.pause()
  drive(1, ['up'])
  expect([state.p.speed, state.timeLeft]).toEqual([0, 115])
  Game.pause()
  drive(116, [], 0.05)
  expect([state.timeLeft, state.over, state.won]).toEqual([0, true, false])
})

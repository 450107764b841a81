import { expect, test } from 'vitest'
import { state } from '../../game/state.ts'
import { Screen } from '../../world/enums.ts'
import type { Stage } from '../../world/manifestTypes.ts'
import { carryOut } from './commands.ts'
import { type Events, firstPlace, follow, type Order, type Place, type Run, screenTraits } from './screenMap.ts'

const stage = (over: Partial<Stage> = {}) => ({ id: 's1', num: 1, district: 'carmen', ...over }) as Stage
const arcade: Run = { mode: 'arcade', stage: null, stageIdx: 0, vehicleKey: 'scooter', won: false, nextStage: null }
const story: Run = { ...arcade, mode: 'story', stage: stage(), nextStage: stage({ id: 's2' }) }
const boosts = { icepack: true }

type Step = { [Name in keyof Events]: [event: Name, ...value: Events[Name]] }[keyof Events]

/** Follows these steps, and returns the last place and the orders on the way. Fails if a step leads nowhere. */
function travel(steps: Step[], run = arcade, from: Partial<Place> = {}) {
  let place: Place = { ...firstPlace, ...from }
  const orders: Order[] = []
  for (const [event, ...value] of steps) {
    const road = follow(place, run, event, ...(value as Events[typeof event]))
    if (!road) throw new Error(`"${event}" leads nowhere on the screen "${place.screen}"`)
    // Browsers allow fullscreen only right after the player's gesture, so this order has to be the first.
    if (road.orders.some(([name]) => name.startsWith('start'))) expect(road.orders[0]).toEqual(['fullscreen'])
    place = road.place
    orders.push(...road.orders)
  }
  return { place, orders: orders.filter(([name]) => name !== 'fullscreen') }
}

const toTitle: Step = ['booted', true]
const running = { screen: 'playing' } as const
const paused = { screen: 'paused' } as const
const over = { screen: 'over' } as const

test.each<[string, Step[], Order[]]>([
  ['a first visit leads into the lesson', [['booted', false], ['done'], ['go', {}]], [['startTutorial', { vehicleKey: 'scooter' }]]],
  [
    'the story begins with the stage, the vehicle and the boosts that were chosen',
    [toTitle, ['pickMode', 'story'], ['startStage', 1], ['pickVehicle', 'cart', {}], ['go', { armedBoosts: boosts }]],
    [
      ['arm', boosts],
      ['startStage', 1, 'cart'],
    ],
  ],
  [
    'a stage that is chosen anew forgets the vehicle of the one before',
    [toTitle, ['pickMode', 'story'], ['startStage', 1], ['back'], ['startStage', 2], ['pickVehicle', 'bici', {}], ['go', {}]],
    [
      ['arm', null],
      ['startStage', 2, 'bici'],
    ],
  ],
  [
    'an arcade run has the vehicle, the boosts and the sky that were chosen',
    [toTitle, ['pickMode', 'arcade'], ['pickVehicle', 'cart', boosts], ['go', { weather: 'night' }]],
    [
      ['arm', boosts],
      ['startArcade', { vehicleKey: 'cart', weather: 'night' }],
    ],
  ],
  [
    'whoever roams does so in the vehicle that was chosen, also after a look at the shop',
    [toTitle, ['pickMode', 'explore'], ['shop', null], ['back'], ['pickVehicle', 'bici', {}], ['go', {}]],
    [
      ['arm', {}],
      ['startExplore', { vehicleKey: 'bici' }],
    ],
  ],
])('%s', (_, steps, orders) => {
  const end = travel(steps)
  expect([end.place.screen, end.orders]).toEqual(['playing', orders])
})

test.each<[string, Run, Partial<Place>, Step[], Screen, Order[]]>([
  [
    'a pause with a look at the settings leads back to the run',
    arcade,
    running,
    [['pause'], ['settings'], ['back'], ['done']],
    'playing',
    [],
  ],
  ['a won run goes to its results instead', { ...story, won: true }, running, [['pause']], 'over', []],
  [
    'an arcade run begins anew under the sky that was chosen, with no boosts',
    arcade,
    { screen: 'modebrief', pendingRun: { vehicleKey: 'scooter', armedBoosts: boosts } },
    [['go', { weather: 'storm' }], ['pause'], ['restart'], ['runOver'], ['restart']],
    'playing',
    [
      ['arm', boosts],
      ['startArcade', { vehicleKey: 'scooter', weather: 'storm' }],
      ['startArcade', { vehicleKey: 'scooter', weather: 'storm' }],
      ['startArcade', { vehicleKey: 'scooter', weather: 'storm' }],
    ],
  ],
  ['the pause key ends the pause too', arcade, running, [['pauseKey'], ['pauseKey']], 'playing', []],
  ['a lesson asked for during a run ends the run', arcade, paused, [['settings'], ['tutorial']], 'tutbrief', [['endRun']]],
  ['a stage is repeated with its vehicle', story, paused, [['restart']], 'playing', [['startStage', 0, 'scooter']]],
  ['whoever gives up has no run any more', arcade, running, [['pause'], ['back']], 'title', [['endRun']]],
  [
    'a boat can be bought while the offer to cross stands',
    arcade,
    running,
    [['lanchaOffered'], ['shop', { veh: 'deslizador' }], ['back'], ['pickVehicle', 'deslizador', {}]],
    'playing',
    [['acceptLancha', 'deslizador']],
  ],
  ['the offer to cross can be declined', arcade, running, [['lanchaOffered'], ['back']], 'playing', [['declineLancha']]],
  ['a minute more goes on with the same run', arcade, running, [['runOver'], ['continueRun']], 'playing', [['continueRun']]],
  [
    'the next stage takes the vehicle along',
    story,
    over,
    [['next'], ['go', {}]],
    'playing',
    [['endRun'], ['arm', null], ['startStage', 1, 'scooter']],
  ],
  [
    'but asks for a boat where there is a crossing',
    { ...story, nextStage: stage({ kind: 'crossing' }) },
    over,
    [['next']],
    'vehpick',
    [['endRun']],
  ],
  ['after the last open stage comes the title', { ...story, nextStage: null }, over, [['next']], 'title', [['endRun']]],
])('%s', (_, run, from, steps, screen, orders) => {
  const end = travel(steps, run, from)
  expect([end.place.screen, end.orders]).toEqual([screen, orders])
})

test('every screen leads back, but for those that have another way out', () => {
  const stuck = Object.values(Screen).filter((screen) => !follow({ ...firstPlace, screen }, arcade, 'back'))
  expect(stuck).toEqual(['boot', 'intro', 'title', 'brief', 'modebrief', 'tutbrief', 'playing'])
})

test.each<[string, Partial<Place>, Step]>([
  ['a run that is paused does not end', paused, ['runOver']],
  ['a minute more is for a run that is over', running, ['continueRun']],
  ['the pause key does nothing in the menus', { screen: 'title' }, ['pauseKey']],
  ['supporters would lead away from a paused run', { screen: 'settings', settingsOpener: 'paused' }, ['supporters']],
])('%s', (_, from, [event, ...value]) => {
  expect(follow({ ...firstPlace, ...from }, arcade, event, ...(value as Events[typeof event]))).toBeNull()
})

test.each<[string, Step[], ReturnType<typeof screenTraits>]>([
  ['the run goes on while it is on screen', [], { held: false, tour: false, live: true }],
  ['a run waits while the player changes the settings', [['pause'], ['settings']], { held: true, tour: false, live: false }],
  ['a run waits while the player buys a boat', [['lanchaOffered'], ['shop', null]], { held: true, tour: false, live: false }],
  ['the camera wanders behind the shop of the title', [['pause'], ['back'], ['shop', null]], { held: false, tour: true, live: false }],
])('%s', (_, steps, traits) => expect(screenTraits(travel(steps, arcade, running).place)).toEqual(traits))

test('an ad buys one more minute', () => {
  Object.assign(state, { timeLeft: 0, over: true })
  carryOut(['continueRun'])
  expect(state).toMatchObject({ timeLeft: 60, over: false })
})

import { expect, test } from 'vitest'
import type { Stage } from '../../world/manifestTypes.ts'
import { type Events, firstPlace, follow, type Order, type Place, type Run, screenTraits } from './screenMap.ts'

const stage = (over: Partial<Stage> = {}) => ({ id: 's1', num: 1, district: 'carmen', ...over }) as Stage
const arcade: Run = { mode: 'arcade', stage: null, stageIdx: 0, vehicleKey: 'scooter', nextStage: null }
const story: Run = { ...arcade, mode: 'story', stage: stage(), nextStage: stage({ id: 's2' }) }
const boost = { icepack: true }

type Row = {
  [Name in keyof Events]: [from: Partial<Place>, run: Run, event: Name, value: Events[Name], to: Partial<Place> | null, orders?: Order[]]
}[keyof Events]

const rows: Row[] = [
  [{ screen: 'boot' }, arcade, 'booted', [false], { screen: 'intro' }],
  [{ screen: 'boot' }, arcade, 'booted', [true], { screen: 'title' }],
  [{ screen: 'intro' }, arcade, 'done', [], { screen: 'tutbrief' }],
  [{ screen: 'tutbrief' }, arcade, 'go', [{}], { screen: 'playing' }, [['fullscreen'], ['startTutorial', { vehicleKey: 'scooter' }]]],

  // Story: stage, vehicle, brief, run.
  [{ screen: 'title' }, arcade, 'pickMode', ['story'], { screen: 'stagepick', chosenMode: 'story' }, [['fullscreen']]],
  [
    { screen: 'stagepick', stageChoice: { idx: 0, vehicleKey: 'cart' } },
    arcade,
    'startStage',
    [2],
    { screen: 'vehpick', stageChoice: { idx: 2 } },
  ],
  [
    { screen: 'vehpick', chosenMode: 'story', stageChoice: { idx: 2 } },
    arcade,
    'pickVehicle',
    ['bici', {}],
    { screen: 'brief', stageChoice: { idx: 2, vehicleKey: 'bici' } },
  ],
  [
    { screen: 'brief', stageChoice: { idx: 2, vehicleKey: 'bici' } },
    arcade,
    'go',
    [{ armedBoosts: boost }],
    { screen: 'playing' },
    [['fullscreen'], ['arm', boost], ['startStage', 2, 'bici']],
  ],
  [{ screen: 'vehpick', chosenMode: 'story' }, arcade, 'back', [], { screen: 'stagepick' }],
  [{ screen: 'vehpick', chosenMode: 'arcade' }, arcade, 'back', [], { screen: 'title' }],

  // Arcade and explore: vehicle with boosts, mode brief, run.
  [{ screen: 'title' }, arcade, 'pickMode', ['explore'], { screen: 'vehpick', chosenMode: 'explore' }, [['fullscreen']]],
  [
    { screen: 'vehpick', chosenMode: 'arcade' },
    arcade,
    'pickVehicle',
    ['cart', boost],
    { screen: 'modebrief', pendingRun: { vehicleKey: 'cart', armedBoosts: boost } },
  ],
  [
    { screen: 'modebrief', chosenMode: 'arcade', pendingRun: { vehicleKey: 'cart', armedBoosts: boost } },
    arcade,
    'go',
    [{ weather: 'night' }],
    { screen: 'playing' },
    [['fullscreen'], ['arm', boost], ['startArcade', { vehicleKey: 'cart', weather: 'night' }]],
  ],
  [{ screen: 'modebrief' }, arcade, 'go', [{}], null],

  // During a run.
  [{ screen: 'playing' }, arcade, 'pauseKey', [], { screen: 'paused' }],
  [{ screen: 'paused' }, arcade, 'pauseKey', [], { screen: 'playing' }],
  [{ screen: 'title' }, arcade, 'pauseKey', [], null],
  [{ screen: 'paused' }, story, 'restart', [], { screen: 'playing' }, [['fullscreen'], ['startStage', 0, 'scooter']]],
  [{ screen: 'paused' }, arcade, 'back', [], { screen: 'title' }, [['endRun']]],
  [{ screen: 'paused' }, arcade, 'runOver', [], null],
  [{ screen: 'playing' }, arcade, 'lanchaOffered', [], { screen: 'lanchapick' }],
  [{ screen: 'lanchapick' }, arcade, 'pickVehicle', ['panga', {}], { screen: 'playing' }, [['acceptLancha', 'panga']]],
  [{ screen: 'lanchapick' }, arcade, 'back', [], { screen: 'playing' }, [['declineLancha']]],

  // A run ends whenever its results are left for a menu.
  [{ screen: 'over' }, story, 'next', [], { screen: 'brief', stageChoice: { idx: 1, vehicleKey: 'scooter' } }, [['endRun']]],
  [
    { screen: 'over' },
    { ...story, nextStage: stage({ kind: 'crossing' }) },
    'next',
    [],
    { screen: 'vehpick', stageChoice: { idx: 1 } },
    [['endRun']],
  ],
  [{ screen: 'over' }, { ...story, nextStage: null }, 'next', [], { screen: 'title' }, [['endRun']]],
  [{ screen: 'over' }, arcade, 'continueRun', [], { screen: 'playing' }, [['continueRun']]],
  [{ screen: 'playing' }, arcade, 'continueRun', [], null],

  // Settings and shop lead back to where they were opened.
  [{ screen: 'paused' }, arcade, 'settings', [], { screen: 'settings', settingsOpener: 'paused' }],
  [{ screen: 'settings', settingsOpener: 'paused' }, arcade, 'back', [], { screen: 'paused' }],
  [{ screen: 'settings', settingsOpener: 'paused' }, arcade, 'supporters', [], null],
  [{ screen: 'settings', settingsOpener: 'paused' }, arcade, 'tutorial', [], { screen: 'tutbrief' }, [['endRun']]],
  [
    { screen: 'lanchapick' },
    arcade,
    'shop',
    [{ tab: 'vehicles', veh: 'deslizador' }],
    { screen: 'shop', shopOpener: 'lanchapick', shopContext: { tab: 'vehicles', veh: 'deslizador' } },
  ],
  [
    { screen: 'shop', shopOpener: 'lanchapick', shopContext: {} },
    arcade,
    'back',
    [],
    { screen: 'lanchapick', shopOpener: 'title', shopContext: null },
  ],
]

test.each(rows)('from %o, %o: %s %o leads to %o', (from, run, event, value, to, orders = []) => {
  const place = { ...firstPlace, ...from }
  const road = follow(place, run, event, ...value)
  expect(road).toEqual(to && { place: { ...place, ...to }, orders })
})

test.each([
  [
    { screen: 'settings', settingsOpener: 'title' },
    { held: false, tour: true, live: false },
  ],
  [
    { screen: 'settings', settingsOpener: 'paused' },
    { held: true, tour: false, live: false },
  ],
  [
    { screen: 'shop', shopOpener: 'lanchapick' },
    { held: true, tour: false, live: false },
  ],
  [
    { screen: 'shop', shopOpener: 'vehpick' },
    { held: false, tour: true, live: false },
  ],
  [{ screen: 'playing' }, { held: false, tour: false, live: true }],
] as const)('%o leaves the game %o', (place, traits) => {
  expect(screenTraits({ ...firstPlace, ...place })).toEqual(traits)
})

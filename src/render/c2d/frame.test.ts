import { beforeAll, beforeEach, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../test/fixtureWorld.ts'
import { type DrawCall, installCanvasTypes, type RecordingContext, recordingContext } from '../../../test/recordingContext.ts'
import { overlayTheme } from '../../assets/overlayTheme.ts'
import { PIER_STYLES, structures } from '../../assets/structures.ts'
import type { Point } from '../../basics/route.ts'
import { worldTuning } from '../../game/data/worldTuning.ts'
import {
  animals,
  beachGames,
  boats,
  gullFlocks,
  gulls,
  pedestrians,
  placedVehicles,
  schools,
  traffic,
  trains,
  vendors,
} from '../../game/figures.ts'
import { dayCycle, setDayCycle } from '../../game/sky/sky.ts'
import { addFloat, type Barrier, newCrossing, state } from '../../game/state.ts'
import { newPerson } from '../../game/town/person.ts'
import { createWorld } from '../../world/createWorld.ts'
import { setWorld } from '../../world/current.ts'
import type { Manifest } from '../../world/manifestTypes.ts'
import type { TileFile } from '../../world/tileTypes.ts'
import { drawing } from './drawing.ts'
import { render, screenLayers, worldSections } from './frame.ts'
import { materials } from './palettes.ts'
import { computeView } from './view.ts'

const pier = {
  id: 'muelle',
  name: 'Muelle',
  pts: [21300, 15000, 21420, 15000],
  w: 40,
  style: 'concrete',
  surface: 'bridge',
  seaEnd: 'last',
}
/** A place away from all streets. */
const field = { x: 20700, y: 14600 }
const ferry = { id: 'barca', name: 'Barca', berth: [field.x + 195, field.y] as [number, number], ang: 0, route: [0, 0, 0, 900] }
/** A sign as a newer map editor may place it: the game has no drawing for it. */
const unknownSign = { kind: 'unknown', ang: 0, ...field }
const manifest: Manifest = { ...fixtureManifest, piers: [pier], ferries: [ferry], signs: [unknownSign] }

beforeAll(installCanvasTypes)
beforeEach(() => {
  Object.assign(state, {
    running: true,
    attract: false,
    weather: 'sunny',
    floats: [],
    particles: [],
    barriers: [],
    crossing: newCrossing(),
  })
})

async function paintedAt(x: number, y: number, grown: Partial<TileFile> = {}) {
  const index = fixtureTileIndex()
  const load = async (tc: number, tr: number) => ({ ...(await index.load(tc, tr)), ...(tc === 10 && tr === 7 ? grown : {}) })
  const world = createWorld(manifest, { ...index, load })
  setWorld(world)
  await world.ready(x, y, 800, 450)
  const recording = recordingContext()
  drawing.currentContext = recording.ctx
  state.cam = { x, y, shake: 0, zoom: 2, vw: 800, vh: 450 }
  render(1, computeView())
  recording.finish()
  return recording.calls.flatMap(withItsPicture)
}

/** The calls behind a drawn picture: those that painted it since anything was last copied over it. */
function withItsPicture(call: DrawCall): DrawCall[] {
  const { recording } = (call.args[0] ?? {}) as { recording?: RecordingContext }
  if (!recording?.calls) return [call]
  const shown = recording.calls.slice(
    Math.max(
      0,
      recording.calls.findLastIndex(({ composite }) => composite === 'copy'),
    ),
  )
  return [...shown.flatMap(withItsPicture), call]
}

const layers = [...Object.values(worldSections).flat(), ...screenLayers]

test.each([
  ['the menus', { attract: true }],
  ["a stage's brief", { running: false }],
])('behind %s nobody plays', (_, screen) => {
  const shown = () => layers.filter(({ when }) => !when || when()).map(({ name }) => name)
  state.crossing.active = true
  const inRun = shown()
  Object.assign(state, screen)
  const inMenus = new Set(shown())
  expect(inRun.filter((name) => !inMenus.has(name))).toEqual([
    'wake of the player',
    'where the customer waits',
    'coins',
    'waiting customer',
    'player',
    'what the player passes behind',
    'gull blind',
    'speed lines',
    'minimap',
    'compass',
    'crossing card',
  ])
})

test('a street by day: houses in the colours of their trade, piers over them, one light wash over all, the needle, and texts', async () => {
  addFloat(21150, 14950, '+5', '#ffee00')
  state.nextKiosk = manifest.landmarks[0]
  const calls = await paintedAt(21150, 14980)
  const first = (ink: string) => calls.findIndex(({ fill }) => fill === ink)
  const order = [
    '#5fb0d6',
    '#8c4a3a',
    PIER_STYLES.concrete.deck,
    materials.weather.sunny.tint,
    overlayTheme.compass.needle.idle,
    '#ffee00',
  ].map(first)
  expect(order).not.toContain(-1)
  expect(order).toEqual(order.toSorted((a, b) => a - b))
})

const walker = () => void pedestrians.push(newPerson('stroll', [], { ...field, ang: 0, hue: 28, ph: 0 }))
const car = () => void placedVehicles.push({ ...field, ang: 0, color: '', roof: '', w: 23, h: 12, kind: 'car', vehicleKey: '' })
const rail = { pts: [], cum: [], len: 0 }
const train = () => void trains.push({ ...field, taken: [], cars: [{ ...field, ang: 0, w: 40, h: 14 }], rail, s: 0, dir: 1, v: 0 })
const player = () => void Object.assign(state.p, field)

test('whoever and whatever lives around the player is drawn at its place', async () => {
  const still = { ang: 0, v: 0, vx: 0, vy: 0, ph: 0, hue: 0 }
  const body = { ...still, color: '', roof: '', w: 23, h: 12, kind: 'car' }
  const things: Record<string, (at: Point) => void> = {
    dog: (at) => animals.push({ ...still, ...at, pause: 0, cat: false }),
    ball: (at) => beachGames.push({ ...at, r: 90, ball: { ...still, ...at } }),
    boat: (at) => boats.push({ ...still, ...at, kind: 'panga', wake: 0 }),
    flock: (at) => gullFlocks.push({ ...still, ...at, r: 54, birds: [{ dx: 0, dy: 0, ph: 0, lift: 0 }], spooked: 0 }),
    gull: (at) => gulls.push({ ...still, ...at }),
    person: (at) => pedestrians.push(newPerson('stand', undefined, at)),
    parked: (at) => placedVehicles.push({ ...body, ...at, vehicleKey: '' }),
    fish: (at) => schools.push({ ...still, ...at, r: 46, fleet: [], taken: false }),
    car: (at) => traffic.push({ ...body, ...at, route: { points: [], next: 0, loops: false } }),
    train: (at) => trains.push({ ...at, taken: [], cars: [{ ...at, ang: 0, w: 40, h: 14 }], rail, s: 0, dir: 1, v: 0 }),
    vendor: (at) => vendors.push({ ...still, ...at }),
    coin: (at) => state.arcadeCoins.push({ ...at, t: 0 }),
  }
  const places = [...Object.keys(things), 'ferry'].map((name, n) => {
    const x = 30 * n - 165
    things[name]?.({ x: field.x + x, y: field.y })
    return { name, x: 400 + 2 * x }
  })
  const calls = await paintedAt(field.x, field.y)
  for (const list of [animals, beachGames, boats, gullFlocks, gulls, pedestrians, placedVehicles, schools, traffic, trains, vendors])
    list.length = 0
  state.arcadeCoins = []
  const isDrawn = (x: number) => calls.some(({ transform: [, , , , e, f] }) => Math.hypot(e - x, f - 225) < 15)
  expect(places.filter(({ x }) => !isDrawn(x)).map(({ name }) => name)).toEqual([])
})

test.each<[string, () => void, (y: number) => Partial<TileFile>, number[]]>([
  ['a walker is hidden by a tree', walker, (y) => ({ trees: [{ ...field, y, s: 1 }] }), [1]],
  ['a walker is hidden by a palm', walker, (y) => ({ palms: [{ ...field, y, s: 1, sway: 0 }] }), [1]],
  ['a car shows through the leaves of a tree', car, (y) => ({ trees: [{ ...field, y, s: 1 }] }), [0.5]],
  ['a car is hidden by the head of a lamp', car, (y) => ({ lamps: [{ ...field, y, ang: 0, type: 'warm' }] }), [1]],
  ['a train is hidden by the head of a lamp', train, (y) => ({ lamps: [{ ...field, y, ang: 0, type: 'warm' }] }), [1]],
  ['the player shows through the leaves of a palm', player, (y) => ({ palms: [{ ...field, y, s: 1, sway: 0 }] }), [0.3]],
  // Each tree first clears the part of the other that it hides.
  [
    'the player shows through two trees as through one',
    player,
    (y) => ({ trees: [0, 1].map((aside) => ({ x: field.x + aside, y, s: 1 })) }),
    [1, 0.3, 1, 0.3, 1],
  ],
])('%s, but only if it stands before them', async (_, come, grown, alphas) => {
  const coversAt = async (y: number) => {
    pedestrians.length = placedVehicles.length = trains.length = 0
    // This begins a new run, or the pictures of the last one would be shown.
    state.p = { ...state.p, x: 0, y: 0 }
    come()
    const calls = await paintedAt(field.x, field.y, grown(y))
    // Covers are drawn with nine arguments, since only a part of their picture is shown.
    return calls.filter(({ name, args }) => name === 'drawImage' && args.length === 9).map(({ alpha }) => alpha)
  }
  expect(await coversAt(field.y + 12)).toEqual(alphas)
  expect(await coversAt(field.y - 12)).toEqual([])
})

test.each([
  [20400, 'COPALUZ'],
  [23000, 'CEVICHE'],
])('the kiosk at x %i says what it sells', async (x, dish) => {
  const calls = await paintedAt(x, 14990)
  expect(calls.filter(({ name }) => name === 'fillText').map(({ args }) => args[0])).toContain(dish)
})

test.each<[string, Barrier, string]>([
  ['opened by a level', { district: 'este', x: 22004, requiredStage: 2 }, 'NIVEL 2'],
  ['not built yet', { district: 'este', mvp: true, x0: 22004, x1: 30000, y0: 0, y1: 40000 }, 'PRÓXIMAMENTE'],
])('a street into a district %s is taped off, and a sign says why', async (_, barrier, reason) => {
  state.barriers = [barrier]
  const calls = await paintedAt(22004, 15000)
  const { cone, signBg } = materials.streets.barrier
  const cones = calls.filter(({ name, fill }) => name === 'fill' && fill === cone)
  expect(cones.map(({ transform }) => transform.slice(4))).toEqual([
    [400, 225],
    [400, 225],
  ])
  const sign = calls.slice(calls.findIndex(({ fill }) => fill === signBg)).filter(({ name }) => name === 'fillText')
  expect(sign.slice(0, 3).map(({ args }) => args[0])).toEqual(['BLOQUEADO', 'ESTE', reason])
})

test('a beach that leads into a closed district is taped off, too', async () => {
  state.barriers = [{ district: 'este', x: 23000, requiredStage: 2 }]
  const cones = (await paintedAt(23000, 15500)).filter(({ name, fill }) => name === 'fill' && fill === materials.streets.barrier.cone)
  expect(cones.map(({ transform }) => transform.slice(4))).toEqual([
    [400, 225],
    [400, 225],
  ])
})

test("a closed district's sign stands below the street when the cards would hide it above", async () => {
  state.barriers = [{ district: 'este', x: 22004, requiredStage: 2 }]
  const signAt = async (cameraY: number) => {
    const sign = (await paintedAt(22004, cameraY)).find(({ fill }) => fill === materials.streets.barrier.signBg)!
    return Math.sign((sign.args[1] as number) - 15000)
  }
  expect([await signAt(15000), await signAt(15060)]).toEqual([-1, 1])
})

test('a street by night: windows shine, and the tint has holes where lamps stand', async () => {
  state.weather = 'night'
  const calls = await paintedAt(20530, 14980)
  const step = (test: (call: DrawCall) => boolean) => calls.findIndex(test)
  const order = [
    step(({ fill }) => fill === structures.building.inks.windowsNight),
    step(({ name, composite }) => name === 'drawImage' && composite === 'destination-out'),
    step(({ name, fill }) => name === 'fillRect' && String(fill).startsWith('rgba(10,10,30,')),
    step(({ name, composite }) => name === 'drawImage' && composite === 'lighter'),
  ]
  expect(order).not.toContain(-1)
  expect(order).toEqual(order.toSorted((a, b) => a - b))
})

/** The alpha of each layer of darkness, of the night or of a storm. */
const washes = (calls: DrawCall[]) =>
  calls.flatMap(({ name, fill }) => {
    const [, darkness] = (name === 'fillRect' && /^rgba\(.+,(0\.\d{3})\)$/.exec(String(fill))) || []
    return darkness ? Number(darkness) : []
  })

test('a night without lamps is one wash of the tint, and brighter under the full moon', async () => {
  state.weather = 'night'
  const [dark, ...more] = washes(await paintedAt(40000, 30000))
  dayCycle.days = worldTuning.tide.moonDays / 2
  const [bright, ...others] = washes(await paintedAt(40000, 30000))
  dayCycle.days = 0
  expect([...more, ...others]).toEqual([])
  expect(bright).toBeGreaterThan(0.1)
  expect(bright).toBeLessThan(0.8 * dark)
})

test('dark corners come with the dusk, and leave the lamps bright', async () => {
  const { outer } = overlayTheme.palette.vignette
  const isCorners = ({ fill }: DrawCall) => !!(fill as { stops?: unknown[][] }).stops?.some(([, ink]) => ink === outer)
  const corners = []
  for (const hour of [0.5, 0.57, 0.65]) {
    setDayCycle(true, hour)
    const calls = await paintedAt(20530, 14980)
    // The dark corners are drawn into the darkness between the lamps.
    const laid = calls[calls.findIndex(isCorners) + 1]
    corners.push(calls.some(isCorners) && [laid.composite, laid.alpha])
  }
  setDayCycle(false)
  expect(corners).toEqual([false, ['destination-in', expect.closeTo(0.5, 1)], ['destination-in', 1]])
})

const rain = `rgb(${overlayTheme.weather.rain.rgb})`

test('a gathering storm darkens the whole street at once, and brings rain', async () => {
  const darkness = async (storm: number) => {
    dayCycle.storm = storm
    const calls = await paintedAt(20530, 14980)
    dayCycle.storm = 0
    expect(calls.some(({ stroke }) => stroke === rain)).toBe(storm > 0)
    return washes(calls).at(-1)!
  }
  await darkness(0)
  const half = await darkness(0.5)
  expect(half).toBeGreaterThan(0.1)
  expect(await darkness(0.75)).toBeGreaterThan(1.2 * half)
})

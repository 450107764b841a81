import { beforeAll, beforeEach, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../../test/fixtureWorld.ts'
import { installCanvasTypes, type RecordingContext, recordingContext } from '../../../../test/recordingContext.ts'
import { newCrossing, state } from '../../../game/state.ts'
import { createWorld } from '../../../world/createWorld.ts'
import { setWorld, world } from '../../../world/current.ts'
import type { FileRoad, TileRoad } from '../../../world/tileTypes.ts'
import { drawing, setRenderClock } from '../drawing.ts'
import { minimapBox } from '../overlays/minimap.ts'
import { computeView } from '../view.ts'
import { seeWhoMatters } from './makeWay.ts'
import { namesAlong, paintStreetNames } from './streetNames.ts'

let screen: RecordingContext

beforeAll(installCanvasTypes)
beforeEach(() => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  screen = recordingContext()
  drawing.currentContext = screen.ctx
})

const road = (len: number, traits: Partial<TileRoad> = {}) =>
  ({ name: 'Calle Real', cls: 'residential', w: 41, pts: [0, 0, len, 0], cum: [0, len], len, ...traits }) as TileRoad

const everywhere = { x0: -2000, y0: -200, x1: 4000, y1: 400 }
const placesOf = (roads: TileRoad[]) => namesAlong(roads, everywhere).map(({ text, x, y }) => [text, Math.round(x), Math.round(y)])

test.each<[string, TileRoad[], [string, number, number][]]>([
  ['a street of 1,000 px once', [road(1000)], [['Calle Real', 220, 0]]],
  [
    'a street of 1,200 px twice',
    [road(1200)],
    [
      ['Calle Real', 220, 0],
      ['Calle Real', 1120, 0],
    ],
  ],
  ['two carriageways once', [road(1000), road(1000, { pts: [5, 60, 1005, 60] })], [['Calle Real', 220, 0]]],
  ['a nameless road by its number', [road(300, { name: '', ref: '17' })], [['17', 220, 0]]],
  ['no alley, and no way on foot', [road(199), road(1000, { cls: 'pedestrian' })], []],
  [
    'the shorter of two that cross beside the crossing',
    [road(600, { name: 'Calle 2', pts: [220, -220, 220, 380] }), road(1000)],
    [
      ['Calle Real', 220, 0],
      ['Calle 2', 220, 60],
    ],
  ],
])('names are written along %s', (_, roads, names) => {
  expect(placesOf(roads)).toEqual(names)
})

const VIEW_PX = 400

/** The names on the screen and their places. */
function namesAround(x: number) {
  screen.clear()
  paintStreetNames({ x0: x - VIEW_PX / 2, y0: 14900, x1: x + VIEW_PX / 2, y1: 15100 })
  return screen.named('fillText').map(({ args }) => args[1] as number)
}

test('on a ride over the border of two tiles no name comes, goes or moves within the picture', async () => {
  const street = (x0: number, x1: number, y: number, name: string): FileRoad => ({ cls: 'residential', w: 41, pts: [x0, y, x1, y], name })
  const roads: Record<string, FileRoad[]> = {
    // Without an agreement, each tile would write its street's name over the other's.
    '10_7': [street(21500, 21990, 15000, 'Calle Real'), street(21740, 21998, 15020, 'Paseo de los Turistas')],
    '11_7': [street(22010, 22900, 15000, 'Calle Real'), street(22005, 22290, 15040, 'Paseo de los Turistas')],
  }
  const index = fixtureTileIndex()
  const load = async (tc: number, tr: number) => ({ ...(await index.load(tc, tr)), roads: roads[`${tc}_${tr}`] })
  setWorld(createWorld(fixtureManifest, { ...index, load }))
  await world.ready(22000, 15000)
  const ride = Array.from({ length: 80 }, (_, i) => 21400 + 15 * i)
  const seen = new Set(ride.flatMap(namesAround))
  expect(seen.size).toBeGreaterThan(1)
  for (const x of ride) {
    const here = namesAround(x)
    for (const name of seen) if (Math.abs(name - x) < VIEW_PX / 2 + 30) expect(here).toContain(name)
  }
})

test('a name fades softly under who matters, stays where it is, and comes back', async () => {
  await world.ready(21000, 15000)
  Object.assign(state, { attract: false, floats: [], carrying: null, crossing: newCrossing() })
  state.cam = { x: 20300, y: 15000, shake: 0, zoom: 2, vw: 800, vh: 900 }
  const [at] = namesAround(20300)
  let ms = 0
  const alphas = (frames: number) =>
    Array.from({ length: frames }, () => {
      setRenderClock((ms += 16))
      seeWhoMatters(computeView())
      expect(namesAround(20300)).toEqual([at])
      return screen.named('fillText')[0].alpha
    })
  const cam = { ...state.cam }
  const away = () => Object.assign(state, { floats: [], carrying: null, nextKiosk: null, cam, p: { ...state.p, x: 20300, y: 15090 } })
  const map = minimapBox(800)
  const customer = { ...fixtureManifest.customers[0], x: at, y: 15000 }
  const matters: Record<string, () => void> = {
    player: () => Object.assign(state.p, { x: at, y: 15000 }),
    customer: () => void (state.carrying = { kioskId: '', product: 'copaluz', customer, melt: 0, total: 1 }),
    reward: () => void (state.floats = [{ x: at - 60, y: 15000, text: '+1.440 PUNTOS', color: '', t: 0, ttl: 2 }]),
    map: () => void (state.cam = { ...cam, x: at - (map.x - 400) / 2, y: 15000 - (map.y - 450) / 2 }),
    compass: () =>
      Object.assign(state, { nextKiosk: fixtureManifest.landmarks[0], cam: { ...state.cam, x: at, y: 15000 + (450 - 92) / 2 } }),
  }
  for (const [who, come] of Object.entries(matters)) {
    away()
    expect(alphas(90).at(-1), who).toBe(1)
    come()
    const fading = alphas(30)
    expect(fading.at(-1), who).toBeLessThan(0.3)
    for (const [i, alpha] of fading.entries()) expect((fading[i - 1] ?? 1) - alpha).toBeLessThan(0.1)
    // The name returns slowly, since something else may come at once and it shouldn't blink.
    away()
    expect(alphas(18).at(-1), who).toBeLessThan(0.5)
  }
})

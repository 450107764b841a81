import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../../test/fixtureWorld.ts'
import { installCanvasTypes, type RecordingContext, recordingContext } from '../../../../test/recordingContext.ts'
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { channelOf } from '../../../game/crossing/channel.ts'
import { playerSettings } from '../../../game/data/playerSettings.ts'
import { ferryList } from '../../../game/drive/ferries.ts'
import { newCrossing, state } from '../../../game/state.ts'
import { createWorld } from '../../../world/createWorld.ts'
import { setWorld, world } from '../../../world/current.ts'
import { drawing, setRenderClock } from '../drawing.ts'
import { letPicturesGo } from '../keep.ts'
import { drawCompass } from './compass.ts'
import { drawCrossingCard } from './crossingCard.ts'
import { drawMinimap, minimapBox } from './minimap.ts'
import { drawPoiDebugLabels, drawPoiNames } from './placeNames.ts'
import { glassAlpha } from './seeThrough.ts'
import { paintTownMap } from './townMap.ts'

const pois = [
  { x: 21000, y: 15000, name: 'Soda Ana', cat: 'amenity=restaurant' },
  { x: 21120, y: 15000, name: 'Bar Beto', cat: 'somewhere=else' },
]

let recording: RecordingContext

beforeAll(installCanvasTypes)
beforeEach(() => {
  setWorld(createWorld({ ...fixtureManifest, pois }, fixtureTileIndex()))
  recording = recordingContext()
  drawing.currentContext = recording.ctx
  Object.assign(state.cam, { vw: 800, vh: 450, zoom: 2, rot: 0 })
})

test.each([
  { away: [200, 0], turned: 0, dot: [33, 0] },
  { away: [1000, 0], turned: 0, dot: [67, 0] },
  { away: [0, -1000], turned: Math.PI / 2, dot: [67, 0] },
])('a customer at $away shows at $dot on a map turned by $turned, and the player looks ahead', ({ away: [dx, dy], turned, dot }) => {
  const { p, cam } = state
  cam.rot = turned
  p.a = 0.5
  const customer = { ...fixtureManifest.customers[0], x: p.x + dx, y: p.y + dy }
  state.carrying = { kioskId: '', product: 'copaluz', customer, melt: 0, total: 1 }
  drawMinimap(800, 450, 0)
  recording.finish()
  const target = recording.named('fill').findIndex(({ fill }) => fill === overlayTheme.palette.minimap.target)
  expect(target).toBeGreaterThanOrEqual(0)
  const [x, y] = recording.named('arc').find(({ args }) => args[2] === overlayTheme.minimap.targetR)!.args as number[]
  expect([Math.round(x - 706), Math.round(y - 94)]).toEqual(dot)
  // The arrow is drawn pointing up.
  expect(recording.named('rotate').at(-1)!.args[0]).toBeCloseTo(0.5 + turned + Math.PI / 2)
})

test.each([
  ['beneath it', 300, 0.4],
  ['at its edge', 210, 0.7],
  ['beside it', 100, 1],
])('the town shows through the map while the customer stands %s', (_, right, alpha) => {
  const { x, y } = state.cam
  const customer = { ...fixtureManifest.customers[0], x: x + right / 2, y: y - 130 / 2 }
  state.carrying = { kioskId: '', product: 'copaluz', customer, melt: 0, total: 1 }
  expect(glassAlpha(minimapBox(800), 800, 450)).toBeCloseTo(alpha, 1)
})

test('a map that no picture can be had for leaves the next frame on the screen', async () => {
  Object.assign(state.p, { x: 21000, y: 15000 })
  await world.ready(21000, 15000)
  letPicturesGo()
  const fail = () => {
    throw new Error('the graphics memory is gone')
  }
  vi.spyOn(OffscreenCanvas.prototype, 'transferToImageBitmap').mockImplementationOnce(fail)
  expect(() => drawMinimap(800, 450, 0)).toThrow('gone')
  expect(drawing.currentContext).toBe(recording.ctx)
})

test.each([
  ['nothing has', () => {}, false],
  ['the player has gone a few metres and nothing', () => void (state.p.x += 20), false],
  ['the player has gone far, which', () => void (state.p.x += 400), true],
  ['a ferry on it has', () => void (ferryList()[0].y += 1), true],
  ['the ground has', () => world.loadTile(11, 7), true],
  ['a new run has begun and nothing', () => void (state.p = { ...state.p }), true],
])('the map is painted anew when %s changed', async (_, change, anew) => {
  setWorld(createWorld({ ...fixtureManifest, ferries: [lancha] }, fixtureTileIndex()))
  Object.assign(state.p, { x: 22000, y: 17000 })
  await world.loadTile(10, 7)
  const strokesOfTown = () => {
    drawMinimap(800, 450, 0)
    const pictures = recording.named('fill').flatMap(({ fill }) => (fill as { picture?: { recording: RecordingContext } }).picture ?? [])
    return pictures.at(-1)!.recording.calls.length
  }
  for (let frame = 0; frame < 60; frame++) {
    setRenderClock(frame)
    strokesOfTown()
  }
  const before = strokesOfTown()
  await change()
  expect(strokesOfTown() > before).toBe(anew)
})

test.each([
  { away: [11, 0], turned: 0, needle: null, label: [] },
  { away: [40, 0], turned: 0, needle: 0, label: ['16 m'] },
  { away: [0, 1236], turned: Math.PI / 2, needle: Math.PI, label: ['494 m'] },
])('the compass leads to a customer at $away on a map turned by $turned', ({ away: [dx, dy], turned, needle, label }) => {
  const { p, cam } = state
  cam.rot = turned
  const customer = { ...fixtureManifest.customers[0], x: p.x + dx, y: p.y + dy }
  state.carrying = { kioskId: '', product: 'copaluz', customer, melt: 0, total: 1 }
  drawCompass(800, 450)
  recording.finish()
  expect(recording.named('rotate')[0]?.args[0] ?? null).toBe(needle)
  expect(recording.named('fillText').map(({ args }) => args[0])).toEqual(label)
})

const lancha = {
  id: 'lancha',
  name: 'Lancha',
  berth: [22000, 17000] as [number, number],
  ang: 0,
  oneWay: true,
  route: [22000, 17000, 23000, 17000],
}
const textsOf = (draw: (width: number, height: number) => void) => {
  recording.clear()
  draw(800, 450)
  recording.finish()
  return recording.named('fillText').map(({ args }) => args[0])
}

test('on the scored crossing the compass counts the gates, and then leads to the far shore', () => {
  setWorld(createWorld({ ...fixtureManifest, ferries: [lancha] }, fixtureTileIndex()))
  Object.assign(state.p, { x: 22030, y: 17000 })
  state.crossing = { ...newCrossing(), active: true, level: true, ferry: 'lancha', s: 30 }
  expect(textsOf(drawCompass)).toEqual(['1/1 · 40 m'])
  channelOf('lancha')!.gates[0].taken = true
  expect(textsOf(drawCompass)).toEqual(['Meta · 388 m'])
  state.crossing = newCrossing()
})

test.each([
  { level: true, card: ['TRAVESÍA DEL ESTERO', '4', '13s', '2/15', 'x3', 'MAREA', 'Bajamar'], hull: 2 },
  { level: false, card: ['TRAVESÍA DEL ESTERO', '4', '13s', 'MAREA', 'Bajamar'], hull: 0 },
])('the card of a crossing with level $level', ({ level, card, hull }) => {
  state.tide = 0.1
  state.crossing = { ...newCrossing(), active: true, level, gates: 15, gateIndex: 2, knocks: 1, streak: 3, fish: 4, t: 12.5 }
  expect(textsOf(drawCrossingCard)).toEqual(card)
  const { hullOk } = overlayTheme.palette.crossing
  expect(recording.calls.filter(({ name, fill }) => name === 'arc' && fill === hullOk)).toHaveLength(hull)
  state.crossing = newCrossing()
})

test.each([
  { place: 'under the map', height: 900, title: [628, 193] },
  { place: 'on the left of a phone, whose brake lies there', height: 390, title: [48, 105] },
])('beside the notch the card of a crossing lies $place', ({ height, title }) => {
  drawing.notch = { left: 20, right: 30 }
  state.crossing = { ...newCrossing(), active: true }
  drawCrossingCard(800, height)
  expect(recording.named('fillText')[0].args.slice(1)).toEqual(title)
  drawing.notch = { left: 0, right: 0 }
  state.crossing = newCrossing()
})

test('the map shows the streets that have arrived, each once, over their casings', async () => {
  const streets = () => {
    recording.clear()
    paintTownMap({ x0: 21500, y0: 14500, x1: 22500, y1: 15500 })
    return recording.named('stroke').map(({ stroke }) => stroke)
  }
  expect(streets()).toEqual([])
  await world.ready(22000, 15000, 1000, 1000)
  expect(streets()).toEqual([overlayTheme.minimap.casing, overlayTheme.minimap.street])
})

test('on the map the way to a kiosk crosses the promenade', () => {
  const box = { x0: 21500, y0: 14500, x1: 22500, y1: 15500 }
  const malecon = [{ ...box, poly: [21500, 14500, 22500, 14500, 22500, 15500], ang: 0, cells: 0 }]
  const kioskPaths = [{ pts: [21900, 14600, 22100, 14900], surface: 'paved' }]
  setWorld(createWorld({ ...fixtureManifest, malecon, kioskPaths }, fixtureTileIndex()))
  paintTownMap(box)
  const promenade = recording.calls.findIndex(({ name, fill }) => name === 'fill' && fill === overlayTheme.minimap.malecon)
  const way = recording.calls.findIndex(({ name, stroke }) => name === 'stroke' && stroke === overlayTheme.minimap.street)
  expect([promenade >= 0, way > promenade]).toEqual([true, true])
})

test('places in view carry their names, unless the player wants none', async () => {
  await world.ready(21000, 15000)
  const view = { x0: 20900, y0: 14900, x1: 21100, y1: 15100 }
  const texts = (draw: typeof drawPoiNames) => {
    recording.clear()
    draw(view)
    recording.finish()
    return recording.named('fillText').map(({ args, fill }) => [args[0], fill])
  }
  expect(texts(drawPoiNames)).toEqual([['Soda Ana', overlayTheme.palette.poi.tagFill]])
  playerSettings.poiNames = false
  expect(texts(drawPoiNames)).toEqual([])
  expect(texts(drawPoiDebugLabels)).toEqual([
    ['Soda Ana', overlayTheme.poiTags.amenity],
    ['Bar Beto', overlayTheme.palette.poi.nameFallback],
  ])
})

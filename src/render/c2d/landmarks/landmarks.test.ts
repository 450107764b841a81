import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../../test/fixtureWorld.ts'
import { installCanvasTypes, type RecordingContext, recordingContext } from '../../../../test/recordingContext.ts'
import { kindsOfThings } from '../../../../tools/art/things.ts'
import { assetCatalogue } from '../../../assets/assetCatalogue.ts'
import { state } from '../../../game/state.ts'
import type { ContentLot } from '../../../services/contentDocument.ts'
import { createWorld } from '../../../world/createWorld.ts'
import { setWorld } from '../../../world/current.ts'
import type { Landmark, Parcel } from '../../../world/manifestTypes.ts'
import { pointInFlatRing } from '../../../world/polygon.ts'
import type { TileRoad } from '../../../world/tileTypes.ts'
import { drawing } from '../drawing.ts'
import { lampsInView } from '../lamps.ts'
import { drawLotNames } from '../names/lotNames.ts'
import { namesAlong } from '../names/streetNames.ts'
import { drawScene } from '../scenes/drawScene.ts'
import { drawLandmark, propFor } from './landmarks.ts'
import { drawLote, drawLots, drawSponsorPlate } from './parcels.ts'
import { paintSign } from './props.ts'
import { standQuad } from './stadium.ts'

const place = (type: string, more: Partial<Landmark> = {}): Landmark => ({ id: 'l', name: type, x: 0, y: 0, type, district: '', ...more })

const footprint = [0, 0, 100, 0, 100, 60, 0, 60]
const placed = [
  place('lighthouse', {
    rim: [
      [-30, 0],
      [-28, 9],
    ],
  }),
  place('stadium', { footprint, stands: { sides: ['west', 'north'], quads: [] }, towers: { type: 'stadium', inset: 10 } }),
  place('park', { marine: true, pools: [[0, 0]] }),
]
const things = Object.entries(kindsOfThings(placed)).flatMap(([kind, { things }]) =>
  things().map(({ name, draw }) => ({ kind, name, draw })),
)

let recording: RecordingContext
const warned = vi.spyOn(console, 'warn')

beforeAll(installCanvasTypes)
beforeEach(() => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  recording = recordingContext()
  drawing.currentContext = recording.ctx
  state.weather = 'sunny'
  warned.mockClear()
})
afterEach(() => recording.finish())

const texts = () => recording.named('fillText').map(({ args }) => args[0])

test.each(things)('$kind: $name is drawn by day and by night, and leaves the canvas as it was', ({ draw }) => {
  for (const weather of ['sunny', 'night'] as const) {
    state.weather = weather
    recording.ctx.save()
    draw()
    recording.ctx.restore()
  }
  const { lineCap, lineJoin, textBaseline, globalAlpha } = recording.ctx
  expect({ lineCap, lineJoin, textBaseline, globalAlpha }).toEqual({
    lineCap: 'butt',
    lineJoin: 'miter',
    textBaseline: 'alphabetic',
    globalAlpha: 1,
  })
  expect(warned).not.toHaveBeenCalled()
})

test.each([
  [{ type: 'kiosk', product: 'vigoron' }, 'kiosk:vigoron'],
  [{ type: 'kiosk', product: 'copaluz' }, 'kiosk'],
  [{ type: 'hotel', id: 'capitania' }, 'capitania'],
  [{ type: 'constructor' }, undefined],
])('%o is drawn as %s', (landmark, key) => {
  expect(propFor(place(landmark.type, landmark))).toBe(key && assetCatalogue.landmarks[key])
})

test('by night stalls shine as far as their light reaches, and floodlights on the middle of the pitch', () => {
  const landmarks = [place('kiosk', { x: 500, y: 100 }), place('stadium', { footprint, towers: { type: 'stadium', inset: 10 } })]
  setWorld(createWorld({ ...fixtureManifest, landmarks }, fixtureTileIndex()))
  const litIn = (x0: number, x1: number) => lampsInView({ x0, y0: 0, x1, y1: 200 }).map(({ x, y }) => [x, y])
  expect(litIn(600, 700)).toEqual([[500, 125]])
  expect(litIn(0, 50)).toEqual([
    [25, 15],
    [75, 15],
    [25, 45],
    [75, 45],
  ])
})

test.each([
  [60, '60'],
  ['', '40'],
  [undefined, '40'],
])('a speed limit of %o reads %s', (value, text) => {
  paintSign({ kind: 'speed_limit', x: 0, y: 0, value })
  expect(texts()).toEqual([text])
})

test('names from outside draw nothing that they do not name', () => {
  paintSign({ kind: 'constructor', x: 0, y: 0 })
  drawLandmark(place('toString'))
  drawLote({ x: null, y: null, kind: 'store' } as ContentLot)
  expect(recording.named('fillText')).toEqual([])
  expect(() => drawScene(recording.ctx, assetCatalogue, 'valueOf')).toThrow('scene "valueOf" has no parts')
})

const lot = (more: Partial<Parcel>): Parcel => ({
  ...{ id: 'l', name: 'Lote', use: 'lot', poly: [], cx: 50, cy: 40, x0: 0, y0: 0, x1: 100, y1: 80, hw: 50, hh: 40, slot: [20, 20, 40, 20] },
  ...more,
})

test('a lot that draws the building leaves its landmark the name alone', () => {
  const landmark = place('church', { id: 'iglesia', x: 50, y: 60 })
  setWorld(createWorld({ ...fixtureManifest, parcels: [lot({ use: 'church', lm: 'iglesia' })] }, fixtureTileIndex()))
  drawLandmark(landmark)
  expect(texts()).toEqual(['IGLESIA'])
  const [pill] = recording.named('fillText')
  expect(pill.args.slice(1)).toEqual([50, -9])
})

test.each([
  [{}, ['LOTE']],
  [{ use: 'toString' }, ['LOTE']],
  [{ whole: true as const }, []],
  [{ use: 'park', decor: false }, []],
])('a lot with %o shows the names %o', (more, names) => {
  setWorld(createWorld({ ...fixtureManifest, parcels: [lot(more)] }, fixtureTileIndex()))
  const view = { x0: 0, y0: 0, x1: 10, y1: 10 }
  drawLots(view)
  drawLotNames(view)
  expect(texts()).toEqual(names)
  expect(recording.named('fill').length > 0).toBe(names.length > 0)
})

test('the name of a church stands below its front, and a street keeps its own name clear of both', () => {
  const church = lot({ use: 'church', name: 'Ermita' })
  setWorld(createWorld({ ...fixtureManifest, parcels: [church] }, fixtureTileIndex()))
  drawLotNames({ x0: 0, y0: 0, x1: 100, y1: 100 })
  const [name] = recording.named('fillText')
  const [, , , , , top] = name.transform
  const bottomOfFront = 40 + (41 * 50) / 60
  expect(top + (name.args[2] as number)).toBeGreaterThan(bottomOfFront + 5)
  const street = { name: 'Calle 1', cls: 'residential', w: 41, pts: [-170, 60, 430, 60], cum: [0, 600], len: 600, bridge: 0 }
  const [{ x }] = namesAlong([street as unknown as TileRoad], { x0: -400, y0: -100, x1: 500, y1: 200 })
  expect(Math.abs(x - 50)).toBeGreaterThan(50 + 26)
})

test('a building keeps within a lot that has no square corners', () => {
  const poly = [0, 0, 100, 0, 0, 80]
  setWorld(createWorld({ ...fixtureManifest, parcels: [lot({ use: 'fuel', poly, cx: 33, cy: 27, hw: 67, hh: 53 })] }, fixtureTileIndex()))
  drawLots({ x0: 0, y0: 0, x1: 100, y1: 100 })
  const [{ args, transform }] = recording.named('strokeRect')
  const [x, y, w, h] = args as number[]
  const [right, bottom] = [transform[4] + x + w, transform[5] + y + h]
  expect(w * h).toBeGreaterThan(100)
  expect(pointInFlatRing(right, bottom, poly)).toBe(true)
})

test.each([
  ['SODA', 'SODA', 7],
  ['HELADERÍA LA ESTRELLA', 'HELADERÍA LA E', 5],
])('the sponsor’s plate of %s reads %s, in letters of %d px that fit on it', (label, text, size) => {
  drawSponsorPlate(lot({}), { label, tone: '' } as ContentLot)
  expect(texts()).toEqual([text])
  expect(recording.named('fillText')[0].font).toContain(`bold ${size}px`)
})

test('a stand’s back lies outside the pitch and is shorter than its front', () => {
  const quad = standQuad(footprint, 'west', { depth: 12, rake: 0.34 })
  expect(quad.map((value) => Math.round(value * 100) / 100)).toEqual([0, 60, 0, 0, -12, 4.08, -12, 55.92])
})

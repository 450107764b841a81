import { beforeAll, beforeEach, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../test/fixtureWorld.ts'
import { installCanvasTypes, type RecordingContext, recordingContext } from '../../../test/recordingContext.ts'
import { PIER_STYLES, structures } from '../../assets/structures.ts'
import { state } from '../../game/state.ts'
import { createWorld } from '../../world/createWorld.ts'
import { setWorld } from '../../world/current.ts'
import type { TileBuilding, TileRoad } from '../../world/tileTypes.ts'
import { drawBridge, drawBridgeTowers } from './bridge.ts'
import { drawBuilding } from './buildings.ts'
import { parseHex } from './colors.ts'
import { drawing } from './drawing.ts'
import { drawFerry } from './ferries.ts'
import { paintLight } from './lamps.ts'
import { namesAlong } from './names/streetNames.ts'
import { materials } from './palettes.ts'
import { drawPier, pierLampPositions } from './piers.ts'
import { paintMalecon } from './promenade.ts'
import { cutToBox } from './shapes.ts'
import { paintStructure } from './structures.ts'

let recording: RecordingContext
beforeAll(installCanvasTypes)
beforeEach(() => {
  state.weather = 'sunny'
  recording = recordingContext()
  drawing.currentContext = recording.ctx
})

const pier = (style: string, ...pts: number[]) => ({ id: style, name: style, pts, w: 40, style, surface: 'bridge', seaEnd: null })
const everywhere = { x0: -1e5, y0: -1e5, x1: 1e5, y1: 1e5 }

test('lamps stand along a pier from side to side, clear of its end', () => {
  expect(pierLampPositions(pier('concrete', 0, 0, 120, 0))).toEqual([
    { x: 24, y: -17, type: 'amber' },
    { x: 70, y: 17, type: 'amber' },
  ])
  expect(pierLampPositions(pier('timber', 0, 0, 120, 0))).toEqual([])
})

test('seams and piles keep their spacing over a bend', () => {
  drawPier(pier('timber', 0, 0, 100, 0, 200, 0), everywhere)
  const xs = (name: string, ink: 'fill' | 'stroke', color?: string) =>
    recording
      .named(name)
      .filter((call) => call[ink] === color)
      .map(({ args, transform }) => Math.round(transform[4] + (args[0] as number)))
  expect(new Set(xs('moveTo', 'stroke', PIER_STYLES.timber.seam).map((x) => x % 12))).toEqual(new Set([0]))
  expect(new Set(xs('fillRect', 'fill', structures.pierDeck.inks.pile).map((x) => x % 34))).toEqual(new Set([10]))
  recording.finish()
})

test.each(Object.keys(PIER_STYLES))('a pier of style %s can be drawn', (style) => {
  drawPier(pier(style, 0, 0, 60, 80), everywhere)
  recording.finish()
})

test('a ramp to the beach darkens with the promenade, and lies along its slabs', () => {
  const square = { x0: 0, y0: 0, x1: 100, y1: 100, poly: [0, 0, 100, 0, 100, 100, 0, 100], ang: 0.5, cells: 0 }
  setWorld(createWorld({ ...fixtureManifest, malecon: [square], piers: [pier('malecon', 50, 130, 50, 100)] }, fixtureTileIndex()))
  state.weather = 'night'
  paintMalecon(everywhere)
  const pieces = recording.named('fill')
  expect(pieces.map(({ fill }) => fill)).toEqual([materials.malecon.band.night.fill, materials.malecon.band.night.fill])
  expect(recording.named('rotate').map(({ args }) => args[0])).toEqual([0.5, 0.5])
})

test.each([
  ['out', true, -132],
  ['back', true, 132],
  ['back', false, -132],
])('a ferry on its way %s, double-ended: %s, shows its name and draws a wake behind it', (phase, doubleEnded, end) => {
  const ferry = { id: 'f', x: 0, y: 0, a: 0, dl: 124, dw: 46, phase, doubleEnded, name: 'Ruta', vesselName: 'Tempisque' }
  drawFerry(ferry as Parameters<typeof drawFerry>[0], everywhere)
  const wake = recording.calls.findIndex(({ name, fill }) => name === 'fill' && fill === structures.ferry.inks.wake)
  const foam = recording.calls.slice(0, wake).filter(({ name }) => name === 'lineTo')
  expect(foam.slice(0, 2).map(({ args, transform }) => transform[0] * (args[0] as number))).toEqual([end, end])
  expect(recording.named('fillText').map(({ args }) => args[0])).toEqual(['TEMPISQUE'])
  recording.finish()
})

test('a misspelt verb is named', () => {
  const paint = () => paintStructure(recording.ctx, [{ shape: 'family', verb: 'pier-saems' }], { X: Number, Y: Number })
  expect(paint).toThrow('unknown structure family verb "pier-saems"')
})

test('a house without colours has a plain wall, a roof and, along its whole width, windows', () => {
  const house = { pts: [0, 0, 40, 0, 40, 30, 0, 30], aabb: { x0: 0, y0: 0, x1: 40, y1: 30 }, color: '', roof: '', wnd: 1 } as TileBuilding
  drawBuilding(house)
  const { shadow, fallback, roof, windowsDay, windowsNight } = structures.building.inks
  expect(recording.named('fill').map(({ fill }) => fill)).toEqual([shadow, fallback, roof, windowsDay])
  recording.clear()
  state.weather = 'night'
  drawBuilding(house)
  expect(recording.named('fill').at(-1)?.fill).toBe(windowsNight)
})

test('a roof in the colour of its wall is darker than the wall', () => {
  const house = { pts: [0, 0, 40, 0, 40, 30, 0, 30], aabb: { x0: 0, y0: 0, x1: 40, y1: 30 }, color: '#e85d75', roof: '#e85d75', wnd: 0 }
  drawBuilding(house as TileBuilding)
  const [, wall, roof] = recording.named('fill').map(({ fill }) => parseHex(String(fill)))
  expect(wall).toEqual([232, 93, 117])
  expect(roof.every((channel, i) => channel < 0.85 * wall[i])).toBe(true)
})

test("a hall's walls stand on its southern sides, as high as its shadow tells, and reach nowhere beyond its outline", () => {
  const hall = {
    pts: [100, 0, 0, 100, 100, 200, 200, 100],
    aabb: { x0: 0, y0: 0, x1: 200, y1: 200 },
    color: '#ffffff',
    roof: '#9e6f4a',
    wnd: 1,
  }
  drawBuilding(hall as TileBuilding)
  const pointsOf = (path: unknown): [number, number][] =>
    (path as { steps: { args: unknown[] }[] }).steps.flatMap(({ args }) =>
      args.length === 2 ? [args as [number, number]] : args.flatMap(pointsOf),
    )
  const [, , ...coats] = recording.named('fill')
  const walls = coats.filter(({ fill }) => fill === hall.color).flatMap(({ args }) => pointsOf(args[0]))
  for (const [x, y] of walls) expect(Math.abs(x - 100) + Math.abs(y - 100)).toBeLessThan(100.01)
  expect(walls.filter(([x]) => Math.round(x) === 100).map(([, y]) => y)).toEqual(expect.arrayContaining([160, 200]))
  expect(Math.min(...walls.map(([, y]) => y))).toBeGreaterThan(70)
})

test('roofs are cut to a slanted outline', () => {
  expect(cutToBox([0, 0, 20, 20, 0, 20], { x0: 0, y0: 0, x1: 20, y1: 10 })).toEqual([0, 10, 0, 0, 10, 10])
  expect(cutToBox([0, 0, 20, 20, 0, 20], { x0: 30, y0: 0, x1: 40, y1: 10 })).toEqual([])
})

test.each([
  ['without a wish', {}, 0.24, 46],
  ['with intensity 0, which counts as none', { intensity: 0 }, 0.24, 46],
  ['too bright and too wide', { intensity: 10, radius: 4000 }, 0.75, 240],
  ['too narrow', { radius: '5' }, 0.24, 10],
])('an editor light %s stays in its limits', (_, options, alpha, radius) => {
  paintLight('neon', 100, 100, { ...options, night: true })
  const [{ args }] = recording.named('createRadialGradient')
  expect(args).toEqual([100, 90, 0, 100, 90, radius])
  const halo = recording.named('fill').at(-1)?.fill as { stops: unknown[] }
  expect(halo.stops[0]).toEqual([0, `rgba(255,224,125,${alpha})`])
})

test('a lamp with a negative intensity has no halo', () => {
  paintLight('warm', 0, 0, { intensity: -1, night: true })
  expect(recording.named('createRadialGradient')).toEqual([])
})

test.each([
  ['south', [57527, 29367, 57431, 28742]],
  ['north', [57431, 28742, 57527, 29367]],
])("the bridge's towers stand astride its way, which begins in the %s", (_, pts) => {
  // The towers' places are given from west to east.
  const bridge = { x0: 57431, x1: 57527, cy: 29002, deckW: 60, towers: [57445, 57513], towerH: 180, pts }
  setWorld(createWorld({ ...fixtureManifest, bridge }, fixtureTileIndex()))
  drawBridge(everywhere)
  // The bridge's sign is the only name: no name of the street lies under the deck.
  const deck = { name: 'Puente colgante', cls: 'bridge', w: 70, pts, cum: [0, 632], len: 632, bridge: 0 } as unknown as TileRoad
  expect(namesAlong([deck], everywhere)).toEqual([])
  expect(recording.named('fillText').map(({ args }) => args[0])).toEqual(['PUENTE', 'MATA LIMÓN'])
  recording.clear()
  drawBridgeTowers({ x0: 57300, y0: 28700, x1: 57700, y1: 29400 })
  const beams = recording.named('fillRect').filter(({ fill }) => fill === structures.bridge.inks.towerCap)
  const ends = beams.map(({ args, transform: [a, b, c, d, e, f] }) => {
    const [x, y, w, h] = args as number[]
    return [y, y + h].map((v) => [Math.round(a * (x + w / 2) + c * v + e), Math.round(b * (x + w / 2) + d * v + f)])
  })
  expect(new Set(ends.map(([one, other]) => JSON.stringify([one, other].sort(([x], [u]) => x - u))))).toEqual(
    new Set(['[[57402,28840],[57488,28827]]', '[[57470,29282],[57556,29269]]']),
  )
  recording.finish()
})

import { beforeAll, beforeEach, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../test/fixtureWorld.ts'
import { installCanvasTypes, type RecordingContext, recordingContext } from '../../../test/recordingContext.ts'
import { state } from '../../game/state.ts'
import { createWorld } from '../../world/createWorld.ts'
import { setWorld } from '../../world/current.ts'
import { drawing, setRenderClock, type ViewRect } from './drawing.ts'
import { drawMosaic, newMosaic } from './mosaic.ts'
import { computeView, deviceMatrix } from './view.ts'

let screen: RecordingContext
let painted: ViewRect[]
const mosaic = () =>
  newMosaic((view) => {
    painted.push(view)
    drawing.currentContext?.fillRect(view.x0, view.y0, 10, 10)
  }, 0)
let now = 0
/** The view for the next frame. */
const viewAt = (x: number, y: number, rot = 0) => {
  setRenderClock(++now)
  state.cam = { x, y, shake: 0, zoom: 2, vw: 800, vh: 450, rot }
  return computeView()
}

beforeAll(installCanvasTypes)
beforeEach(() => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  screen = recordingContext()
  drawing.currentContext = screen.ctx
  painted = []
})

test.each([0, Math.PI / 2, 0.3])('turned by %d, every square lies where its part of the world is', (rotation) => {
  const view = viewAt(21000, 15000, rotation)
  const still = mosaic()
  drawMosaic(still, view, 'day')
  const [a, b, c, d, e, f] = deviceMatrix(view)
  for (const { column, row, picture, view: part } of still.squares.values()) {
    if (!picture) continue
    const side = picture.width
    const x = (part.x0 + part.x1) / 2
    const y = (part.y0 + part.y1) / 2
    expect([a * x + c * y, b * x + d * y]).toEqual([expect.closeTo((column + 0.5) * side, 3), expect.closeTo((row + 0.5) * side, 3)])
  }
  const drawn = screen.named('drawImage').map(({ args }) => args as [ImageBitmap, number, number])
  expect(Math.min(...drawn.map(([, x]) => x))).toBeLessThanOrEqual(0)
  expect(Math.min(...drawn.map(([, , y]) => y))).toBeLessThanOrEqual(0)
  expect(Math.max(...drawn.map(([{ width }, x]) => x + width))).toBeGreaterThanOrEqual(800)
  expect(Math.max(...drawn.map(([{ height }, , y]) => y + height))).toBeGreaterThanOrEqual(450)
  expect([e, f].every(Number.isInteger)).toBe(true)
})

test('standing still paints nothing; driving and dusk paint one square a frame', () => {
  const still = mosaic()
  for (let i = 0; i < 60; i++) drawMosaic(still, viewAt(21000, 15000), 'day')
  const frame = (x: number, key: string) => {
    painted = []
    drawMosaic(still, viewAt(x, 15000), key)
    return painted.length
  }
  expect(frame(21000, 'day')).toBe(0)
  // The camera moves 4 px a frame, 240 px a second.
  expect(Math.max(...Array.from({ length: 300 }, (_, i) => frame(21000 + i * 4, 'day')))).toBe(1)
  expect(frame(22196, 'dusk')).toBe(1)
})

test('night falls on all squares at once, and neither a leap nor a new run leaves any in the old light', () => {
  let light = 'day'
  const still = newMosaic(({ x0, y0 }) => {
    const ctx = drawing.currentContext
    ctx.fillStyle = light
    ctx.fillRect(x0, y0, 10, 10)
  }, 0)
  const lightsShown = (x = 21000) => {
    screen.clear()
    drawMosaic(still, viewAt(x, 15000), light)
    const pictures = screen.named('drawImage').map(({ args }) => args[0] as { recording: RecordingContext })
    return [...new Set(pictures.map(({ recording }) => recording.calls.find(({ name }) => name === 'fillRect')?.fill))].join()
  }
  for (let i = 0; i < 60; i++) lightsShown()
  light = 'night'
  expect([...new Set(Array.from({ length: 60 }, () => lightsShown()))]).toEqual(['day', 'night'])
  light = 'day'
  expect(lightsShown(21200)).toBe('day')
  // A new run begins where the last one ended.
  state.p = { ...state.p }
  light = 'night'
  expect(lightsShown(21200)).toBe('night')
})

test('where nothing is painted nothing is drawn', () => {
  drawMosaic(
    newMosaic(() => {}, 0),
    viewAt(21000, 15000),
    'day',
  )
  expect(screen.named('drawImage')).toEqual([])
})

test('a painter that fails leaves the screen as it was', () => {
  const broken = newMosaic(() => {
    throw new Error('unknown plant')
  }, 0)
  expect(() => drawMosaic(broken, viewAt(21000, 15000), 'day')).toThrow('unknown plant')
  expect(drawing.currentContext).toBe(screen.ctx)
})

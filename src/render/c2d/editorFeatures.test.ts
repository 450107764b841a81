import { beforeAll, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../test/fixtureWorld.ts'
import { installCanvasTypes, recordingContext } from '../../../test/recordingContext.ts'
import { state } from '../../game/state.ts'
import { createWorld } from '../../world/createWorld.ts'
import { setWorld } from '../../world/current.ts'
import type { EditorFeature, XY } from '../../world/manifestTypes.ts'
import { drawing } from './drawing.ts'
import { drawEditorFeatures } from './editorFeatures.ts'
import { materials } from './palettes.ts'

beforeAll(installCanvasTypes)
const view = { x0: 0, y0: 0, x1: 400, y1: 200 }
const square: XY[] = [
  [100, 100],
  [140, 100],
  [140, 148],
  [100, 148],
]
const stand = (properties: Record<string, unknown>): EditorFeature => ({
  id: 'g',
  type: 'grandstand',
  geometry: { kind: 'polygon', points: square },
  properties,
})

function painted(pass: Parameters<typeof drawEditorFeatures>[1], ...editorFeatures: EditorFeature[]) {
  setWorld(createWorld({ ...fixtureManifest, editorFeatures }, fixtureTileIndex()))
  const recording = recordingContext()
  drawing.currentContext = recording.ctx
  drawEditorFeatures(view, pass)
  recording.finish()
  return recording
}

test.each([
  [0, 2],
  ['40', 11],
  [1, 0],
  [undefined, 2],
])('a grandstand of %s rows has %d lines between them', (rows, lines) => {
  expect(painted('elements', stand({ rows })).named('lineTo')).toHaveLength(lines)
})

test('a roofed grandstand covers the player instead', () => {
  const roofed = stand({ roof: true, driveUnder: true })
  expect(painted('elements', roofed).calls).toEqual([])
  state.weather = 'night'
  const { named } = painted('roofs', roofed)
  const [cover, ...more] = named('fill')
  expect(more).toEqual([])
  // A vehicle under the roof can still be made out.
  expect(cover.alpha).toBeGreaterThan(0.7)
  expect(cover.alpha).toBeLessThan(1)
  expect(named('stroke')).toEqual([expect.objectContaining({ stroke: materials.editorFeature.roof.driveUnder, alpha: 1 })])
})

test('a long roof still shows when all of its corners lie far outside the view', () => {
  const points: XY[] = [
    [-600, 80],
    [1000, 80],
    [1000, 120],
    [-600, 120],
  ]
  const lane: EditorFeature = { id: 'r', type: 'covered-lane', geometry: { kind: 'polygon', points }, properties: { roof: true } }
  expect(painted('roofs', lane).named('fill')).toHaveLength(1)
})

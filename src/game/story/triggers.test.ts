import { beforeEach, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../test/fixtureWorld.ts'
import { createWorld } from '../../world/createWorld.ts'
import { setWorld } from '../../world/current.ts'
import type { EditorFeature } from '../../world/manifestTypes.ts'
import { setDayCycle, skyBlend, stepDayCycle } from '../sky/sky.ts'
import { state } from '../state.ts'
import { resetTriggers, updateZonesAndTriggers } from './triggers.ts'

/** A square area of 100 px whose western edge is at x. */
const area = (type: string, x: number, properties: EditorFeature['properties']): EditorFeature => ({
  id: `${type}${x}`,
  type,
  geometry: {
    kind: 'polygon',
    points: [
      [x, 0],
      [x + 100, 0],
      [x + 100, 100],
      [x, 100],
    ],
  },
  properties,
})

function at(x: number) {
  Object.assign(state.p, { x, y: 50, speed: 90 })
  updateZonesAndTriggers()
  return state
}

function play(...editorFeatures: EditorFeature[]) {
  setWorld(createWorld({ ...fixtureManifest, editorFeatures }, fixtureTileIndex()))
  resetTriggers()
}

beforeEach(() => void Object.assign(state, { weather: 'sunny', score: 0, checkpoint: null, districtToast: null }))

test('a zone has its own weather, and gives back the one from outside', () => {
  play(area('weather-zone', 100, { weather: 'storm', weatherIntensity: -2 }), area('weather-zone', 200, { weather: 'night' }))
  expect([0, 150, 250, 350].map((x) => at(x).weather)).toEqual(['sunny', 'storm', 'night', 'sunny'])
  expect([150, 250].map((x) => at(x).weatherIntensity)).toEqual([0, 1])
  state.weather = 'night'
  play(area('weather-zone', 100, undefined))
  expect([150, 250].map((x) => at(x).weather)).toEqual(['sunny', 'night'])
})

test('a zone covers the sky of a running day, which goes on behind it', () => {
  setDayCycle(true, 0.4)
  play(area('weather-zone', 100, { weather: 'night' }))
  at(150)
  expect(skyBlend()).toMatchObject({ from: 'night', k: 0 })
  // The sunset begins.
  stepDayCycle(0.03 * 600)
  expect(at(250).weather).toBe('sunset')
  expect(skyBlend()).toMatchObject({ from: 'sunset', to: 'night' })
  setDayCycle(false)
})

test('a trigger fires on entry, once per run unless told otherwise', () => {
  play(
    area('trigger', 100, { triggerAction: 'score', actionValue: '250' }),
    area('trigger', 300, { triggerAction: 'score', oneShot: false }),
  )
  expect([150, 160, 0, 150].map((x) => at(x).score)).toEqual([250, 250, 250, 250])
  expect([350, 360, 0, 350].map((x) => at(x).score)).toEqual([350, 350, 350, 450])
  resetTriggers()
  expect(at(150).score).toBe(700)
})

test('triggers take the player elsewhere, speak, and remember', () => {
  const spawn: EditorFeature = { id: 'pier', type: 'spawn', geometry: { kind: 'point', point: [900, 70] } }
  play(
    area('trigger', 100, { triggerAction: 'teleport', targetId: 'pier' }),
    area('trigger', 200, { triggerAction: 'teleport', targetId: 'nowhere' }),
    area('trigger', 300, { triggerAction: 'message', actionValue: '¡Hola!' }),
    area('trigger', 400, { triggerAction: 'weather' }),
    spawn,
  )
  expect(at(150).p).toMatchObject({ x: 900, y: 70, speed: 0 })
  expect(at(250).p).toMatchObject({ x: 250, speed: 90 })
  expect(at(350).districtToast).toMatchObject({ name: '¡Hola!', tone: '#f4d77a', t: 0 })
  expect(at(450)).toMatchObject({ weather: 'sunny', checkpoint: { x: 450, y: 50, id: 'trigger400' } })
})

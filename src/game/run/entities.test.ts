import { expect, test } from 'vitest'
import { playIn } from '../../../test/playRun.ts'
import { addFloat, floatOverPlayer, newCrossing, state } from '../state.ts'
import { stepWorldEntities } from './entities.ts'

test('what the player is told travels along, line over line; what was told at a place stays there', async () => {
  await playIn()
  Object.assign(state, {
    floats: [],
    veh: { ...state.veh, w: 18 },
    p: { ...state.p, x: 21000, y: 15000 },
    cam: { ...state.cam, zoom: 2, rot: Math.PI / 2 },
  })
  addFloat(20900, 15000, '+₡10', '#fff')
  for (const text of ['first', 'a', 'b', 'c', 'last']) floatOverPlayer(text, '#fff')
  state.p.y = 15300
  stepWorldEntities(0.1, false)
  // The map is turned, so that west is up on the screen.
  const places = state.floats.map(({ text, x, y }) => [text, Math.round(21000 - x), Math.round(y)])
  expect(places).toEqual([
    ['+₡10', 102, 15000],
    ['a', 26, 15300],
    ['b', 37, 15300],
    ['c', 48, 15300],
    ['last', 15, 15300],
  ])
})

test('on the crossing no more than two texts lie over the way ahead', () => {
  Object.assign(state, { floats: [], won: false, crossing: { ...newCrossing(), active: true } })
  for (const text of ['first', 'second', 'last']) floatOverPlayer(text, '#fff')
  expect(state.floats.map(({ text }) => text)).toEqual(['second', 'last'])
  state.crossing = newCrossing()
})

test('all that the player is told has room on a low screen, also on the way down it', async () => {
  await playIn()
  Object.assign(state, {
    floats: [],
    veh: { ...state.veh, w: 22 },
    p: { ...state.p, x: 21000, y: 15000 },
    cam: { x: 21000, y: 15023, shake: 0, zoom: 2.2, vw: 667, vh: 325, rot: 0 },
  })
  for (const text of ['¡Rico!', '+₡75', '+600', '¡PERFECTO!']) floatOverPlayer(text, '#fff')
  stepWorldEntities(0.1, false)
  const { cam, floats } = state
  const onScreen = floats.map(({ y }) => Math.round(325 / 2 + 2.2 * (y - cam.y)))
  expect(onScreen).toEqual([75, 55, 36, 17])
})

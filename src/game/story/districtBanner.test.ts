import { expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../test/fixtureWorld.ts'
import { createWorld } from '../../world/createWorld.ts'
import { setWorld } from '../../world/current.ts'
import { newRun, state } from '../state.ts'
import { greetDistrict } from './districtBanner.ts'

test('a district greets whoever comes into it, but not at every turn of a street along its border', () => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  Object.assign(state, newRun(), { mode: 'arcade' })
  const greetingAt = (x: number, seconds = 0.1) => {
    Object.assign(state.p, { x, y: 15000 })
    greetDistrict(0)
    const greeting = state.districtToast?.id
    greetDistrict(seconds)
    return greeting
  }
  const [west, east] = [20500, 23500]
  expect([greetingAt(west), greetingAt(east), greetingAt(west), greetingAt(east)]).toEqual([undefined, 'este', undefined, undefined])
  greetingAt(west, 31)
  expect(greetingAt(east)).toBe('este')
})

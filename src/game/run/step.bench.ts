// Measures the steps of a run. Keep them under 0.3 ms here, since a cheap phone has one frame for the step and the picture.
import { bench, describe } from 'vitest'
import { fixtureManifest } from '../../../test/fixtureWorld.ts'
import { playIn } from '../../../test/playRun.ts'
import { boardLancha } from '../crossing/boatTrip.ts'
import { holdKey } from '../drive/controls.ts'
import { ferryList } from '../drive/ferries.ts'
import { probeHull } from '../drive/hull.ts'
import { state } from '../state.ts'
import { Game } from './Game.ts'
import { stepRun } from './step.ts'

const rides = Array.from({ length: 30 }, (_, n) => ({ id: `ride${n}`, name: '', kind: n ? 'cups' : 'dj', x: 30000 + n * 100, y: 15000 }))
const ferries = Array.from({ length: 4 }, (_, n) => ({
  id: `ferry${n}`,
  name: '',
  berth: [22100 + n * 200, 15620] as [number, number],
  ang: 0,
  route: [22100 + n * 200, 15620, 22100 + n * 200, 17420],
}))
const launch = {
  ...ferries[0],
  id: 'launch',
  oneWay: true,
  route: [22100, 17000, 36300, 17000],
  channel: { pitch: 40, hw: [190], off: [0] },
}
await playIn({ attractions: rides, ferries: [...ferries, launch], landmarks: fixtureManifest.landmarks }, { peopled: true })

describe('engine', () => {
  const run = (name: string, x: number, y: number, angle: number) =>
    bench(name, () => stepRun(1 / 60), {
      setup() {
        Game.startExplore({ x, y, angle, weather: 'sunny' })
        holdKey('w', true)
      },
      teardown: () => holdKey('w', false),
    })
  run('a step on the street', 20300, 15000, 0)
  run('a step against the kerb', 21500, 15010, Math.PI / 2)
  run('a step on the beach', 22300, 15500, 0.3)
  bench('a step on the crossing', () => stepRun(1 / 60), {
    setup() {
      Game.startExplore({ weather: 'sunny' })
      boardLancha(ferryList()[4])
    },
  })
  bench('a probe of the hull', () => {
    probeHull(state.p.x, state.p.y)
  })
})

import { afterAll, beforeAll, expect, inject, test } from 'vitest'
import { soundConfig } from '../../src/assets/sounds.ts'
import { vehicleCatalog } from '../../src/assets/vehicles.ts'
import { openGame } from '../pageDriver.js'
import { openStudio } from '../studio.js'

let studio: Awaited<ReturnType<typeof openStudio>>
beforeAll(async () => {
  studio = await openStudio()
})
afterAll(() => studio?.close())

const peak = (samples: number[]) => samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0)

const oneShots = [...Object.keys(soundConfig.recipes), 'combo'].map((name) => ['play', name])
const engines = Object.keys(vehicleCatalog.vehicles).map((vehicle) => ['engine', 1.2, true, vehicle])
const places = [
  ['drift', 1],
  ['fountain', 1],
  ['pool', 1],
  ['dj', 1],
  ['iceCream', true],
]

test.each([
  ...oneShots.map((call) => ({ call, forS: 0, seconds: 2.2 })),
  ...[...engines, ...places].map((call) => ({ call, forS: 0.6, seconds: 1.2 })),
  { call: ['waves', 1], forS: 1, seconds: 12 },
])('$call is heard, never overdriven, and ends in silence', async ({ call, forS, seconds }) => {
  const samples = await studio.render({ calls: [call], forS, seconds })
  expect(peak(samples)).toBeGreaterThan(0.01)
  expect(peak(samples)).toBeLessThan(0.9)
  expect(peak(samples.slice(-2000))).toBeLessThan(0.0005)
})

test('everything at once stays below full scale', async () => {
  const calls = [['engine', 1.2, true, 'turbo'], ...places, ['waves', 1]]
  expect(peak(await studio.render({ calls, forS: 2, seconds: 2.5 }))).toBeLessThan(0.9)
  const turnedDown = await studio.render({ calls: [...calls, ['setVolume', 0]], forS: 2, seconds: 2 })
  expect(peak(turnedDown.slice(44100))).toBeLessThan(0.0005)
})

/** The strongest tone below 500 Hz. Each quarter of a second is looked at separately, since an engine's two waves beat. */
function pitch(samples: number[]) {
  const heard = samples.slice(-88200).filter((_, i) => i % 8 === 0)
  const strength = (hz: number) => {
    let [sum, re, im] = [0, 0, 0]
    heard.forEach((sample, i) => {
      const phase = (2 * Math.PI * hz * i * 8) / 44100
      re += sample * Math.cos(phase)
      im += sample * Math.sin(phase)
      if (i % 1378 === 1377) [sum, re, im] = [sum + Math.hypot(re, im), 0, 0]
    })
    return sum
  }
  const tones = Array.from({ length: 240 }, (_, i) => 20 + 2 * i).map((hz) => ({ hz, strength: strength(hz) }))
  return tones.reduce((best, tone) => (tone.strength > best.strength ? tone : best)).hz
}

test.each([
  ['scooter', 0.5, false, 123],
  ['scooter', 1, false, 178],
  ['scooter', 1, true, 231],
  ['bici', 1, false, 340],
  ['panga', 1, false, 178],
])('the engine of the %s at %s of its speed, boosting %s, hums at %s Hz', async (vehicle, speed, boosting, hz) => {
  const samples = await studio.render({ calls: [['engine', speed, boosting, vehicle]], seconds: 2.6 })
  expect(Math.abs(pitch(samples) - hz)).toBeLessThan(4)
})

/** Adds a meter at the end of the page's audio graph, which `heard()` reads. */
function listen() {
  const connect = AudioNode.prototype.connect as (this: AudioNode, to: AudioNode) => AudioNode
  let ear: AnalyserNode | undefined
  Object.assign(AudioNode.prototype, {
    connect(this: AudioNode, to: AudioNode) {
      if (to instanceof AudioDestinationNode) {
        ear ??= this.context.createAnalyser()
        connect.call(this, ear)
      }
      return connect.call(this, to)
    },
  })
  Object.assign(window, {
    heard() {
      if (ear?.context.state !== 'running') return ear?.context.state ?? 'no graph'
      const samples = new Float32Array(ear.fftSize)
      ear.getFloatTimeDomainData(samples)
      return samples.some((sample) => Math.abs(sample) > 0.0001) ? 'sound' : 'silence'
    },
  })
}

test('the first key opens the sound; behind the menus lies the sea, until it is muted or nobody looks', async () => {
  const { page, errors, advance, close } = await openGame({
    address: inject('address'),
    query: '?editorPlay=1&x=21000&y=15400',
    init: listen,
  })
  const heard = () => page.evaluate('heard()')
  const look = (hidden: boolean) =>
    page.evaluate((hidden) => {
      Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, hidden)
  await advance(0.1)
  expect(await heard()).toBe('no graph')
  await page.keyboard.press('a')
  await expect.poll(heard).toBe('silence')
  await page.keyboard.press('p')
  await expect.poll(heard).toBe('sound')

  await look(true)
  await expect.poll(heard).toBe('suspended')
  await page.keyboard.press('a')
  await new Promise((done) => setTimeout(done, 300))
  expect(await heard()).toBe('suspended')
  await look(false)
  await expect.poll(heard).toBe('sound')

  await page.keyboard.press('p')
  await advance(0.1)
  await page.getByLabel('Silencio').click()
  await page.keyboard.press('p')
  await advance(0.1)
  await expect.poll(heard).toBe('silence')
  await page.keyboard.press('p')
  await look(true)
  await advance(0.1)
  expect(await page.evaluate(() => document.body.dataset.gameScreen)).toBe('paused')
  expect(errors).toEqual([])
  await close()
})

test('a run goes on to its results although the sound fails', async () => {
  const { page, errors, advance, close } = await openGame({ address: inject('address'), query: '?editorPlay=1&x=21000&y=15400' })
  await page.keyboard.press('a')
  await advance(0.1)
  await page.evaluate(() => {
    AudioParam.prototype.setTargetAtTime = () => {
      throw new Error('interrupted')
    }
    window.Game.state.timeLeft = 1
  })
  await advance(1.5)
  expect(await page.locator('.results-page').count()).toBe(1)
  expect(errors).toEqual([])
  await close()
})

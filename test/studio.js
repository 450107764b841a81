// Records the game's sounds faster than they play: the real sound engine runs on an offline audio context.
import { chromium } from 'playwright-core'
import { build } from 'vite'
import { findChromium, root } from '../tools/house.mjs'

const RATE = 44100

/**
 * @typedef {object} Take
 * @property {unknown[][]} calls each a member of SoundEngine and its arguments
 * @property {number} [forS] seconds for which they are made, sixty times each, as a run does; without it they are made once
 * @property {number} seconds of the recording
 */

/** Runs in the page. @param {Take & { rate: number }} take */
async function record({ calls, forS = 0, seconds, rate }) {
  const context = new OfflineAudioContext(1, seconds * rate, rate)
  Object.defineProperty(context, 'state', { value: 'running' })
  window.AudioContext = new Proxy(AudioContext, { construct: () => context })
  /** @type {Record<string, (...args: unknown[]) => void>} */
  // @ts-expect-error: its script put it there
  const engine = window.sound.SoundEngine
  window.dispatchEvent(new KeyboardEvent('keydown'))

  const play = () => {
    for (const [name, ...args] of calls) engine[String(name)](...args)
  }
  play()
  const steps = Math.round(forS * 60)
  for (let i = 1; i <= steps; i++) {
    context.suspend(i / 60).then(() => {
      if (i < steps) play()
      else {
        engine.quiet()
        engine.waves(0)
      }
      context.resume()
    })
  }
  return Array.from((await context.startRendering()).getChannelData(0))
}

export async function openStudio() {
  const bundle = await build({
    configFile: false,
    root,
    logLevel: 'error',
    build: { write: false, lib: { entry: 'src/audio/SoundEngine.ts', formats: ['iife'], name: 'sound' } },
  })
  // @ts-expect-error: one format gives one bundle
  const script = `window.sound = (() => { ${bundle[0].output[0].code}; return sound })()`
  const browser = await chromium.launch({ executablePath: findChromium() })
  const page = await browser.newPage()
  return {
    /** The samples of one take, by an engine of its own. @param {Take} take */
    async render(take) {
      await page.evaluate(script)
      return page.evaluate(record, { ...take, rate: RATE })
    },
    close: () => browser.close(),
  }
}

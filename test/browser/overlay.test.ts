import { join } from 'node:path'
import { build } from 'vite'
import { beforeAll, expect, inject, test } from 'vitest'
import { root } from '../../tools/house.mjs'
import { openGame } from '../pageDriver.js'

const address = inject('address')
const canvases = () => document.querySelectorAll('canvas').length

/** The overlay's script. It's tested alone, since the game has no content for it yet. */
let script = ''
beforeAll(async () => {
  const entry = join(root, 'src/render/webgl/overlay.ts')
  const options = { write: false, minify: false, lib: { entry, formats: ['iife' as const], name: 'overlay' } }
  const result = await build({ configFile: false, root, logLevel: 'error', build: options })
  script = (result as unknown as { output: { code: string }[] }[])[0].output[0].code
})

/** Opens a page of the site without the game, but with a canvas under the overlay. */
async function openOverlay(query = '') {
  const game = await openGame({ address: `${address}privacy/`, query })
  await game.page.evaluate(() => {
    document.body.innerHTML = '<canvas id="game-canvas" style="position: fixed; width: 100%; height: 100%"></canvas>'
    const warnings: string[] = []
    Object.assign(window, { warnings })
    console.warn = (...args: unknown[]) => void warnings.push(args.map(String).join(' '))
  })
  await game.page.addScriptTag({ content: script })
  await game.page.evaluate('overlay.setupRenderers(document.getElementById("game-canvas"))')
  return game
}

/** Draws a frame, adds content and draws another. Returns the canvases before and after, and a world point's place on the screen. */
const putSomething = `(async () => {
  const view = { x: 500, y: 300, zoom: 2, rotation: 0 }
  overlay.renderOverlay(0, view)
  const before = document.querySelectorAll('canvas').length
  const layer = await overlay.overlayLayer('air')
  if (layer) layer.addChild(new layer.constructor())
  await overlay.overlayLayer('over')
  overlay.renderOverlay(0, view)
  const { x, y } = layer?.toGlobal({ x: 510, y: 300 }) ?? {}
  return { before, after: document.querySelectorAll('canvas').length, x, y, touched: document.elementFromPoint(800, 450).id, warnings }
})()`

test('a game at play has one canvas and fetches no script for another', async () => {
  const game = await openGame({ address, query: '?editorPlay=1&x=21000&y=15400' })
  await game.advance(2)
  expect(await game.page.evaluate(canvases)).toBe(1)
  const later = await game.page.evaluate(() => {
    const scripts = performance.getEntriesByType('resource').filter(({ name }) => name.endsWith('.js'))
    return scripts.filter(({ name }) => !document.head.innerHTML.includes(new URL(name).pathname))
  })
  expect(later).toEqual([])
  await game.close()
})

test('the first content brings a second canvas, exactly over the game, that lets every touch through', async () => {
  const { page, close } = await openOverlay()
  expect(await page.evaluate(putSomething)).toEqual({ before: 1, after: 2, x: 820, y: 450, touched: 'game-canvas', warnings: [] })
  await close()
})

test('the address can switch it off', async () => {
  const { page, close } = await openOverlay('?canvas=0')
  expect(await page.evaluate(putSomething)).toMatchObject({ before: 1, after: 1, warnings: [] })
  await close()
})

test('without WebGL the game goes on alone and says so once', async () => {
  const { page, close } = await openOverlay()
  await page.evaluate(() => {
    for (const { prototype } of [HTMLCanvasElement, OffscreenCanvas]) {
      const getContext = prototype.getContext as (...args: unknown[]) => unknown
      Object.assign(prototype, {
        getContext(this: unknown, kind: string, ...args: unknown[]) {
          return kind === '2d' ? getContext.call(this, kind, ...args) : null
        },
      })
    }
  })
  const seen = await page.evaluate(putSomething)
  expect(seen).toMatchObject({ before: 1, after: 1, warnings: [expect.stringContaining('canvas2d fallback')] })
  await close()
})

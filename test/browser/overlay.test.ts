import { expect, inject, test } from 'vitest'
import { openGame } from '../pageDriver.js'

const address = inject('address')

/** In the page: a device without WebGL, and a list of its warnings. */
function refuseWebGL() {
  const warnings: string[] = []
  Object.assign(window, { warnings })
  console.warn = (...args: unknown[]) => void warnings.push(args.map(String).join(' '))
  const getContext = HTMLCanvasElement.prototype.getContext as (...args: unknown[]) => unknown
  const refusing = function (this: HTMLCanvasElement, kind: string, ...args: unknown[]) {
    return kind === '2d' ? getContext.call(this, kind, ...args) : null
  }
  const offscreen = OffscreenCanvas.prototype.getContext as (...args: unknown[]) => unknown
  Object.assign(HTMLCanvasElement.prototype, { getContext: refusing })
  Object.assign(OffscreenCanvas.prototype, {
    getContext(this: OffscreenCanvas, kind: string, ...args: unknown[]) {
      return kind === '2d' ? offscreen.call(this, kind, ...args) : null
    },
  })
}

const canvases = () => document.querySelectorAll('canvas').length

test('a second canvas lies over the game and lets every touch through', async () => {
  const game = await openGame({ address, query: '?editorPlay=1&x=21000&y=15400' })
  await game.advance(0.5)
  expect(await game.page.evaluate(canvases)).toBe(2)
  expect(await game.page.evaluate(() => document.elementFromPoint(800, 450)?.id)).not.toBe('landmarks-canvas')
  expect(game.errors).toEqual([])
  await game.close()
})

test('the address can switch it off', async () => {
  const game = await openGame({ address, query: '?editorPlay=1&x=21000&y=15400&canvas=0' })
  await game.advance(0.5)
  expect(await game.page.evaluate(canvases)).toBe(1)
  await game.close()
})

test('without WebGL the game goes on alone and says so once', async () => {
  const game = await openGame({ address, query: '?editorPlay=1&x=21000&y=15400', init: refuseWebGL })
  await game.advance(0.5)
  await expect.poll(() => game.page.evaluate(canvases)).toBe(1)
  await game.advance(0.5)
  const warnings = await game.page.evaluate(() => (window as unknown as { warnings: string[] }).warnings)
  expect(warnings.filter((text) => text.includes('canvas2d fallback'))).toHaveLength(1)
  expect(game.errors).toEqual([])
  await game.close()
})

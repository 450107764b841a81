import { expect, inject, test } from 'vitest'
import { openGame } from '../pageDriver.js'

/** The picture's colours on a coarse grid. Read from a small copy, or the browser would move the game's own canvas. */
function colours() {
  const copy = new OffscreenCanvas(32, 18)
  const ctx = copy.getContext('2d') as OffscreenCanvasRenderingContext2D
  ctx.drawImage(document.getElementById('game-canvas') as HTMLCanvasElement, 0, 0, 32, 18)
  return [...ctx.getImageData(0, 0, 32, 18).data]
}

test('the town comes back after the phone has taken the graphics memory away', async () => {
  const { page, errors, advance, close } = await openGame({
    address: inject('address'),
    query: '?editorPlay=1&x=21000&y=15400',
    graphics: true,
    width: 640,
    height: 360,
  })
  await advance(1, 20)
  await page.evaluate(() => {
    Object.assign(window.Game.state, { weather: 'night', paused: true })
    document.getElementById('game-canvas')?.addEventListener('contextrestored', () => Object.assign(window, { restored: true }))
  })
  // The whole town takes on its new light first.
  await advance(2, 20)
  const before = await page.evaluate(colours)
  const browser = await page.context().browser()!.newBrowserCDPSession()
  await browser.send('Browser.crashGpuProcess').catch(() => {})
  // A player sees frames meanwhile, and painters paint.
  await expect.poll(() => advance(0.05).then(() => page.evaluate('window.restored'))).toBe(true)
  await advance(0.5, 20)
  const after = await page.evaluate(colours)
  const changed = after.filter((value, i) => Math.abs(value - before[i]) > 12).length / after.length
  expect(changed).toBeLessThan(0.02)
  expect(errors).toEqual([])
  await close()
})

import { expect, inject, test } from 'vitest'
import { openGame } from '../pageDriver.js'

/** The picture's colours on a coarse grid. They are read from a copy, or the browser would move the game's own canvas. */
function colours() {
  const copy = new OffscreenCanvas(32, 18)
  const ctx = copy.getContext('2d') as OffscreenCanvasRenderingContext2D
  ctx.drawImage(document.getElementById('game-canvas') as HTMLCanvasElement, 0, 0, 32, 18)
  return [...ctx.getImageData(0, 0, 32, 18).data]
}

// Safari empties pictures while the page is hidden, without an event.
test('the town is painted anew when the page shows again', async () => {
  const { page, advance, close } = await openGame({
    address: inject('address'),
    query: '?editorPlay=1&x=21000&y=15400',
    init: () => {
      const { prototype } = OffscreenCanvas
      const { transferToImageBitmap } = prototype
      const pictures: ImageBitmap[] = []
      Object.assign(window, { pictures })
      prototype.transferToImageBitmap = function () {
        const picture = transferToImageBitmap.call(this)
        pictures.push(picture)
        return picture
      }
    },
  })
  const paintsNow = async () => {
    const before = await page.evaluate('pictures.length')
    await advance(0.1, 10)
    return (await page.evaluate('pictures.length')) !== before
  }
  await page.evaluate(() => window.Game.pause())
  await advance(5, 10)
  expect(await paintsNow()).toBe(false)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  // The memory of the old pictures is freed at once.
  expect(await page.evaluate('pictures.filter(({ width }) => width).length')).toBe(0)
  expect(await paintsNow()).toBe(true)
  await close()
})

test('the town comes back after the phone has taken the graphics memory away', async () => {
  const { page, advance, close } = await openGame({
    address: inject('address'),
    query: '?editorPlay=1&x=21000&y=15400',
    graphics: true,
    width: 640,
    height: 360,
  })
  // This happens before the first frame, so that the whole town has the same light.
  await page.evaluate(() => {
    window.Game.state.weather = 'night'
    document.getElementById('game-canvas')?.addEventListener('contextrestored', () => Object.assign(window, { restored: true }))
  })
  await advance(3, 10)
  await page.evaluate(() => window.Game.pause())
  await advance(0.1, 10)
  const before = await page.evaluate(colours)
  const browser = await page.context().browser()!.newBrowserCDPSession()
  await browser.send('Browser.crashGpuProcess').catch(() => {})
  // Frames go on meanwhile, as they do for a player.
  await expect.poll(() => advance(0.1, 10).then(() => page.evaluate('window.restored')), { timeout: 30_000 }).toBe(true)
  await advance(0.5, 10)
  const after = await page.evaluate(colours)
  const changed = after.filter((value, i) => Math.abs(value - before[i]) > 12).length / after.length
  expect(changed).toBeLessThan(0.02)
  await close()
})

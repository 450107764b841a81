import { expect, inject, test } from 'vitest'
import { openGame } from '../pageDriver.js'

test('the parent window, and nobody else, opens the live controls', async () => {
  const game = await openGame({ address: inject('address'), query: '?editorPlay=1&x=21000&y=15400' })
  const { page } = game
  await game.advance(0.1)
  const panel = page.locator('.twk-panel')
  // This page has no host, so it's its own parent. Messages from the frame inside it have to be ignored.
  await page.evaluate(() => {
    const heard: unknown[] = []
    Object.assign(window, { heard })
    window.addEventListener('message', ({ data }) => heard.push(data))
    const stranger = document.createElement('iframe')
    stranger.srcdoc = '<script>parent.postMessage({ type: "__activate_edit_mode" }, "*")</script>'
    document.body.append(stranger)
  })
  await expect.poll(() => page.evaluate('heard.length')).toBe(1)
  await game.advance(0.1)
  expect(await panel.count()).toBe(0)
  await page.evaluate(() => window.postMessage({ type: '__activate_edit_mode' }, '*'))
  await expect.poll(() => page.evaluate('heard.length')).toBe(2)
  await game.advance(0.6)
  expect(await panel.textContent()).toContain('16.7 ms · 60 FPS')

  const weather = () => page.evaluate(() => window.Game.state.weather)
  const before = await weather()
  await page.keyboard.press('p')
  await game.advance(0.1)
  expect([await panel.count(), await weather()]).toEqual([1, before])
  await page.getByLabel('Clima').selectOption('Tormenta')
  expect(await weather()).toBe('storm')
  await expect.poll(() => page.evaluate('heard.at(-1)')).toEqual({ type: '__edit_mode_set_keys', edits: { weather: 'storm' } })

  // The panel stays inside the window, even if it's dragged beyond.
  await page.mouse.move(1400, 0)
  const box = (await panel.boundingBox())!
  await page.mouse.move(box.x + 60, box.y + 12)
  await page.mouse.down()
  await page.mouse.move(-500, -500)
  await page.mouse.up()
  expect((await panel.boundingBox())!.x).toBe(16)
  await page.getByLabel('Close tweaks').click()
  await game.advance(0.1)
  expect(await panel.count()).toBe(0)
  expect(game.errors).toEqual([])
  await game.close()
})

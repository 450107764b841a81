import { expect, inject, test } from 'vitest'
import { openGame } from '../pageDriver.js'

test('after one visit the game starts without a network, with the streets that were loaded', async () => {
  const { page, close } = await openGame({ address: inject('address'), realTime: true })
  const lighthouseStored = () => page.evaluate(async () => !!(await caches.match('/tiles/9_7.json', { ignoreVary: true })))
  await expect.poll(lighthouseStored, { timeout: 30_000 }).toBe(true)
  await page.context().setOffline(true)
  await page.goto(`${inject('address')}?editorPlay=1&x=19300&y=15400`)
  const lighthouseThere = () => page.evaluate('globalThis.WORLD2D?.tileResident(19300, 15400)')
  await expect.poll(lighthouseThere, { timeout: 30_000 }).toBe(true)
  await close()
})

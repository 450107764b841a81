import { inject, test } from 'vitest'
import { openGame } from '../pageDriver.js'

test('after one visit the game starts without a network, with the streets that were loaded', async () => {
  const { page, close } = await openGame({ address: inject('address'), realTime: true })
  await page.waitForFunction(() => caches.match('/tiles/9_7.json', { ignoreVary: true }))
  await page.context().setOffline(true)
  await page.goto(`${inject('address')}?editorPlay=1&x=19300&y=15400`)
  await page.waitForFunction(() =>
    (window as unknown as { WORLD2D: { tileResident(x: number, y: number): boolean } }).WORLD2D?.tileResident(19300, 15400),
  )
  await close()
})

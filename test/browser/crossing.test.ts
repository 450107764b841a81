import { expect, inject, test } from 'vitest'
import { driveKeys } from '../../src/assets/keys.ts'
import { openGame } from '../pageDriver.js'
import { installPilot } from './pilot.ts'

const phone = { address: inject('address'), width: 844, height: 390, storage: { copaluz_intro_seen_v1: '1' } }
const FAR_SHORE = 13500

type Game = Awaited<ReturnType<typeof openGame>>
const screenOf = ({ page }: Game) => page.evaluate(() => document.body.dataset.gameScreen)

async function press(game: Game, ...keys: string[]) {
  for (const key of keys) {
    await game.page.keyboard.press(key)
    await game.advance(0.2, 20)
  }
}

/** Puts the boat `s` px along the route, which saves the test minutes. */
const skipTo = ({ page }: Game, s: number) =>
  page.evaluate((s) => {
    const { state, crossingLaneAt } = window.Game
    const { x, y, a } = crossingLaneAt('pitahaya', s)!
    Object.assign(state.p, { x, y, a, prevX: x, prevY: y })
  }, s)

/** Goes from the title to the card of the last stage. */
async function openLastStage(game: Game) {
  await game.advance(6, 20)
  await press(game, 'Enter', ...Array(7).fill('ArrowRight'))
  return game.page.locator('.hero-meta').innerText()
}

test('the last stage crosses the estuary in the first boat, and keeps its best results', async () => {
  const game = await openGame(phone)
  const { page } = game
  expect(await openLastStage(game)).toMatch(/15 boyas.*Soleado/s)
  await press(game, 'Enter', 'Enter')
  expect(await page.locator('.brief-condition').textContent()).toBe('Bajamar despejada')
  await press(game, 'Enter')
  await page.evaluate(installPilot, driveKeys)
  await page.evaluate(() => window.sail(() => window.Game.state.crossing.gateIndex > 1))
  await skipTo(game, FAR_SHORE)
  await page.evaluate(() => window.sail(() => window.Game.state.over))
  await game.advance(0.3)
  expect(await page.locator('.results-page h2').textContent()).toBe('¡NIVEL 8 COMPLETADO!')
  expect(await page.locator('.results-stats').innerText()).toMatch(/Boya\s+\d+\/15/)

  await page.reload()
  expect(await openLastStage(game)).toContain('Atardecer')
  const { crossings, clearedStages } = await page.evaluate(() => JSON.parse(localStorage.getItem('copaluz_progress_v1')!))
  expect(clearedStages).toEqual(['s8'])
  expect(crossings.s8).toEqual({ runs: 1, bestTime: expect.any(Number), bestFish: expect.any(Number), bestStreak: expect.any(Number) })
  expect(game.errors).toEqual([])
  await game.close()
})

test('whoever stops at the launch can cross, drive on over there, and come home', async () => {
  const game = await openGame({ ...phone, query: '?editorPlay=1&x=24644&y=13994' })
  const { page } = game
  await game.advance(1)
  expect(await screenOf(game)).toBe('lanchapick')
  expect(await page.locator('.shell-nav .btn').first().textContent()).toBe('← Volver')
  await press(game, 'Enter')
  expect(await page.evaluate(() => window.Game.state.vehicleKey)).toBe('panga')

  await page.evaluate(installPilot, driveKeys)
  await skipTo(game, FAR_SHORE)
  await page.evaluate(() => window.sail(() => !window.Game.state.crossing.active))
  expect(await page.evaluate(() => window.Game.state.vehicleKey)).toBe('scooter')

  const home = await page.evaluate(async () => {
    const { state } = window.Game
    // The launch lies with its stern at the edge of the road, from where the vehicle gets aboard.
    const stern = { x: 25067, y: 1886 }
    await window.rideTo(stern.x, stern.y, () => Math.hypot(state.p.x - stern.x, state.p.y - stern.y) < 40)
    Object.assign(state.p, { x: 25062, y: 1936, vx: 0, vy: 0 })
    await window.testClock.advance(7 + 14200 / 150 + 2, 20)
    return { x: state.p.x, y: state.p.y }
  })
  expect(Math.hypot(home.x - 24644, home.y - 13994)).toBeLessThan(60)
  expect(await screenOf(game)).toBe('playing')
  expect(game.errors).toEqual([])
  await game.close()
})

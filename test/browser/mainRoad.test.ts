import { expect, inject, test } from 'vitest'
import { driveKeys } from '../../src/assets/keys.ts'
import { openGame } from '../pageDriver.js'
import { installPilot } from './pilot.ts'

const address = inject('address')
const BOOT_S = 6
const known = { copaluz_intro_seen_v1: '1' }

type Game = Awaited<ReturnType<typeof openGame>>
const screenOf = ({ page }: Game) => page.evaluate(() => document.body.dataset.gameScreen)

async function press(game: Game, ...keys: string[]) {
  for (const key of keys) {
    await game.page.keyboard.press(key)
    await game.advance(0.2, 20)
  }
}

test('from the title to the results: three copaluces reach their customers, and the next stage opens for good', async () => {
  const game = await openGame({ address, width: 640, height: 360, storage: known })
  await game.advance(BOOT_S, 20)
  expect(await screenOf(game)).toBe('title')
  await press(game, 'Enter', 'Enter', 'Enter', 'Enter')
  expect(await screenOf(game)).toBe('playing')
  await game.page.evaluate(installPilot, driveKeys)

  // If a car costs the courier the order, the courier fetches another one.
  const isOver = () => game.page.evaluate(() => window.Game.state.over)
  for (let ride = 1; ride <= 6 && !(await isOver()); ride++) {
    await game.page.evaluate(async () => {
      const { state } = window.Game
      const kiosk = window.WORLD2D.landmarkById('kios_faro')!
      await window.rideTo(kiosk.x, kiosk.y, () => state.carrying !== null || state.over)
      const customer = state.carrying?.customer
      if (customer) await window.rideTo(customer.x, customer.y, () => state.carrying === null || state.over)
    })
  }
  expect(await game.page.evaluate(() => window.Game.state.deliveries)).toBe(3)

  await game.advance(0.3)
  expect(await screenOf(game)).toBe('over')
  expect(await game.page.locator('.results-page h2').textContent()).toBe('¡NIVEL 1 COMPLETADO!')

  await game.page.reload()
  await game.advance(BOOT_S, 20)
  await press(game, 'Enter')
  expect(await game.page.locator('.hero-num').textContent()).toBe('02')
  await press(game, 'Enter')
  expect(await screenOf(game)).toBe('vehpick')
  expect(game.errors).toEqual([])
  await game.close()
})

/** Adds a gamepad to the page. `holdPad` presses and releases its buttons. */
function plugInPad() {
  const buttons = Array.from({ length: 17 }, () => ({ pressed: false, value: 0 }))
  navigator.getGamepads = () => [{ axes: [0, 0, 0, 0], buttons } as unknown as Gamepad]
  Object.assign(window, { holdPad: (button: number, pressed: boolean) => Object.assign(buttons[button], { pressed, value: +pressed }) })
}

test('every press belongs to one screen and to one control', async () => {
  const game = await openGame({ address, width: 844, height: 390, storage: known, init: plugInPad })
  const { page } = game
  const hold = (button: number, pressed: boolean) => page.evaluate(`holdPad(${button}, ${pressed})`)
  await game.advance(BOOT_S, 20)

  // A gamepad button that is still held when the next menu opens has no effect there.
  await hold(0, true)
  await game.advance(0.5)
  expect(await screenOf(game)).toBe('stagepick')
  await hold(0, false)
  await game.advance(0.1)
  await hold(1, true)
  await game.advance(0.5)
  expect(await screenOf(game)).toBe('title')
  await hold(1, false)

  // Enter presses the focused control, not the menu's card. Arrows move a focused slider.
  await page.getByLabel('AJUSTES').focus()
  await press(game, 'Enter')
  expect(await screenOf(game)).toBe('settings')
  await page.getByLabel('Volumen').focus()
  await press(game, 'ArrowLeft', 'ArrowLeft')
  expect(await page.evaluate(() => localStorage.getItem('copaluz_volume_v1'))).toBe('0.98')
  await page.getByText('English').click()
  await game.advance(0.1)
  expect(await page.locator('.page-title').textContent()).toBe('SETTINGS')
  expect(await page.evaluate(() => [document.documentElement.lang, localStorage.getItem('copaluz_lang_v1')])).toEqual(['en', 'en'])

  // After Tab has focused a card, an arrow leads to the next one, which Enter starts.
  await page.getByText('Back').click()
  await game.advance(0.1)
  await page.locator('.mode').first().focus()
  await press(game, 'ArrowRight', 'Enter')
  expect(await screenOf(game)).toBe('vehpick')
  await press(game, 'Enter', 'Enter')
  expect(await screenOf(game)).toBe('playing')

  // After a press on a button of the display, Space still brakes. A held Escape pauses only once.
  await page.getByLabel('Muted').click()
  await press(game, ' ')
  expect(await page.evaluate(() => localStorage.getItem('copaluz_muted_v1'))).toBe('1')
  for (let repeat = 0; repeat < 4; repeat++) await page.keyboard.down('Escape')
  await game.advance(0.1)
  expect(await screenOf(game)).toBe('paused')

  // The gamepad presses the main button, but not with a button that was already held when the screen opened.
  await hold(0, true)
  await game.advance(0.1)
  expect(await screenOf(game)).toBe('playing')
  // The player steers to the right until after the end.
  await hold(15, true)
  await game.advance(0.1)
  await page.evaluate(() => {
    Object.assign(window.Game.state, { over: true, deliveries: 5, perfect: 2, runCoins: 75, doubledCoins: 50 })
  })
  await game.advance(0.3)
  // The last tap on the brake was meant for the run, so the results ignore it.
  await page.keyboard.press(' ')
  await game.advance(1)
  expect(await screenOf(game)).toBe('over')
  expect(await page.locator('.results-page').textContent()).toMatch(/Perfect2.*\+125/)
  await hold(15, false)
  await hold(0, false)
  await game.advance(0.1)
  await hold(0, true)
  await game.advance(0.1)
  expect(await screenOf(game)).toBe('playing')

  // Arrows and the gamepad's cross lead from the main button to the others.
  await press(game, 'p', 'ArrowDown', 'Enter')
  expect(await screenOf(game)).toBe('settings')
  await page.getByText('Back').click()
  await hold(0, false)
  await game.advance(0.1)
  for (const button of [13, 13, 0]) {
    await hold(button, true)
    await game.advance(0.1)
    await hold(button, false)
    await game.advance(0.1)
  }
  expect(await screenOf(game)).toBe('title')
  expect(game.errors).toEqual([])
  await game.close()
})

test('on a phone a second finger can pause, and so does turning it upright', async () => {
  const game = await openGame({ address, width: 844, height: 390, touch: true, storage: known })
  const { page } = game
  await game.advance(BOOT_S, 20)
  await press(game, 'Enter', 'Enter', 'Enter', 'Enter')
  const box = await page.getByLabel('Pausa').boundingBox()
  const fingers = await page.context().newCDPSession(page)
  const steering = { x: 600, y: 200, id: 1 }
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [steering] })
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [steering, { x: box!.x + 20, y: box!.y + 20, id: 2 }] })
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await game.advance(0.1)
  expect(await screenOf(game)).toBe('paused')

  await press(game, 'p')
  expect(await screenOf(game)).toBe('playing')
  await game.resize(390, 844)
  await game.advance(0.1)
  expect(await screenOf(game)).toBe('paused')
  expect(game.errors).toEqual([])
  await game.close()
})

test('a thumb that stays on a button of the display steers, and only a tap presses it', async () => {
  const game = await openGame({ address, width: 844, height: 390, touch: true, query: '?editorPlay=1&x=23900&y=15500' })
  await game.advance(0.5)
  const mute = game.page.getByLabel('Silencio')
  const { x, y } = (await mute.boundingBox())!
  const fingers = await game.page.context().newCDPSession(game.page)
  const touch = async (seconds: number) => {
    await fingers.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 20, y: y + 20 }] })
    await game.advance(seconds)
    const speed = await game.page.evaluate(() => window.Game.state.p.speed)
    await fingers.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
    await game.advance(0.1)
    return [speed > 0, await mute.getAttribute('aria-pressed')]
  }
  expect([await touch(0.2), await touch(1)]).toEqual([
    [false, 'true'],
    [true, 'true'],
  ])
  await game.close()
})

test("a thumb in the corner steers in the first lesson, and brakes once that is the brake's place", async () => {
  const game = await openGame({ address, width: 844, height: 390, touch: true, storage: known })
  await game.advance(BOOT_S, 20)
  await game.page.getByLabel('Tutorial').click()
  await game.advance(0.2, 20)
  await press(game, 'Enter')
  expect(await game.page.locator('.tut-finger').count()).toBe(1)
  const fingers = await game.page.context().newCDPSession(game.page)
  const thumb = async (type: 'touchStart' | 'touchEnd') => {
    await fingers.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x: 774, y: 320 }] })
    await game.advance(1)
    return game.page.evaluate(() => window.Game.state.p.speed)
  }
  expect(await thumb('touchStart')).toBeGreaterThan(100)
  // Step 3 is the lesson about the brake.
  await game.page.evaluate(() => Object.assign(window.Game.state.tutorial!, { step: 3 }))
  expect(await thumb('touchEnd')).toBeGreaterThan(0)
  expect(await thumb('touchStart')).toBe(0)
  expect(await game.page.evaluate(() => window.Game.state.tutorial!.step)).toBe(4)
  await game.close()
})

test('who holds "forward" from the start sets off along the street, also at 20 frames per second', async () => {
  const game = await openGame({ address, query: '?editorPlay=1&x=23900&y=15500', width: 640, height: 360 })
  await game.advance(0.5, 20)
  await game.page.evaluate(() => window.Game.startStage(2))
  const place = () => game.page.evaluate(() => [window.Game.state.p.x, window.Game.state.p.y])
  const [x, y] = await place()
  await game.page.keyboard.down('ArrowUp')
  await game.advance(3, 20)
  const [endX, endY] = await place()
  // The kiosk's bay is closed by a kerb on the side that vehicles face at first.
  expect(Math.hypot(endX - x, endY - y)).toBeGreaterThan(100)
  await game.close()
})

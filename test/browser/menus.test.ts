import { afterAll, beforeAll, expect, inject, test } from 'vitest'
import { openGame } from '../pageDriver.js'

let game: Awaited<ReturnType<typeof openGame>>
beforeAll(async () => {
  game = await openGame({
    address: inject('address'),
    storage: { copaluz_intro_seen_v1: '1', copaluz_progress_v1: JSON.stringify({ coins: 100, clearedStages: ['s1', 's2', 's3'] }) },
  })
  await game.advance(6)
})
afterAll(() => game?.close())

async function press(...keys: string[]) {
  for (const key of keys) await game.page.keyboard.press(key)
  await game.advance(0.3)
}
async function click(selector: string) {
  await game.page.click(selector)
  await game.advance(0.3)
}
const text = (selector: string) => game.page.textContent(selector)
/** Browsers tell the page of a closed dialog only with their next real frame, which the test clock doesn't wait for. */
const dialogGone = () => game.page.waitForSelector('dialog', { state: 'detached' })
const focused = () => game.page.evaluate(() => document.activeElement?.textContent)

test('Enter starts the stage that a click has brought up, but presses a button that Tab has reached', async () => {
  await press('Enter')
  await press('Shift+Tab', 'Enter')
  expect(await text('.hero-num')).toBe('03')
  await click('.carousel-arrow')
  expect(await text('.hero-num')).toBe('02')
  await press('Enter')
  expect(await game.page.evaluate(() => document.body.dataset.gameScreen)).toBe('vehpick')
})

test('a purchase asks first, and until it is answered the keyboard reaches nothing else', async () => {
  await click('main >> role=button[name="TIENDA: 100"]')
  await click('.shop-tabs .btn:nth-child(4)')
  await game.page.focus('.shop-buy')
  await press('Enter')
  const reached = new Set()
  for (let i = 0; i < 6; i++) {
    reached.add(await game.page.evaluate(() => document.activeElement?.closest('dialog, .page-card')?.tagName))
    await press('Tab')
  }
  // `undefined` is the browser itself, which Tab reaches between the dialog's last and first button.
  expect([...reached]).toEqual(['DIALOG', undefined])
  await press('Escape')
  await dialogGone()
  expect(await text('.coin-pill')).toBe(' 100')
  expect(await focused()).toContain('Comprar')
  await press('Enter')
  await press('Enter')
  await dialogGone()
  expect(await text('.coin-pill')).toBe(' 40')
  // Another tab has earned coins meanwhile.
  await game.page.evaluate(() => {
    const progress = JSON.parse(localStorage.getItem('copaluz_progress_v1')!)
    localStorage.setItem('copaluz_progress_v1', JSON.stringify({ ...progress, coins: 90 }))
    dispatchEvent(new Event('storage'))
  })
  await game.advance(0.1)
  expect(await text('.coin-pill')).toBe(' 90')
  expect(game.errors).toEqual([])
})

test('the town stays blurred from one menu to the next', async () => {
  const screen = () => game.page.evaluate(() => document.body.dataset.gameScreen)
  const keepsBlur = async (selector: string) => {
    const blur = (await game.page.$('.town-blur'))!
    await click(selector)
    return [await screen(), await blur.evaluate((element) => element.isConnected)]
  }
  expect(await screen()).toBe('shop')
  expect(await keepsBlur('.page-head .btn')).toEqual(['vehpick', true])
  await press('Enter')
  await press('Enter')
  await press('p')
  expect(await keepsBlur('.pause-actions .btn:nth-child(3)')).toEqual(['settings', true])
})

/** The texts of the menu's controls that arrows don't reach. This runs in the page. */
function unreached() {
  const menu = [...document.querySelectorAll('.screen-anim, .overlay')].pop()!
  const controls = [...menu.querySelectorAll<HTMLElement>('button:enabled:not(.dot), a, input')]
  const begin = document.activeElement as HTMLElement
  const seen = new Set([controls.includes(begin) ? begin : controls[0]])
  for (const from of seen) {
    for (const key of ['ArrowUp', 'ArrowDown', 'ArrowLeft', 'ArrowRight']) {
      // Left and right are left out here, since they would move the slider.
      if (from instanceof HTMLInputElement && !/Up|Down/.test(key)) continue
      from.focus()
      from.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
      seen.add(document.activeElement as HTMLElement)
    }
  }
  begin.focus()
  return controls.filter((one) => !seen.has(one)).map((one) => one.textContent || one.ariaLabel)
}

test('arrows lead to every control of a menu, and Escape leads back from the vehicles and from the pause', async () => {
  const { page, advance, close, errors } = await openGame({ address: inject('address'), storage: { copaluz_intro_seen_v1: '1' } })
  const screen = () => page.evaluate(() => document.body.dataset.gameScreen)
  const go = async (...keys: string[]) => {
    for (const key of keys) {
      await page.keyboard.press(key)
      await advance(0.2)
    }
    return screen()
  }
  await advance(6)
  expect(await page.evaluate(unreached)).toEqual([])
  expect(await go('ArrowRight', 'ArrowRight', 'Enter')).toBe('vehpick')
  expect(await page.evaluate(unreached)).toEqual([])
  await page.getByLabel('TIENDA').click()
  for (const tab of ['Vehículos', 'Mejoras', 'Colores']) {
    await page.getByText(tab).click()
    await advance(0.1)
    expect(await page.evaluate(unreached)).toEqual([])
  }
  // The shop and the settings are left by their button alone.
  const leave = () => page.locator('.page-head .btn').first().click()
  expect(await go('Escape')).toBe('shop')
  await leave()
  expect([await go('Escape'), await go('ArrowRight', 'Enter'), await go('Enter'), await go('Enter')]).toEqual([
    'title',
    'vehpick',
    'modebrief',
    'playing',
  ])
  expect([await go('Escape'), await go('ArrowDown', 'Enter'), await go('Escape')]).toEqual(['paused', 'settings', 'settings'])
  await leave()
  expect(await go('Escape')).toBe('playing')
  expect(errors).toEqual([])
  await close()
})

test('the first colour can be had back, a slider sets what it shows, and only a "yes" erases the progress', async () => {
  const progress = { coins: 100, ownedColors: ['col_azul'], colors: { scooter: 'col_azul' } }
  const { page, advance, close } = await openGame({
    address: inject('address'),
    storage: { copaluz_intro_seen_v1: '1', copaluz_progress_v1: JSON.stringify(progress) },
  })
  const press = async (name: string) => {
    await page.getByRole('button', { name, exact: true }).click()
    await advance(0.3)
  }
  const stored = (what: string) => page.evaluate((what) => JSON.parse(localStorage.getItem(`copaluz_${what}_v1`)!), what)
  await advance(6)
  await press('TIENDA: 100')
  await press('Colores')
  await press('Original')
  expect((await stored('progress')).colors).toEqual({})
  await press('← Volver')
  await press('AJUSTES')
  await page.getByRole('slider', { name: 'Velocidad' }).fill('80')
  expect((await stored('tuning')).speed).toBe(0.8)
  await press('Borrar progreso')
  expect((await stored('progress')).coins).toBe(100)
  // The switch above says "Sí" as well.
  await page.getByRole('button', { name: 'Sí' }).last().click()
  expect((await stored('progress')).coins).toBe(0)
  await close()
})

test('on the lowest iPhone the menus have room, and no Android app is offered', async () => {
  const phone = await openGame({
    address: inject('address'),
    width: 667,
    height: 325,
    storage: { copaluz_intro_seen_v1: '1', copaluz_progress_v1: JSON.stringify({ boosts: { icepack: 1 } }) },
    init: () => Object.defineProperty(navigator, 'userAgent', { value: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X)' }),
  })
  await phone.advance(6)
  const wordmark = await phone.page.locator('.wordmark').boundingBox()
  const tools = await phone.page.locator('.title-tools').boundingBox()
  expect(wordmark!.y).toBeGreaterThan(tools!.y + tools!.height)
  expect([await phone.page.locator('.ios-hint').count(), await phone.page.locator('.apk-btn').count()]).toEqual([1, 0])

  const cutOff = (selector: string) =>
    phone.page.locator(selector).evaluate((menu) => [menu.scrollWidth - menu.clientWidth, menu.scrollHeight - menu.clientHeight])
  // These keys open the stage with the longest brief.
  for (const key of ['Enter', ...Array(7).fill('ArrowRight'), 'Enter']) {
    await phone.page.keyboard.press(key)
    await phone.advance(0.3)
  }
  expect(await cutOff('.title-shell')).toEqual([0, 0])
  await phone.page.keyboard.press('Enter')
  await phone.advance(0.3)
  expect(await cutOff('.brief-panel')).toEqual([0, 0])
  await phone.page.keyboard.press('Enter')
  await phone.advance(0.3)
  // This is the P key on a keyboard where it has another letter.
  await phone.page.evaluate(() => dispatchEvent(new KeyboardEvent('keydown', { key: 'з', code: 'KeyP' })))
  await phone.advance(0.3)
  expect(await cutOff('.pause-panel')).toEqual([0, 0])
  await phone.close()
})

test('the buttons of the title have room in small windows, and beside long words of the publisher', async () => {
  const { page, advance, resize, close } = await openGame({ address: inject('address'), storage: { copaluz_intro_seen_v1: '1' } })
  await advance(6)
  for (const [width, height] of [
    [320, 568],
    [427, 240],
  ]) {
    await resize(width, height)
    const covered = await page.locator('main button').evaluateAll((buttons) =>
      buttons.filter((button) => {
        button.scrollIntoView({ block: 'nearest' })
        const { x, y, width, height } = button.getBoundingClientRect()
        return !button.contains(document.elementFromPoint(x + width / 2, y + height / 2))
      }),
    )
    expect(covered).toHaveLength(0)
  }

  const words = Object.fromEntries(['title.pill', 'title.main', 'mode.story'].map((key) => [key, 'La ruta '.repeat(50)]))
  await page.route('**/content.json', (route) => route.fulfill({ json: { version: 1, ui: { strings: { es: words } } } }))
  await resize(1280, 720)
  await page.reload()
  await advance(6)
  const hidden = await page
    .locator('.title-shell')
    .evaluate((menu) => [menu.scrollWidth - menu.clientWidth, menu.scrollHeight - menu.clientHeight])
  expect(hidden).toEqual([0, 0])
  await close()
})

test.each([
  ['an Android tablet', 'Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 Chrome/126 Safari/537.36', true],
  [
    "Apple's, which calls itself a Mac",
    'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 Version/17.4 Safari/605.1.15',
    false,
  ],
])('on %s the game asks for the whole screen only if a finger that moves down leaves it there', async (_, userAgent, asks) => {
  const { page, advance, close } = await openGame({
    address: inject('address'),
    ...{ width: 1024, height: 768, touch: true, userAgent },
    init: () => {
      Object.assign(window, { asked: false })
      Element.prototype.requestFullscreen = async () => void Object.assign(window, { asked: true })
    },
  })
  await advance(6)
  await page.touchscreen.tap(512, 300)
  expect(await page.evaluate('asked')).toBe(asks)
  await close()
})

import { afterAll, beforeAll, expect, inject, test } from 'vitest'
import { openGame } from '../pageDriver.js'

let game: Awaited<ReturnType<typeof openGame>>
beforeAll(async () => {
  game = await openGame({ address: inject('address') })
})
afterAll(() => game?.close())

test('the game canvas fills the window, dressed in the tokens, without an error', async () => {
  const look = await game.page.evaluate(() => {
    const canvas = document.getElementById('game-canvas') as HTMLCanvasElement
    const { width, height } = canvas.getBoundingClientRect()
    return {
      width,
      height,
      gold: getComputedStyle(document.documentElement).getPropertyValue('--gold'),
      touch: getComputedStyle(canvas).touchAction,
      // Swipes and pulls on a menu must not leave the page.
      pageTouch: getComputedStyle(document.body).touchAction,
      menuTouch: getComputedStyle(document.querySelector('.boot-screen') as Element).touchAction,
    }
  })
  const touches = { touch: 'none', pageTouch: 'none', menuTouch: 'pan-y' }
  expect(look).toEqual({ width: 1600, height: 900, gold: expect.stringContaining('oklch'), ...touches })
  expect(game.errors).toEqual([])
})

test('the first picture is dressed also where the host forbids styles in the page', async () => {
  const page = await game.page.context().newPage()
  await page.route(inject('address'), async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, headers: { ...response.headers(), 'content-security-policy': "default-src 'self'" } })
  })
  await page.route('**/assets/index-*.js', () => {})
  await page.goto(inject('address'), { waitUntil: 'commit' })
  const screen = page.locator('.boot-screen')
  await expect.poll(() => screen.evaluate((screen) => getComputedStyle(screen).display), { timeout: 30_000 }).toBe('flex')
  await page.close()
})

test("a game that is long in coming leaves the maker's logo on the screen", async () => {
  const page = await game.page.context().newPage()
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await page.route('**/assets/index-*.js', () => {})
  await page.goto(inject('address'), { waitUntil: 'commit' })
  const logo = page.locator('.boot-logo')
  await expect.poll(() => page.evaluate(() => document.styleSheets.length), { timeout: 30_000 }).toBeGreaterThan(1)
  // Puts the animation forward by minutes.
  const opacity = await logo.evaluate((logo) => {
    for (const animation of document.getAnimations()) if (animation.effect?.getTiming().iterations !== Infinity) animation.finish()
    return Number(getComputedStyle(logo).opacity)
  })
  expect(opacity).toBeGreaterThan(0.5)
  await page.close()
})

test('the site sends its worker as a script and its tiles as JSON', async () => {
  const types = await game.page.evaluate(async () => {
    const typeOf = async (path: string) => (await fetch(path)).headers.get('content-type')
    return [await typeOf('/sw'), await typeOf('/tiles/12_7.json')]
  })
  expect(types).toEqual([expect.stringContaining('javascript'), expect.stringContaining('json')])
})

test('the privacy page leads to the credits, and to the licences of all that the site ships', async () => {
  const texts = await game.page.evaluate(async () => {
    /** The text that a visitor reads at a path. */
    const shown = (path: string) =>
      new Promise<Document>((resolve) => {
        const frame = document.createElement('iframe')
        frame.onload = () => resolve(frame.contentDocument as Document)
        frame.src = path
        document.body.append(frame)
      })
    const links = (await shown('/privacy/')).querySelectorAll<HTMLAnchorElement>('#english .credits a[href^="/"]')
    return Promise.all(Array.from(links, async ({ href }) => (await shown(href)).body.textContent))
  })
  expect(texts).toEqual([
    expect.stringContaining('© OpenStreetMap contributors'),
    expect.stringMatching(/Bungee Project Authors.*JetBrains Mono Project Authors.*Space Grotesk Project Authors.*Jason Miller/s),
  ])
})

test('the clock stands still until it is advanced', async () => {
  const frames = () =>
    game.page.evaluate(() => {
      const seen = window as unknown as { seen?: number[] }
      if (!seen.seen) {
        const list: number[] = []
        seen.seen = list
        const count = (ts: number) => {
          list.push(ts)
          requestAnimationFrame(count)
        }
        requestAnimationFrame(count)
      }
      return seen.seen.length
    })
  expect(await frames()).toBe(0)
  await game.advance(10)
  expect(await frames()).toBe(600)
})

test('of a theme only colours, channels and fonts are taken, and nothing that asks another host', async () => {
  const sound = {
    coral: ' color-mix(in oklab, red, #00f 20%) ',
    panelRgb: '80,0,0',
    goldOklch: '0.5 0.1 20',
    fontUi: '"Comic Neue", cursive',
  }
  const unsound = {
    ...{ page: 'url(//other.test/a)', deep: 'u\\72l(//other.test/b)', ink: 'var(--x, url(//other.test/c))' },
    ...{ paper: 'image-set("//other.test/d" 1x)', fgRgb: '1,2,3,0.5', fgOklch: 'v\\61r(--x)', fontBody: 'url(//other.test/e)' },
  }
  await game.page.route('**/content.json', (route) => route.fulfill({ json: { version: 1, ui: { theme: { ...sound, ...unsound } } } }))
  await game.page.reload()
  await game.advance(0.1)
  const dressed = await game.page.evaluate(() => Array.from(document.documentElement.style).sort())
  // Each screen sets its own accent colour and background.
  expect(dressed).toEqual(['--coral', '--editor-screen-bg', '--font-ui', '--gold', '--gold-oklch', '--panel-rgb'])
})

test('a phone too old for the game is told so, and nothing lies over the words', async () => {
  const old = await openGame({ address: inject('address'), init: () => void Reflect.deleteProperty(window, 'OffscreenCanvas') })
  // A click proves that the text can be seen.
  const told = () => old.page.click('text=update your phone', { timeout: 30_000 })
  await told()
  await old.advance(6)
  await told()
  await old.close()
})

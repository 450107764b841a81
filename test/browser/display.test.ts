import { expect, inject, test } from 'vitest'
import { openGame } from '../pageDriver.js'

test("the notch of a phone covers nothing of the map in the display's corner", async () => {
  const game = await openGame({
    address: inject('address'),
    query: '?editorPlay=1&x=21000&y=15400',
    width: 844,
    height: 390,
    init: () => {
      const { prototype } = CanvasRenderingContext2D
      const { arc } = prototype
      prototype.arc = function (...args) {
        const [x, , radius] = args
        if (radius === 76) Object.assign(window, { mapEnd: x + radius })
        arc.apply(this, args)
      }
    },
  })
  const mapEnd = async () => {
    await game.advance(0.1)
    return game.page.evaluate('mapEnd')
  }
  expect(await mapEnd()).toBe(844 - 18)
  const devtools = await game.page.context().newCDPSession(game.page)
  await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets: { right: 47 } })
  await game.page.evaluate(() => dispatchEvent(new Event('resize')))
  expect(await mapEnd()).toBe(844 - 47)
  await game.close()
})

test('the display tells the clock, the order and its state', async () => {
  const game = await openGame({ address: inject('address'), query: '?editorPlay=1&x=21000&y=15400' })
  await game.advance(0.1)
  const shown = (timeLeft: number, melt: number) =>
    game.page.evaluate(
      async ([timeLeft, melt]) => {
        const { state } = window.Game
        // The pause holds the values as they are set here. The display still shows them, since only the engine is paused.
        state.paused = true
        state.timeLeft = timeLeft
        const customer = { id: 'c1', name: 'Ana', x: 0, y: 0, district: 'centro', line: '¡Rico!' }
        state.carrying = { kioskId: 'kios_faro', product: 'copaluz', customer, melt, total: 20 }
        await window.testClock.advance(0.1, 60)
        const text = (selector: string) => document.querySelector(selector)?.textContent
        const { width } = document.querySelector<HTMLElement>('.melt-bar .fill')!.style
        return [
          text('.timer .val'),
          !!document.querySelector('.urgent'),
          width,
          text('.melt-bar .pct'),
          text('.melt-bar .quip')?.slice(0, 12),
        ]
      },
      [timeLeft, melt],
    )
  expect(await shown(125, 0)).toEqual(['125s', false, '0%', '100% hielo', 'Helado todav'])
  expect(await shown(20, 4)).toEqual(['20s', false, '20%', '80% hielo', 'Empieza a su'])
  expect(await shown(19.9, 10)).toEqual(['20s', true, '50%', '50% hielo', '¡La leche se'])
  expect(await shown(0.4, 30)).toEqual(['01s', true, '100%', '0% hielo', '¡Acelerá! ¡S'])
  expect(game.errors).toEqual([])
  await game.close()
})

/** Fills the display with the longest texts that may appear together. The customer stands `below` CSS px below the middle. */
function fillDisplay(below: number) {
  const { state } = window.Game
  // The pause holds the values as they are set here. The display still shows them, since only the engine is paused.
  Object.assign(state, { paused: true, score: 43210, combo: 8, deliveries: 12 })
  state.storyTip =
    'Take the lancha down the channel to Pitahaya. Dodge pangas and mangrove roots, because three hits sink her, and scoop up the fish shoals.'
  const customer = {
    id: 'c1',
    name: 'Profe Elizondo',
    x: state.cam.x,
    y: state.cam.y + below / state.cam.zoom!,
    district: 'centro',
    line: '¡Rico!',
  }
  state.carrying = { kioskId: 'kios_faro', product: 'copaluz', customer, melt: 0, total: 20 }
}

test.each([
  [568, 320],
  [667, 325],
  [844, 390],
  [390, 844],
  [760, 900],
])('at %i × %i nothing lies over anything else, and on phones nothing over the vehicle and the way down', async (width, height) => {
  const game = await openGame({
    address: inject('address'),
    query: '?editorPlay=1&x=21000&y=15400',
    width,
    height,
    storage: { copaluz_lang_v1: 'en' },
  })
  await game.advance(0.1)
  // The scenes: a street, a boat trip with an order aboard, and the story's crossing, which has no orders.
  for (const scene of ['street', 'trip', 'crossing']) {
    const afloat = scene !== 'street'
    await game.page.evaluate(fillDisplay, afloat ? -100 : 100)
    await game.page.evaluate((scene) => {
      const { state } = window.Game
      state.crossing.active = scene !== 'street'
      if (scene === 'trip') state.storyTip = 'CHECKPOINT!'
      if (scene === 'crossing') state.carrying = null
    }, scene)
    await game.advance(0.1)
    const boxes = await game.page
      .locator('.hud-card, .hud-btn, .district-tab, .melt-bar, .story-tip')
      .evaluateAll((cards) => cards.map((card) => ({ name: card.className, ...card.getBoundingClientRect().toJSON() })))
    const low = height <= 500
    // The parts of the display that are on the canvas: the minimap with the needle on its edge, and the crossing's card.
    const onCanvas = [{ name: 'map', left: width - 174, right: width - 18, top: 14, bottom: 170 }]
    if (afloat)
      onCanvas.push(
        low
          ? { name: 'crossing', left: 18, right: 150, top: 90, bottom: 168 }
          : { name: 'crossing', left: width - 150, right: width - 18, top: 178, bottom: 256 },
      )
    if (low) onCanvas.push({ name: 'way', left: width / 2 - 66, right: width / 2 + 66, top: 90, bottom: height })
    const all = [...boxes, ...onCanvas]
    const covered = all.flatMap((a, i) =>
      all
        .slice(i + 1)
        .flatMap((b) => (a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom ? [`${a.name} / ${b.name}`] : [])),
    )
    expect(covered).toEqual([])
  }
  await game.close()
})

test("the order's card lets the customer show through who stands under it", async () => {
  const game = await openGame({ address: inject('address'), query: '?editorPlay=1&x=21000&y=15400', width: 1280, height: 720 })
  await game.advance(0.1)
  const isFaint = async (below: number) => {
    await game.page.evaluate(fillDisplay, below)
    await game.advance(0.1)
    return game.page.locator('.melt-bar[data-faint]').count()
  }
  expect([await isFaint(0), await isFaint(310), await isFaint(500)]).toEqual([0, 1, 0])
  await game.close()
})

test('a run whose streets are late says so, until they are there', async () => {
  const game = await openGame({ address: inject('address') })
  await game.page.route('**/tiles/*', (route) => route.abort())
  await game.page.goto(`${inject('address')}?editorPlay=1&x=21000&y=15400`)
  const tip = async (seconds: number) => {
    await game.advance(seconds)
    return game.page.textContent('.story-tip')
  }
  const own = await tip(1.9)
  expect(await tip(0.3)).toContain('Las calles todavía vienen en camino')
  await game.page.unroute('**/tiles/*')
  expect(await tip(20)).toBe(own)
  await game.close()
})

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
        // Paused in the engine alone, so that nothing runs on before it is shown.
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

test("on a phone a crossing's tips lie beside the boat, also with an order aboard", async () => {
  const game = await openGame({ address: inject('address'), query: '?editorPlay=1&x=21000&y=15400', width: 667, height: 325 })
  await game.advance(0.1)
  await game.page.evaluate(() => {
    const { state } = window.Game
    state.paused = state.crossing.active = true
    const customer = { id: 'c1', name: 'Ana', x: 0, y: 0, district: 'centro', line: '¡Rico!' }
    state.carrying = { kioskId: 'kios_faro', product: 'copaluz', customer, melt: 0, total: 20 }
    state.storyTip = '¡PUNTO DE CONTROL!'
  })
  await game.advance(0.1)
  const tip = (await game.page.locator('.story-tip').boundingBox())!
  // Between the crossing's card and the melt bar.
  expect([tip.x + tip.width < 250, tip.y > 180, tip.y + tip.height < 250]).toEqual([true, true, true])
  await game.close()
})

test("the order's card lets the customer show through who stands under it", async () => {
  const game = await openGame({ address: inject('address'), query: '?editorPlay=1&x=21000&y=15400', width: 844, height: 390 })
  await game.advance(0.1)
  const isFaint = async (below: number) => {
    await game.page.evaluate((below) => {
      const { state } = window.Game
      state.paused = true
      const customer = { id: 'c1', name: 'Ana', x: state.cam.x, y: state.cam.y + below, district: 'centro', line: '¡Rico!' }
      state.carrying = { kioskId: 'kios_faro', product: 'copaluz', customer, melt: 0, total: 20 }
    }, below)
    await game.advance(0.1)
    return game.page.locator('.melt-bar.faint').count()
  }
  expect([await isFaint(0), await isFaint(70), await isFaint(200)]).toEqual([0, 1, 0])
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

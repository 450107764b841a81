import { createServer, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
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
  // The worker must not answer with an old phone app, or with the game's page instead of it.
  expect(await page.evaluate(() => fetch('/copaluz.apk').catch(() => 'nothing'))).toBe('nothing')
  await close()
})

test('where the streets end because they have not arrived, the display says so', async () => {
  const { page, advance, close } = await openGame({ address: inject('address') })
  await page.route('**/tiles/13_*.json', (route) => route.abort())
  await page.goto(`${inject('address')}?editorPlay=1&x=25900&y=15300`)
  await advance(1)
  const tipFacing = async (a: number) => {
    await page.evaluate((a) => void (window.Game.state.p.a = a), a)
    await advance(0.2)
    return page.locator('.story-tip').textContent()
  }
  expect(await tipFacing(0)).toContain('Las calles todavía vienen en camino')
  expect(await tipFacing(Math.PI)).not.toContain('Las calles')
  await close()
})

async function serve(answer: RequestListener) {
  const server = createServer(answer)
  await new Promise<void>((listening) => server.listen(0, 'localhost', listening))
  return { address: `http://localhost:${(server.address() as AddressInfo).port}/`, close: () => server.close() }
}

/** Gives a text's scripts other names, as a later release would. */
const renamed = (text: string, release: number) => text.replace(/\b(index-[\w-]+)\.js/g, `$1.${release}.js`)

const html = (text: string, status = 200) => new Response(text, { status, headers: { 'content-type': 'text/html' } })
const isPage = (path: string) => /^\/(\?|$)/.test(path)

/** Serves the site through a host with faults. Each of the `moods` may answer instead of the site. */
async function moodyHost() {
  const moods = {
    none: undefined,
    silent: () => new Promise<never>(() => {}),
    // Scripts begin to arrive, but never end.
    stuck: (path: string) => (path.endsWith('.js') ? new Response(new ReadableStream()) : undefined),
    gone: () => Promise.reject(),
    // The network breaks off after the new page has arrived.
    brokenUpdate: (path: string) => (/^\/(sw)?(\?|$)/.test(path) ? undefined : Promise.reject()),
    // Scripts arrive later than the worker waits.
    slow: (path: string) => (path.endsWith('.js') ? new Promise<undefined>((done) => setTimeout(done, 4000)) : undefined),
    closed: (path: string) => (isPage(path) ? html('Back in an hour <script src="/assets/clock.js"></script>') : undefined),
    empty: (path: string) => (isPage(path) ? html('') : undefined),
    emptyScripts: (path: string) =>
      path.endsWith('.js') ? new Response('', { headers: { 'content-type': 'text/javascript' } }) : undefined,
    untyped: (path: string) => (path.endsWith('.js') ? new Response(new Blob(['<p>Home</p>'])) : undefined),
    overloaded: () => html('Service Unavailable', 503),
    lostFiles: (path: string) => (/\.\w+$/.test(path) ? html('<p>Home</p>') : undefined),
  }
  const host = { mood: 'none' as keyof typeof moods, release: 1, asked: [] as string[] }
  const server = await serve(async ({ url = '/' }, response) => {
    host.asked.push(url)
    try {
      const answer = (await moods[host.mood]?.(url)) ?? (await fetch(new URL(url.replace(/\.\d\.js/, '.js'), inject('address'))))
      const type = answer.headers.get('content-type') ?? ''
      // The worker is always that of the first release, since the test driver may hang if a worker is replaced.
      const isNamed = host.release > 1 && url !== '/sw' && /html|javascript/.test(type)
      response.writeHead(answer.status, { 'content-type': type }).flushHeaders()
      response.end(isNamed ? renamed(await answer.text(), host.release) : Buffer.from(await answer.arrayBuffer()))
    } catch {
      response.destroy()
    }
  })
  return Object.assign(host, server)
}

test('a host that answers with errors or with other pages harms neither the game nor its copy', async () => {
  const host = await moodyHost()
  const { page, close } = await openGame({
    address: host.address,
    realTime: true,
    // Files that an earlier release has left behind.
    init: () =>
      void caches.open('copaluz-v6').then((cache) => {
        for (const path of ['/assets/old-release.js', '/assets/old-font.woff2', '/copaluz.apk'])
          cache.put(path, new Response('', { headers: { 'content-type': 'font/woff2' } }))
      }),
  })
  const kept = (path: string) =>
    page.evaluate(async (path) => (await caches.match(path, { ignoreVary: true }))?.headers.get('content-type'), path)
  await expect.poll(() => kept('/tiles/9_7.json'), { timeout: 30_000 }).toContain('json')
  expect([await kept('/assets/old-release.js'), await kept('/copaluz.apk')]).toEqual([undefined, undefined])
  // The old font is kept, since a page of that release may still be open and need it.
  expect(await kept('/assets/old-font.woff2')).toBeDefined()
  for (const mood of ['overloaded', 'lostFiles', 'overloaded'] as const) {
    host.mood = mood
    await page.goto(`${host.address}?editorPlay=1&x=19300&y=15400`)
    await expect.poll(() => page.evaluate('globalThis.WORLD2D?.tileResident(19300, 15400)'), { timeout: 30_000 }).toBe(true)
  }
  await close()
  host.close()
})

/** A visitor who returns several times to a host whose mood changes. */
async function visitor() {
  const host = await moodyHost()
  const { page, close } = await openGame({ address: host.address, realTime: true })
  const kept = (path: string) => page.evaluate(async (path) => !!(await caches.match(path, { ignoreVary: true })), path)
  await expect.poll(() => kept('/'), { timeout: 30_000 }).toBe(true)
  return {
    host,
    page,
    kept,
    script: () => page.evaluate(() => document.querySelector<HTMLScriptElement>('script[type=module]')!.src),
    async start(mood: typeof host.mood) {
      host.mood = mood
      await page.goto(`${host.address}?editorPlay=1&x=19300&y=15400`, { waitUntil: 'commit' })
    },
    plays: () => expect.poll(() => page.evaluate('!!globalThis.Game?.state.running'), { timeout: 12_000 }).toBe(true),
    async leave() {
      await close()
      host.close()
    },
  }
}

test.each(['silent', 'stuck'] as const)('the stored game starts although the host is %s', async (mood) => {
  const { page, start, plays, leave } = await visitor()
  await start(mood)
  await plays()
  // The page has waited for the host in vain, so no other file waits again.
  const waited = await page.evaluate(async () => {
    const asked = performance.now()
    await fetch('/manifest.webmanifest')
    return performance.now() - asked
  })
  expect(waited).toBeLessThan(2500)
  await leave()
})

test('the old game starts until all of a new one is there, which then takes its place', async () => {
  const { host, page, kept, script, start, plays, leave } = await visitor()
  const [first, second, third] = [await script(), renamed(await script(), 2), renamed(await script(), 3)]
  const starts = async (mood: typeof host.mood, game: string) => {
    await start(mood)
    await plays()
    expect(await script(), mood).toBe(game)
  }
  host.release = 2
  await starts('brokenUpdate', first)
  for (const mood of ['empty', 'emptyScripts', 'untyped'] as const) await starts(mood, first)
  await start('closed')
  await page.getByText('Back in an hour').waitFor()
  await starts('gone', first)

  host.asked.length = 0
  await starts('none', second)
  expect(host.asked.filter((path) => second.endsWith(path))).toHaveLength(1)
  await starts('gone', second)

  host.release = 3
  await starts('slow', second)
  const storedPage = () => page.evaluate(async () => (await caches.match('/', { ignoreVary: true }))?.text())
  await expect.poll(storedPage, { timeout: 30_000 }).toContain(new URL(third).pathname)
  expect(await kept(third)).toBe(true)
  await starts('gone', third)

  // If the cache is full, a new game can be played but isn't kept.
  host.release = 4
  const { usage } = await page.evaluate(() => navigator.storage.estimate())
  const browser = await page.context().newCDPSession(page)
  await browser.send('Storage.overrideQuotaForOrigin', { origin: new URL(host.address).origin, quotaSize: usage })
  await starts('none', renamed(first, 4))
  await starts('gone', third)
  await leave()
})

test("the publisher's content changes a running site, also from another host", async () => {
  let content = ''
  const publisher = await serve((_, response) => response.writeHead(200, { 'access-control-allow-origin': '*' }).end(content))
  // This is the site as it's built with the publisher's address.
  const site = await serve(async ({ url = '/' }, response) => {
    const answer = await fetch(new URL(url, inject('address')))
    const type = answer.headers.get('content-type') ?? ''
    response.writeHead(200, { 'content-type': type })
    const isScript = type.includes('javascript')
    response.end(isScript ? (await answer.text()).replaceAll('/content.json', publisher.address) : Buffer.from(await answer.arrayBuffer()))
  })
  const { page, errors, close } = await openGame({ address: site.address, realTime: true })
  const gold = () => page.evaluate(() => document.documentElement.style.getPropertyValue('--gold'))
  await expect.poll(() => page.evaluate(() => !!navigator.serviceWorker.controller), { timeout: 30_000 }).toBe(true)
  for (const [theme, shown] of [
    ['{ "gold": " red " }', 'red'],
    ['{ "gold": "lime" }', 'lime'],
    ['{ "gold": ', 'lime'],
  ]) {
    content = `{ "version": 1, "ui": { "theme": ${theme} } }`
    await page.reload()
    await expect.poll(gold, { timeout: 30_000 }).toBe(shown)
  }
  expect(errors).toEqual([])
  await close()
  site.close()
  publisher.close()
})

test.each([
  ['manifest*', 'lost'],
  ['*.css', 'lost'],
  ['*.css', 'a page'],
])('a first visit for which %s is %s says so, and offers another try', async (missing, what) => {
  const { page, close } = await openGame({ address: inject('address') })
  const visit = await page.context().newPage()
  await visit.route(`**/assets/${missing}`, (route) =>
    what === 'lost' ? route.abort() : route.fulfill({ contentType: 'text/html', body: '<p>Home</p>' }),
  )
  await visit.goto(inject('address'))
  await visit.unroute(`**/assets/${missing}`)
  await visit.click('text=Try again')
  await visit.waitForSelector('#game-canvas')
  expect(await visit.getByText('Try again').count()).toBe(0)
  await close()
})

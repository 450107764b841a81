// Opens the built game in Chromium with a test clock: the page's frames, timers and performance.now stand still until a test
// advances them, so that ten minutes of play run in seconds and always in the same way.
import { chromium } from 'playwright-core'
import { preview } from 'vite'
import { findChromium, root } from '../tools/house.mjs'

/** Installs the test clock. This runs in the page, before the page's own scripts. */
function installClock() {
  let now = 0
  let nextId = 1
  /** @type {Map<number, FrameRequestCallback>} */
  let frames = new Map()
  /** @type {Map<number, {at: number, every: number | null, run: () => void}>} */
  const timers = new Map()
  const started = Date.UTC(2026, 0, 15, 16)
  const realTimeout = window.setTimeout.bind(window)
  const realFrame = window.requestAnimationFrame.bind(window)
  let pending = 0

  const realNow = performance.now.bind(performance)
  performance.now = () => now
  Date.now = () => started + now
  window.requestAnimationFrame = (run) => {
    frames.set(nextId, run)
    return nextId++
  }
  window.cancelAnimationFrame = (id) => void frames.delete(id)
  /** @param {boolean} again */
  const timer =
    (again) =>
    (/** @type {Function} */ run, wait = 0, /** @type {unknown[]} */ ...args) => {
      timers.set(nextId, { at: now + Math.max(0, wait), every: again ? Math.max(1, wait) : null, run: () => run(...args) })
      return nextId++
    }
  const clear = (/** @type {number} */ id) => void timers.delete(id)
  Object.assign(window, { setTimeout: timer(false), setInterval: timer(true), clearTimeout: clear, clearInterval: clear })

  let state = 1
  Math.random = () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0
    return state / 4294967296
  }

  // Frames wait for everything that is being fetched, so that slow and fast machines play the same game.
  const realFetch = window.fetch.bind(window)
  window.fetch = async (...args) => {
    pending++
    try {
      const answer = await realFetch(...args)
      const body = await answer.blob()
      const whole = new Response(body.size ? body : null, { status: answer.status, statusText: answer.statusText, headers: answer.headers })
      Object.defineProperty(whole, 'url', { value: answer.url })
      return whole
    } finally {
      pending--
    }
  }
  const settled = async () => {
    do await new Promise((done) => realTimeout(done, 0))
    while (pending)
  }

  function runTimers() {
    for (const [id, entry] of [...timers].sort((a, b) => a[1].at - b[1].at)) {
      if (entry.at > now || !timers.has(id)) continue
      if (entry.every === null) timers.delete(id)
      else entry.at = now + entry.every
      entry.run()
    }
  }

  /** @param {number} perSecond */
  function runFrame(perSecond) {
    now += 1000 / perSecond
    runTimers()
    const due = frames
    frames = new Map()
    for (const run of due.values()) run(now)
  }

  Object.assign(window, {
    testClock: {
      realNow,
      realFrame,
      runFrame,
      settled,
      /** Restarts Math.random, so that what follows doesn't depend on the draws made while the page loaded. */
      reseed() {
        state = 1
      },
      /** @param {number} seconds @param {number} perSecond */
      async advance(seconds, perSecond) {
        const count = Math.max(1, Math.round(seconds * perSecond))
        for (let i = 0; i < count; i++) {
          runFrame(perSecond)
          // Waits for all that is being fetched. Without any, this frame's promises run, and now and then the page's other tasks.
          if (pending || i % 30 === 0) await settled()
          else await null
        }
        await settled()
      },
    },
  })
}

/** Serves dist/ on a free port. @param {Record<string, string>} [headers] sent with every file */
export async function serveBuild(headers) {
  const server = await preview({ root, logLevel: 'error', preview: { port: 20000 + (process.pid % 20000), strictPort: false, headers } })
  const address = server.resolvedUrls?.local[0]
  if (!address) throw new Error('the built game could not be served')
  return { address, close: () => server.close() }
}

/**
 * @typedef {object} GameOptions
 * @property {string} [address] where the game is served; without one the build in dist/ is served for this page alone
 * @property {string} [query] of the page's address, such as "?editorPlay=1&x=20000&y=15000"
 * @property {number} [width]
 * @property {number} [height]
 * @property {number} [dpr] device px in a CSS px
 * @property {boolean} [touch] a phone: coarse pointer, touch events
 * @property {string} [userAgent] what the browser calls itself
 * @property {boolean} [realTime] leaves the page its own clock and its offline worker
 * @property {() => void} [init] runs in the page before its first script
 * @property {Record<string, string>} [storage] local storage before the first script runs
 * @property {boolean} [graphics] keeps pictures in the graphics process, as a phone does
 */

/** @param {GameOptions} [options] */
export async function openGame(options = {}) {
  const { width = 1600, height = 900, dpr = 1, touch = false, realTime = false, storage = {} } = options
  const server = options.address ? null : await serveBuild()
  const address = options.address ?? server?.address ?? ''
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: [
      ...['--disable-background-networking', '--disable-component-update', '--disable-sync', '--no-first-run', '--disable-quic'],
      ...(options.graphics
        ? ['--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist', '--enable-gpu-rasterization']
        : []),
    ],
  })
  const context = await browser.newContext({
    viewport: { width, height },
    deviceScaleFactor: dpr,
    hasTouch: touch,
    isMobile: touch,
    userAgent: options.userAgent,
    locale: 'es-CR',
    reducedMotion: realTime ? 'no-preference' : 'reduce',
    serviceWorkers: realTime ? 'allow' : 'block',
  })
  const page = await context.newPage()
  /** @type {string[]} */
  const errors = []
  page.on('pageerror', (error) => errors.push(String(error.stack ?? error)))
  page.on('console', (message) => {
    if (message.type() === 'error') errors.push(message.text())
  })
  if (!realTime) await page.addInitScript(installClock)
  if (options.init) await page.addInitScript(options.init)
  await page.addInitScript((entries) => {
    for (const [key, value] of Object.entries(entries)) if (localStorage.getItem(key) === null) localStorage.setItem(key, value)
  }, storage)
  await page.goto(address + (options.query ?? ''))

  return {
    page,
    /** The errors that the page has reported so far. */
    errors,
    /** Lets the game's clock run. @param {number} seconds @param {number} [perSecond] frames a second */
    advance: (seconds, perSecond = 60) => page.evaluate(([s, n]) => window.testClock.advance(s, n), [seconds, perSecond]),
    /** Gives the window another size, which the page hears of in its next real frame. @param {number} width @param {number} height */
    async resize(width, height) {
      await page.setViewportSize({ width, height })
      await page.evaluate(() => new Promise(window.testClock.realFrame))
    },
    /** @param {string} path of the PNG */
    shot: (path) => page.screenshot({ path }),
    async close() {
      await browser.close()
      await server?.close()
    },
  }
}

// Measures the game's frames in fixed scenes on a phone's screen. The unit is the fastest frame that could show such a picture,
// so that figures from different machines and days can be compared. Names after the command choose scenes. --count prints
// how much each section of a frame draws, which is the same on every machine. --engine times the engine without a picture:
// its steps, and the questions that it asks the world most often.
//   npm run bench -- night storm --count
import { parseArgs } from 'node:util'
import { countFrames, installCounter } from './countDrawing.mjs'
import { buildSite, ensureChromium, ensurePackages, giveUp, run, tool } from './house.mjs'

/** The player stands at (x, y), or drives from there to `to`, through ground that isn't loaded yet. */
const scenes = /** @type {Scene[]} */ ([
  { name: 'day', x: 21270, y: 15150, weather: 'sunny' },
  { name: 'night', x: 21270, y: 15150, weather: 'night' },
  { name: 'storm', x: 21270, y: 15150, weather: 'storm' },
  { name: 'shore', x: 21500, y: 16070, weather: 'sunny' },
  { name: 'open sea', x: 21500, y: 16700, weather: 'sunny', vehicle: 'panga' },
  // This place is a sandbank in the creek, among roots, buoys, fish and a fisher's net.
  { name: 'crossing', x: 26476, y: 8918, stage: 7 },
  { name: 'driving', x: 19500, y: 15572, weather: 'sunny', to: { x: 25430, y: 14938 } },
])
/** @typedef {{ name: string, x: number, y: number, weather?: string, vehicle?: string, stage?: number, to?: { x: number, y: number } }} Scene */

const phone = { width: 844, height: 390, dpr: 2, touch: true }
/** With these headers the browser's clock is finer than a tenth of a millisecond. */
const fineClock = { 'Cross-Origin-Opener-Policy': 'same-origin', 'Cross-Origin-Embedder-Policy': 'require-corp' }

/** Starts a run in the scene, after which `playFrame` runs its next frame. This runs in the page. */
function enter(/** @type {Scene} */ { x, y, to, weather, vehicle, stage }) {
  const { Game, testClock } = window
  testClock.reseed()
  // All districts are open in these modes.
  if (stage) Game.startStage(stage)
  else Game.startArcade({ weather })
  if (vehicle) Game.setVehicle(vehicle)
  Object.assign(Game.state.p, { x, y })
  Object.assign(Game.state.cam, { x, y })
  // A fast scooter's top speed, in world px a second.
  const speed = 240
  const angle = to ? Math.atan2(to.y - y, to.x - x) : 0
  let way = 0
  window.playFrame = () => {
    if (to) {
      way += speed / 60
      const [c, s] = [Math.cos(angle), Math.sin(angle)]
      Object.assign(Game.state.p, { x: x + c * way, y: y + s * way, vx: c * speed, vy: s * speed, speed })
    }
    testClock.runFrame(60)
  }
}

/**
 * Times the game's frames and minimal ones in turns, so that other work of the machine slows both alike. A minimal frame
 * draws the game's present picture from ready-made bitmaps, and as many moving things as a lively street has. This runs in
 * the page.
 */
async function timeFrames(/** @type {number} */ turns) {
  const { realNow, settled } = window.testClock
  const game = /** @type {HTMLCanvasElement} */ (document.getElementById('game-canvas'))
  const { width, height } = game
  const bitmap = (/** @type {number} */ side, /** @type {(ctx: OffscreenCanvasRenderingContext2D) => void} */ paint) => {
    const canvas = new OffscreenCanvas(side, side)
    paint(/** @type {OffscreenCanvasRenderingContext2D} */ (canvas.getContext('2d')))
    return canvas.transferToImageBitmap()
  }
  /** @type {{ x: number, y: number, picture: ImageBitmap }[]} */
  const pieces = []
  for (let y = 0; y < height; y += 256) {
    for (let x = 0; x < width; x += 256) pieces.push({ x, y, picture: bitmap(256, (ctx) => ctx.drawImage(game, -x, -y)) })
  }
  const figures = Array.from({ length: 60 }, (_, i) =>
    bitmap(48, (ctx) => {
      ctx.fillStyle = `hsl(${i * 6} 60% 60%)`
      ctx.arc(24, 24, 20, 0, 7)
      ctx.fill()
    }),
  )
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const contextOf = (/** @type {HTMLCanvasElement} */ of) => /** @type {CanvasRenderingContext2D} */ (of.getContext('2d', { alpha: false }))
  const least = contextOf(canvas)
  const paintLeast = (/** @type {number} */ frame) => {
    for (const { x, y, picture } of pieces) least.drawImage(picture, x - frame, y)
    for (const [i, figure] of figures.entries()) least.drawImage(figure, (i * 137 + frame) % width, (i * 61) % height)
  }

  const time = (/** @type {CanvasRenderingContext2D} */ ctx, /** @type {(frame: number) => void} */ run) =>
    Array.from({ length: 5 }, (_, frame) => {
      const start = realNow()
      run(frame)
      // Reading a pixel back waits until everything before it has been drawn.
      ctx.getImageData(0, 0, 1, 1)
      return realNow() - start
    })
  const timed = []
  for (let turn = 0; turn < turns; turn++) {
    timed.push({ game: time(contextOf(game), window.playFrame), least: time(least, paintLeast) })
    await settled()
  }
  return timed
}

const quantile = (/** @type {number[]} */ values, /** @type {number} */ part) =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length * part)]
const median = (/** @type {number[]} */ values) => quantile(values, 0.5)

/** The time of a usual frame, and the time that one frame in a hundred exceeds. Both are multiples of a minimal frame's. */
function multiples(/** @type {Awaited<ReturnType<typeof timeFrames>>} */ turns) {
  const least = median(turns.flatMap((turn) => turn.least))
  return {
    usual: median(turns.map((turn) => median(turn.game) / median(turn.least))),
    slow:
      quantile(
        turns.flatMap((turn) => turn.game),
        0.99,
      ) / least,
  }
}

ensurePackages()
const off = /** @type {const} */ ({ type: 'boolean', default: false })
const { values, positionals } = parseArgs({ options: { count: off, engine: off }, allowPositionals: true })
if (values.engine) process.exit(run(tool('vitest'), ['bench', '--run', '--project', 'unit']))
const unknown = positionals.find((word) => !scenes.some(({ name }) => name.includes(word)))
if (unknown !== undefined) giveUp(`There is no scene called "${unknown}": choose from ${scenes.map(({ name }) => name).join(', ')}.`)
ensureChromium()
buildSite()
const { openGame, serveBuild } = await import('../test/pageDriver.js')
const { address, close } = await serveBuild(fineClock)

/**
 * Measures in a fresh page, once the ground around the player has been painted.
 * @template Measured
 * @param {Scene} scene
 * @param {(argument: number) => Promise<Measured>} measure runs in the page
 * @param {number} argument
 */
async function inScene(scene, measure, argument) {
  const game = await openGame({
    ...phone,
    address,
    query: `?editorPlay=1&x=${scene.x}&y=${scene.y}`,
    init: values.count ? installCounter : undefined,
  })
  await game.advance(0.5)
  await game.page.evaluate(enter, scene)
  await game.advance(4)
  const measured = await game.page.evaluate(measure, argument)
  for (const error of game.errors) console.error(error)
  await game.close()
  return measured
}

const row = (/** @type {string} */ name, /** @type {string[]} */ ...columns) =>
  console.log(name.padEnd(18) + columns.map((column) => column.padStart(10)).join(''))

if (!values.count) row('× the least frame', 'usual', '1 in 100')
for (const scene of scenes.filter(({ name }) => !positionals.length || positionals.some((word) => name.includes(word)))) {
  if (values.count) {
    row(`\n${scene.name}`, ' calls', 'points', 'screens')
    for (const { section, calls, points, screens } of await inScene(scene, countFrames, 20)) {
      row(`  ${section}`, calls.toFixed(0), points.toFixed(0), screens.toFixed(2))
    }
  } else {
    // Some 25 seconds of driving. The better of two pages counts, since the machine may have slowed the other one.
    /** @type {ReturnType<typeof multiples>[]} */
    const runs = []
    for (let i = 0; i < 2; i++) runs.push(multiples(await inScene(scene, timeFrames, scene.to ? 290 : 60)))
    row(scene.name, .../** @type {const} */ (['usual', 'slow']).map((figure) => Math.min(...runs.map((run) => run[figure])).toFixed(1)))
  }
}
await close()
process.exit()

// Measures the fixed scenes in Chromium: the milliseconds of each section of a frame as medians, and as multiples of a
// reference frame measured in the same run, so that figures from different machines can be compared. First come the
// small functions that everything leans on: the *.bench.ts files beside the code.
import { ensureChromium, ensurePackages, giveUp, run, tool } from './house.mjs'

ensurePackages()
process.env.CHROMIUM = ensureChromium()
if (run(process.execPath, ['tools/build.mjs', '--quiet']) !== 0) giveUp('The site could not be built: the lines above say why.')
run(tool('vitest'), ['bench', '--run', '--project', 'unit'])
const { openGame, serveBuild } = await import('../test/pageDriver.js')
const { scenes } = await import('../test/scenes.js')

const FRAMES = 240

/** In the page: keeps the frame callbacks, so that each frame can be timed with its drawing done. */
function holdFrames() {
  let held = []
  window.requestAnimationFrame = (callback) => held.push(callback)
  window.__prof = {}
  window.runFrame = (now) => {
    const due = held
    held = []
    const before = { ...window.__prof }
    const start = performance.now()
    for (const callback of due) callback(now)
    // Reading a pixel back waits until everything before it has been drawn.
    document.getElementById('game-canvas')?.getContext('2d')?.getImageData(0, 0, 1, 1)
    const sections = { frame: performance.now() - start }
    for (const [name, value] of Object.entries(window.__prof)) sections[name] = value - (before[name] ?? 0)
    return sections
  }
}

/** In the page: a frame of ready-made bitmaps, 40 large and 400 small, which any machine that can play draws with ease. */
function timeReference(frames) {
  const bitmap = (size, hue) => {
    const made = new OffscreenCanvas(size, size)
    const ctx = made.getContext('2d')
    ctx.fillStyle = `hsl(${hue} 60% 60%)`
    ctx.fillRect(0, 0, size, size)
    return made
  }
  const large = Array.from({ length: 40 }, (_, i) => bitmap(256, i * 9))
  const small = Array.from({ length: 20 }, (_, i) => bitmap(32, i * 18))
  const canvas = document.createElement('canvas')
  canvas.width = innerWidth
  canvas.height = innerHeight
  const ctx = canvas.getContext('2d')
  const times = []
  for (let frame = 0; frame < frames; frame++) {
    const start = performance.now()
    for (const [i, picture] of large.entries()) ctx.drawImage(picture, (i % 8) * 200 - frame, Math.floor(i / 8) * 200)
    for (let i = 0; i < 400; i++) ctx.drawImage(small[i % 20], (i * 37 + frame) % innerWidth, (i * 61) % innerHeight)
    ctx.getImageData(0, 0, 1, 1)
    times.push(performance.now() - start)
  }
  return times
}

const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]
const { address, close } = await serveBuild()
console.log(`Medians of ${FRAMES} frames, in ms; × the reference frame.`)
for (const scene of scenes) {
  const game = await openGame({ address, query: scene.query, width: scene.width, height: scene.height, realTime: true, init: holdFrames })
  const reference = median(await game.page.evaluate(timeReference, 60))
  if (scene.prepare) await game.page.evaluate(scene.prepare)
  const frames = await game.page.evaluate(async (count) => {
    const measured = []
    for (let i = -120; i < count; i++) {
      const sections = window.runFrame((i + 200) * (1000 / 60))
      if (i >= 0) measured.push(sections)
      // Lets tiles and images arrive.
      if (i < 0 || i % 20 === 0) await new Promise((done) => setTimeout(done, 10))
    }
    return measured
  }, FRAMES)
  console.log(`\n${scene.name}   reference ${reference.toFixed(2)}`)
  for (const name of new Set(frames.flatMap(Object.keys))) {
    const values = frames.map((frame) => frame[name] ?? 0)
    const worst = Math.max(...values)
    console.log(
      `  ${name.padEnd(14)} ${median(values).toFixed(2).padStart(8)}  × ${(median(values) / reference).toFixed(2)}   worst ${worst.toFixed(2)}`,
    )
  }
  for (const error of game.errors) console.error(`  ${error}`)
  await game.close()
}
await close()
process.exit()

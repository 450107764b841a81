// Measures the fixed scenes in Chromium: the milliseconds of each section of a frame, and how often the reference frame
// would fit into it, so that figures from different machines can be compared. Names after the command choose scenes:
//   npm run bench -- night storm
import { buildSite, ensureChromium, ensurePackages } from './house.mjs'

ensurePackages()
ensureChromium()
buildSite()
const { openGame, serveBuild } = await import('../test/pageDriver.js')
const { scenes } = await import('../test/scenes.js')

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
    document.getElementById('game-canvas').getContext('2d').getImageData(0, 0, 1, 1)
    const sections = { frame: performance.now() - start }
    for (const [name, value] of Object.entries(window.__prof)) sections[name] = value - (before[name] ?? 0)
    return sections
  }
}

/**
 * In the page: the picture that the game shows now, drawn from ready-made bitmaps, and as many moving things as a lively
 * street has. That is the least that a frame of this picture can cost.
 */
async function timeReference(frames) {
  const game = document.getElementById('game-canvas')
  const { width, height } = game
  const pieces = []
  for (let y = 0; y < height; y += 256) {
    for (let x = 0; x < width; x += 256) {
      const bitmap = new OffscreenCanvas(256, 256)
      bitmap.getContext('2d').drawImage(game, -x, -y)
      pieces.push({ x, y, bitmap })
    }
  }
  const figures = Array.from({ length: 60 }, (_, i) => {
    const bitmap = new OffscreenCanvas(48, 48)
    const ctx = bitmap.getContext('2d')
    ctx.fillStyle = `hsl(${i * 6} 60% 60%)`
    ctx.arc(24, 24, 20, 0, 7)
    ctx.fill()
    return bitmap
  })
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  const ctx = canvas.getContext('2d')
  const times = []
  for (let frame = 0; frame < frames; frame++) {
    const start = performance.now()
    ctx.clearRect(0, 0, width, height)
    for (const { x, y, bitmap } of pieces) ctx.drawImage(bitmap, x - (frame % 8), y)
    for (const [i, figure] of figures.entries()) ctx.drawImage(figure, (i * 137 + frame * 1.3) % width, (i * 61) % height)
    ctx.getImageData(0, 0, 1, 1)
    times.push(performance.now() - start)
    await new Promise((done) => setTimeout(done, 4))
  }
  return times
}

/** In the page. The first frames let tiles and images arrive and aren't counted. */
async function timeFrames({ count, each }) {
  const before = each && new Function(`return ${each}`)()
  const measured = []
  for (let i = -120; i < count; i++) {
    if (i >= 0) before?.(i)
    window.frameTime = (window.frameTime ?? 0) + 1000 / 60
    const sections = window.runFrame(window.frameTime)
    if (i >= 0) measured.push(sections)
    // As in play there is a rest between two frames, in which tiles arrive and the machine cools down.
    await new Promise((done) => setTimeout(done, i < 0 ? 30 : 4))
  }
  return measured
}

const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]
const wanted = process.argv.slice(2)
const { address, close } = await serveBuild()
for (const scene of scenes.filter(({ name }) => !wanted.length || wanted.some((word) => name.includes(word)))) {
  const game = await openGame({ address, query: '?editorPlay=1&x=21270&y=15150', realTime: true, init: holdFrames })
  await game.page.evaluate(timeFrames, { count: 0 })
  // Virtual machines lose their processors for some ms now and then, and even the reference frame takes ten times as long.
  // What a frame itself costs is its best time of many.
  const runs = []
  for (let i = 0; i < (scene.target.worst ? 8 : 2); i++) {
    await game.page.evaluate(scene.prepare)
    runs.push(await game.page.evaluate(timeFrames, { count: scene.frames ?? 240, each: scene.each?.toString() }))
  }
  const frames = runs[0].map((_, i) => runs.map((run) => run[i]).reduce((a, b) => (b.frame < a.frame ? b : a)))
  const references = []
  for (let i = 0; i < 5; i++) references.push(median(await game.page.evaluate(timeReference, 60)))
  const reference = Math.min(...references)
  console.log(`\n${scene.name}: the reference frame takes ${reference.toFixed(2)} ms`)
  const slowest = frames.reduce((a, b) => (b.frame > a.frame ? b : a))
  console.log(`  ${'in ms'.padEnd(16)}  usual      ×    slowest frame      ×`)
  for (const name of new Set(frames.flatMap(Object.keys))) {
    const usual = median(runs.flat().map((frame) => frame[name] ?? 0))
    const worst = slowest[name] ?? 0
    const missed = name === 'frame' && (usual > scene.target.median * reference || worst > scene.target.worst * reference)
    const columns = [usual, usual / reference, worst, worst / reference].map((value, i) => value.toFixed(2).padStart([7, 7, 17, 7][i]))
    console.log(`  ${name.padEnd(16)}${columns.join('')}${missed ? `   MISSED ${JSON.stringify(scene.target)}` : ''}`)
  }
  for (const error of game.errors) console.error(`  ${error}`)
  await game.close()
}
await close()
process.exit()

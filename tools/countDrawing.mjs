// Counts how much each section of a frame draws: canvas calls, points of paths, and painted pixels in screens full. Both
// functions run in the page.

/** Has to run before the page's own scripts, since some of them keep references to canvas functions. */
export function installCounter() {
  const pathCalls = ['moveTo', 'lineTo', 'arc', 'arcTo', 'ellipse', 'rect', 'roundRect', 'quadraticCurveTo', 'bezierCurveTo']
  const styles = ['lineWidth', 'lineCap', 'lineJoin', 'miterLimit', 'lineDashOffset', 'font', 'textAlign', 'textBaseline']
  window.drawingCounter = { on: false, calls: 0, points: 0, copies: new Map() }
  const counter = window.drawingCounter

  /** A canvas of the same size, on which every drawing makes its pixels one step redder. @param {CanvasRenderingContext2D} ctx */
  function copyOf(ctx) {
    const { width, height } = ctx.canvas
    const known = counter.copies.get(ctx)
    if (known?.canvas.width === width && known.canvas.height === height) return known
    const copy = /** @type {OffscreenCanvasRenderingContext2D} */ (
      new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true })
    )
    Object.assign(copy, { globalCompositeOperation: 'lighter', fillStyle: '#010000', strokeStyle: '#010000' })
    counter.copies.set(ctx, copy)
    return copy
  }

  /** @param {any} ctx @param {string} name @param {any[]} args */
  function count(ctx, name, args) {
    counter.calls++
    counter.points += pathCalls.includes(name) ? 1 : (args[0]?.points ?? 0)
    /** @type {any} */
    const copy = copyOf(ctx)
    for (const style of styles) copy[style] = ctx[style]
    copy.setLineDash(ctx.getLineDash())
    copy.setTransform(ctx.getTransform())
    if (name !== 'drawImage') return copy[name](...args)
    const [{ width, height }, ...box] = args
    const [x, y, w = width, h = height] = box.slice(-4)
    copy.fillRect(x, y, w, h)
  }

  /** @type {{ prototype: any }[]} */
  const contexts = [CanvasRenderingContext2D, OffscreenCanvasRenderingContext2D]
  for (const { prototype } of contexts) {
    for (const [name, { value: call }] of Object.entries(Object.getOwnPropertyDescriptors(prototype))) {
      if (typeof call !== 'function' || /^(constructor|get|is|create|put|measure)/.test(name)) continue
      prototype[name] = function (/** @type {any[]} */ ...args) {
        if (counter.on) {
          // Calls on the copy aren't counted.
          counter.on = false
          count(this, name, args)
          counter.on = true
        }
        return call.apply(this, args)
      }
    }
  }
  /** @type {any} */
  const path = Path2D.prototype
  for (const name of [...pathCalls, 'addPath']) {
    const call = path[name]
    path[name] = function (/** @type {any[]} */ ...args) {
      this.points = (this.points ?? 0) + (name === 'addPath' ? (args[0].points ?? 0) : 1)
      return call.apply(this, args)
    }
  }
}

/** How much each section of a frame draws, as the mean of `frames` frames. A section's figures include its inner sections. */
export async function countFrames(/** @type {number} */ frames) {
  const counter = window.drawingCounter
  const { width, height } = /** @type {HTMLCanvasElement} */ (document.getElementById('game-canvas'))

  function paintedPixels() {
    let sum = 0
    for (const copy of counter.copies.values()) {
      const { data } = copy.getImageData(0, 0, copy.canvas.width, copy.canvas.height)
      for (let i = 0; i < data.length; i += 4) sum += data[i]
    }
    return sum
  }

  // The game's stopwatch gets the number of a reading instead of the time. The duration that it notes for a section then
  // tells how many readings ago the section began.
  const readings = [{ calls: 0, points: 0, pixels: 0 }]
  performance.now = () => {
    const { calls, points } = counter
    const last = readings[readings.length - 1]
    counter.on = false
    readings.push(last.calls === calls ? last : { calls, points, pixels: paintedPixels() })
    counter.on = true
    return readings.length - 1
  }
  const sections = new Map()
  const things = /^(n|frames)$|(Candidates|XPass|YCulled)$/
  window.__prof = new Proxy(
    {},
    {
      set(_, name, readingsAgo) {
        const section = String(name)
        if (things.test(section)) return true
        const from = readings[readings.length - 1 - readingsAgo]
        const to = readings[readings.length - 1]
        const row = sections.get(section) ?? { section, calls: 0, points: 0, screens: 0 }
        row.calls += (to.calls - from.calls) / frames
        row.points += (to.points - from.points) / frames
        row.screens += (to.pixels - from.pixels) / (width * height) / frames
        sections.set(section, row)
        return true
      },
    },
  )

  for (let frame = 0; frame < frames; frame++) {
    counter.on = true
    window.playFrame()
    counter.on = false
    // The copies are cleared every frame, since a pixel can't count further than 255.
    counter.copies.clear()
    readings.splice(1, readings.length, { calls: counter.calls, points: counter.points, pixels: 0 })
    await window.testClock.settled()
  }
  return [...sections.values()].filter(({ calls }) => calls)
}

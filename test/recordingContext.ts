// A 2D context that draws nothing and records every call, with its transform, inks and alpha. It throws at once if an
// argument should be a number and isn't, or if a restore has no save.

type Matrix = [number, number, number, number, number, number]

export interface DrawCall {
  name: string
  args: unknown[]
  transform: Matrix
  alpha: number
  fill: unknown
  stroke: unknown
  font: string
  composite: string
}

interface Inks {
  transform: Matrix
  globalAlpha: number
  fillStyle: unknown
  strokeStyle: unknown
  font: string
  lineWidth: number
  globalCompositeOperation: string
  [name: string]: unknown
}

const freshInks = (): Inks => ({
  transform: [1, 0, 0, 1, 0, 0],
  globalAlpha: 1,
  fillStyle: '#000000',
  strokeStyle: '#000000',
  font: '10px sans-serif',
  lineWidth: 1,
  globalCompositeOperation: 'source-over',
  lineCap: 'butt',
  lineJoin: 'miter',
  textAlign: 'start',
  textBaseline: 'alphabetic',
  shadowBlur: 0,
  shadowColor: 'rgba(0, 0, 0, 0)',
  imageSmoothingEnabled: true,
})

function multiply(m: Matrix, n: Matrix): Matrix {
  const [a, b, c, d, e, f] = m
  const [g, h, i, j, k, l] = n
  return [a * g + c * h, b * g + d * h, a * i + c * j, b * i + d * j, a * k + c * l + e, b * k + d * l + f]
}

const transforms: Record<string, (m: Matrix, args: number[]) => Matrix> = {
  setTransform: (_, [a, b, c, d, e, f]) => [a, b, c, d, e, f],
  resetTransform: () => [1, 0, 0, 1, 0, 0],
  transform: (m, [a, b, c, d, e, f]) => multiply(m, [a, b, c, d, e, f]),
  translate: (m, [x, y]) => multiply(m, [1, 0, 0, 1, x, y]),
  scale: (m, [x, y]) => multiply(m, [x, 0, 0, y, 0, 0]),
  rotate: (m, [angle]) => multiply(m, [Math.cos(angle), Math.sin(angle), -Math.sin(angle), Math.cos(angle), 0, 0]),
}

const gradient = () => ({
  stops: [] as [number, string][],
  addColorStop(at: number, color: string) {
    if (!(at >= 0 && at <= 1)) throw new Error(`a gradient stop at ${at}`)
    this.stops.push([at, color])
  },
})

const answers: Record<string, (args: unknown[]) => unknown> = {
  measureText: ([text]) => ({ width: String(text).length * 6 }),
  createLinearGradient: gradient,
  createRadialGradient: gradient,
  createPattern: ([picture]) => ({ picture }),
  getTransform: () => ({ a: 1, b: 0, c: 0, d: 1, e: 0, f: 0 }),
}

export interface RecordingContext {
  ctx: CanvasRenderingContext2D
  calls: DrawCall[]
  /** The calls of the function with this name. */
  named: (name: string) => DrawCall[]
  /** Throws if a save has had no restore. */
  finish: () => void
  clear: () => void
}

export function recordingContext(width = 800, height = 450): RecordingContext {
  const calls: DrawCall[] = []
  const saved: Inks[] = []
  let inks = freshInks()

  function call(name: string, args: unknown[]) {
    for (const [index, value] of args.entries()) {
      if (value === undefined || (typeof value === 'number' && !Number.isFinite(value))) {
        throw new Error(`${name}: argument ${index + 1} is ${value}`)
      }
    }
    if (name === 'save') saved.push({ ...inks })
    else if (name === 'restore') {
      const before = saved.pop()
      if (!before) throw new Error('restore without save')
      inks = before
    } else if (Object.hasOwn(transforms, name)) inks.transform = transforms[name](inks.transform, args as number[])
    calls.push({
      name,
      args,
      transform: inks.transform,
      alpha: inks.globalAlpha,
      fill: inks.fillStyle,
      stroke: inks.strokeStyle,
      font: inks.font,
      composite: inks.globalCompositeOperation,
    })
    return Object.hasOwn(answers, name) ? answers[name](args) : undefined
  }

  const canvas = { width, height, clientWidth: width, clientHeight: height }
  const ctx = new Proxy({} as Record<string, unknown>, {
    get(_, name: string) {
      if (name === 'canvas') return canvas
      if (Object.hasOwn(inks, name) && name !== 'transform') return inks[name]
      return (...args: unknown[]) => call(name, args)
    },
    set(_, name: string, value) {
      if (typeof value === 'number' && !Number.isFinite(value)) throw new Error(`${name} is ${value}`)
      if (value === undefined) throw new Error(`${name} is undefined`)
      inks[name] = value
      return true
    },
  })

  return {
    ctx: ctx as unknown as CanvasRenderingContext2D,
    calls,
    named: (name) => calls.filter((entry) => entry.name === name),
    finish() {
      if (saved.length) throw new Error(`${saved.length} saves without restore`)
    },
    clear() {
      calls.length = 0
    },
  }
}

/** Installs a Path2D that records its steps, and an OffscreenCanvas with a recording context, for painters that make some. */
export function installCanvasTypes() {
  class RecordingPath {
    readonly steps: { name: string; args: unknown[] }[] = []
    constructor() {
      // biome-ignore lint/correctness/noConstructorReturn: a path answers any drawing call, so it has to be a proxy
      return new Proxy(this, {
        get: (path, name: string) =>
          name in path ? path[name as keyof typeof path] : (...args: unknown[]) => void path.steps.push({ name, args }),
      })
    }
  }
  class RecordingCanvas {
    recording: RecordingContext
    #size: [number, number]
    constructor(...size: [number, number]) {
      this.#size = size
      this.recording = recordingContext(...size)
    }
    get width() {
      return this.#size[0]
    }
    /** Setting the width empties the canvas and resets its context, as in a browser. */
    set width(width: number) {
      this.#size[0] = width
      this.recording = recordingContext(...this.#size)
    }
    get height() {
      return this.#size[1]
    }
    set height(height: number) {
      this.#size[1] = height
      this.recording = recordingContext(...this.#size)
    }
    getContext() {
      return this.recording.ctx
    }
    transferToImageBitmap() {
      const { width, height, recording } = this
      const calls = [...recording.calls]
      recording.clear()
      return { width, height, recording: { ...recording, calls }, close() {} }
    }
  }
  Object.assign(globalThis, { Path2D: RecordingPath, OffscreenCanvas: RecordingCanvas })
}

// The only frame loop. It runs as long as the page lives, even if something in a frame fails.
import { clamp } from '../../basics/clamp.ts'
import { count, countSince, stopwatch } from '../../basics/profile.ts'
import { attachTouchSteering } from '../drive/controls.ts'
import { state } from '../state.ts'
import { stepRun } from './step.ts'
import { stepAttract } from './tour.ts'

/** The picture as the engine knows it, handed in together with the canvas. */
export interface Picture {
  setUp(canvas: HTMLCanvasElement): void
  draw(seconds: number): void
}

const LONGEST_STEP = 0.05

let picture: Picture | undefined
let canvas: HTMLCanvasElement
let lastFrameTime = 0

/** The most errors that are logged, since some have another text in every frame. */
const MOST_REPORTS = 20
const reported = new Set<string>()

function report(error: unknown) {
  const message = String(error)
  if (reported.size < MOST_REPORTS && !reported.has(message)) {
    reported.add(message)
    console.error(error)
  }
  // States saved before the drawing broke off would pile up frame by frame. Restoring more than were saved does nothing.
  const ctx = canvas.getContext('2d')
  for (let saved = 0; ctx && saved < 100; saved++) ctx.restore()
}

/** Runs one half of the frame, the step or the drawing, and counts its time. */
function run(section: string, task: (value: number) => void, value: number) {
  const start = stopwatch()
  try {
    task(value)
  } catch (error) {
    report(error)
  }
  countSince(start, section)
}

function step(dt: number) {
  if (state.running) stepRun(dt)
  else if (state.attract) stepAttract(dt)
}

function frameLoop(ts: number) {
  // The next frame is requested first, so that an error in this one doesn't end the game.
  requestAnimationFrame(frameLoop)
  // In some browsers a frame may have an earlier time than the one before, hence the 0.
  const dt = clamp((ts - lastFrameTime) / 1000, 0, LONGEST_STEP)
  lastFrameTime = ts
  run('update', step, dt)
  run('render', picture!.draw, ts / 1000)
  count('frames', 1)
}

/** Starts the picture, the touch steering and the loop. May only be called once per page. */
export function attachCanvas(element: HTMLCanvasElement, painter: Picture) {
  if (picture) return
  picture = painter
  canvas = element
  painter.setUp(element)
  attachTouchSteering(element)
  requestAnimationFrame((ts) => {
    lastFrameTime = ts
    frameLoop(ts)
  })
}

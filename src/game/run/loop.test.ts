import { expect, test, vi } from 'vitest'
import { playIn } from '../../../test/playRun.ts'
import { state } from '../state.ts'
import { Game } from './Game.ts'
import { attractPath } from './tour.ts'

let frames: FrameRequestCallback[] = []

function frame(ms: number) {
  const due = frames
  frames = []
  for (const callback of due) callback(ms)
}

test('the loop starts once, steps at most 0.05 s and never back, survives a fault and tells it once', async () => {
  await playIn()
  vi.stubGlobal('requestAnimationFrame', (callback: FrameRequestCallback) => frames.push(callback))
  vi.stubGlobal('window', new EventTarget())
  const saved: string[] = []
  const ctx = { restore: () => saved.pop() }
  const canvas = Object.assign(new EventTarget(), { getContext: () => ctx }) as unknown as HTMLCanvasElement
  let fault = ''
  const picture = {
    setUp: vi.fn(),
    draw: vi.fn(() => {
      saved.push('state')
      if (fault) throw new Error(fault)
      saved.pop()
    }),
  }
  Game.attachCanvas(canvas, picture)
  Game.attachCanvas(canvas, picture)
  expect(picture.setUp).toHaveBeenCalledOnce()

  Game.startStage(0)
  frame(5000)
  expect(state.timeLeft).toBe(115)
  frame(7000)
  expect(state.timeLeft).toBeCloseTo(114.95)
  frame(6000)
  expect(state.timeLeft).toBeCloseTo(114.95)
  frame(7000)

  const complaints = vi.spyOn(console, 'error').mockImplementation(() => {})
  fault = 'no such tree'
  frame(7016)
  frame(7033)
  fault = ''
  frame(7050)
  expect(complaints).toHaveBeenCalledOnce()
  expect(saved).toEqual([])
  expect(picture.draw).toHaveBeenCalledTimes(7)
  expect(state.timeLeft).toBeCloseTo(114.85)
  complaints.mockRestore()

  Game.quit()
  Game.setAttract(true)
  const { pts } = attractPath()
  frame(7070)
  expect(Math.hypot(state.cam.x - pts[0], state.cam.y - pts[1])).toBeLessThan(1)
  frame(7120)
  expect(state.weather).toBe('sunset')
  expect(Math.hypot(state.cam.x - pts[0], state.cam.y - pts[1])).toBeCloseTo(40 * 0.07)
})

// The tutorial teaches driving in lessons. Each lesson has a gate, a function that tells whether the player has passed it.
import { playConfig, type TutorialStep } from '../../assets/playConfig.ts'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { shortestTurn } from '../../basics/angle.ts'
import { readStored, writeStored } from '../../services/storage.ts'
import { playerSettings } from '../data/playerSettings.ts'
import { controls } from '../drive/controls.ts'
import { state, type TutorialState } from '../state.ts'

const DONE_KEY = 'copaluz_tutorial_done_v1'
const { steps, sound } = playConfig.tutorial

const firstKioskStep = steps.findIndex(({ gate }) => gate === 'carrying')

/** Whether the current lesson is about orders. The first ones are about driving, and the last one only says goodbye. */
export function learnsOrders() {
  const { step = firstKioskStep } = state.tutorial ?? {}
  return step >= firstKioskStep && step < steps.length - 1
}

/** A vehicle that is slower than this stands, in px/s. */
const STANDING = 5

type Gate = (tutorial: TutorialState, dt: number, step: Required<TutorialStep>) => boolean

/** The gates by name. Seconds of doing something add up over the whole tutorial. */
export const tutorialGates: Record<string, Gate> = {
  driveAndTurn: ({ dist, turn }, _dt, { distancePx, turnRadians }) => dist > distancePx && turn > turnRadians,
  holdSpeed(tutorial, dt, { speed, seconds }) {
    if (state.p.speed > speed * playerSettings.speed) tutorial.fast += dt
    return tutorial.fast > seconds
  },
  holdBoost(tutorial, dt, { seconds }) {
    if (controls.boost) tutorial.boost += dt
    return tutorial.boost > seconds
  },
  // A braking vehicle falls below the speed within a twentieth of a second, on a slow phone within one frame. So the brake
  // counts for as long as it's held, if the vehicle was faster and hasn't stood since. It may have slowed down meanwhile: on a
  // phone the steering thumb needs a second to get to the brake.
  brakeAtSpeed(tutorial, dt, { speed, seconds }) {
    const braking = controls.brake > 0
    const rolling = state.p.speed > STANDING
    tutorial.wasFast = state.p.speed > speed || (tutorial.wasFast && (rolling || braking))
    if (braking && tutorial.wasFast) tutorial.brake += dt
    return tutorial.brake > seconds
  },
  carrying: () => state.carrying !== null,
  delivered: (_tutorial, _dt, { count = 1 }) => state.deliveries >= count,
  linger: (tutorial, dt, { seconds }) => (tutorial.doneT += dt) > seconds,
}

export function resetTutorialState() {
  const { x, y, a } = state.p
  state.tutorial = {
    step: 0,
    total: steps.length,
    dist: 0,
    turn: 0,
    fast: 0,
    boost: 0,
    brake: 0,
    wasFast: false,
    doneT: 0,
    lastX: x,
    lastY: y,
    lastA: a,
  }
}

export function advanceTutorial(tutorial: TutorialState) {
  tutorial.step++
  SoundEngine.play(sound)
}

export function stepTutorial(dt: number) {
  const { tutorial, p } = state
  if (!tutorial) return
  tutorial.dist += Math.hypot(p.x - tutorial.lastX, p.y - tutorial.lastY)
  tutorial.turn += Math.abs(shortestTurn(p.a - tutorial.lastA))
  Object.assign(tutorial, { lastX: p.x, lastY: p.y, lastA: p.a })

  const step = steps[tutorial.step]
  if (!step) return
  if (!tutorialGates[step.gate]?.(tutorial, dt, step as Required<TutorialStep>)) {
    // A player who has lost the order goes back to the lesson about fetching one.
    if (step.gate === 'delivered' && !state.carrying) tutorial.step = firstKioskStep
    return
  }
  if (tutorial.step < steps.length - 1) return advanceTutorial(tutorial)
  markTutorialDone()
  state.won = true
}

/** The text key of the current lesson's hint. */
export function tutorialStepKey(): string | null {
  if (!state.tutorial) return null
  const { key, platform } = steps[Math.min(state.tutorial.step, steps.length - 1)]
  if (!platform) return key
  return globalThis.matchMedia?.('(pointer: coarse)').matches ? `${key}.touch` : `${key}.keys`
}

export const tutorialDone = () => readStored(DONE_KEY) === '1'
export const markTutorialDone = () => writeStored(DONE_KEY, '1')

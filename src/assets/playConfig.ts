// The tutorial's lessons, and which districts a new player finds open.
import type { SoundName } from './sounds.ts'

export interface TutorialStep {
  id: string
  /** The key of the hint's text. With `platform` there are two texts, one for fingers and one for the keyboard. */
  key: string
  platform?: boolean
  gate: string
  distancePx?: number
  turnRadians?: number
  speed?: number
  seconds?: number
  count?: number
}

interface PlayConfig {
  /** `sound` is heard whenever a lesson is passed. */
  tutorial: { sound: SoundName; steps: TutorialStep[] }
  unlocks: {
    startsUnlocked: string[]
    /** Districts that stay closed in every mode. */
    mvpLocked: string[]
  }
}

export const playConfig: PlayConfig = {
  tutorial: {
    sound: 'perfect',
    steps: [
      { id: 'steer', key: 'tut.steer', platform: true, gate: 'driveAndTurn', distancePx: 260, turnRadians: 1.6 },
      { id: 'speed', key: 'tut.speed', platform: true, gate: 'holdSpeed', speed: 170, seconds: 0.8 },
      { id: 'turbo', key: 'tut.turbo', platform: true, gate: 'holdBoost', seconds: 0.6 },
      { id: 'brake', key: 'tut.brake', platform: true, gate: 'brakeAtSpeed', speed: 70, seconds: 0.4 },
      { id: 'pickup', key: 'tut.pickup', gate: 'carrying' },
      { id: 'deliver', key: 'tut.deliver', gate: 'delivered', count: 1 },
      { id: 'done', key: 'tut.done', gate: 'linger', seconds: 4 },
    ],
  },
  unlocks: {
    startsUnlocked: ['faro', 'carmen'],
    mvpLocked: [],
  },
}

// The tutorial's lessons, and which districts a new player finds open.
import document from '../../assets/playConfig.json' with { type: 'json' }

export interface TutorialStep {
  id: string
  /** The hint's text; with `platform` there is one for fingers and one for keys. */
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
  tutorial: { sound: string; steps: TutorialStep[] }
  unlocks: {
    startsUnlocked: string[]
    /** Districts that no mode lets anybody into. */
    mvpLocked: string[]
  }
}

export const playConfig: PlayConfig = document

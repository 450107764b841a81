// What the story's screens say of a stage.

import { state } from '../../game/state.ts'
import { isMvpLocked } from '../../game/story/districts.ts'
import { world } from '../../world/current.ts'
import type { Stage } from '../../world/manifestTypes.ts'
import type { IconName } from '../kit/icons.tsx'

const weatherIcons: Record<string, IconName> = { sunny: 'sun', sunset: 'sunset', storm: 'storm', night: 'moon' }
export const weatherIcon = (weather: string): IconName => weatherIcons[weather] ?? 'sun'

type Lock = 'soon' | 'locked' | null

/** Closed to everyone for now. The lancha to Pitahaya doesn't sail yet. */
export const isSoon = (stage: Stage) => isMvpLocked(stage.district) || stage.kind === 'crossing'

export const isCleared = (stage: Stage) => state.progress?.clearedStages.includes(stage.id) ?? false

/** The stage that has to be cleared first: the nearest earlier one that isn't open to everyone. */
export const gateStage = (stages: Stage[], index: number) => stages.slice(0, index).findLast((stage) => !stage.openAlways)

export function stageLock(stages: Stage[], index: number): Lock {
  const stage = stages[index]
  if (isSoon(stage)) return 'soon'
  const gate = gateStage(stages, index)
  return stage.openAlways || !gate || isCleared(gate) ? null : 'locked'
}

/** Where the story goes on. */
export const firstOpenTask = () =>
  Math.max(
    0,
    world.STAGES.findIndex((stage) => !isCleared(stage) && !isSoon(stage)),
  )

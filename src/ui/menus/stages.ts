// Facts about the story's stages, for the screens.
import type { Weather } from '../../assets/weathers.ts'
import { crossingCondition } from '../../game/crossing/conditions.ts'
import { crossingRuns } from '../../game/garage/progress.ts'
import { state } from '../../game/state.ts'
import { isMvpLocked } from '../../game/story/districts.ts'
import { world } from '../../world/current.ts'
import { StageKind } from '../../world/enums.ts'
import type { Stage } from '../../world/manifestTypes.ts'
import type { IconName } from '../kit/icons.tsx'

export const weatherIcons: Record<Weather, IconName> = { sunny: 'sun', sunset: 'sunset', night: 'moon', storm: 'storm' }

export const isCrossing = (stage: Stage | null) => stage?.kind === StageKind.CROSSING

/** The tide and the sky of the next run, if the stage is a crossing. */
export const nextCondition = (stage: Stage) => (isCrossing(stage) ? crossingCondition(crossingRuns(stage.id)) : null)

export const nextWeather = (stage: Stage) => nextCondition(stage)?.weather ?? stage.weather

type Lock = 'soon' | 'locked' | null

/** Whether the stage is still closed to everybody. */
export const isSoon = (stage: Stage) => isMvpLocked(stage.district)

export const isCleared = (stage: Stage) => state.progress?.clearedStages.includes(stage.id) ?? false

/** The stage that has to be cleared first: the nearest earlier one that isn't open to everyone. */
export const gateStage = (stages: Stage[], index: number) => stages.slice(0, index).findLast((stage) => !stage.openAlways)

export function stageLock(stages: Stage[], index: number): Lock {
  const stage = stages[index]
  if (isSoon(stage)) return 'soon'
  const gate = gateStage(stages, index)
  return stage.openAlways || !gate || isCleared(gate) ? null : 'locked'
}

/** The stage with which the story goes on. */
export const firstOpenTask = () =>
  Math.max(
    0,
    world.STAGES.findIndex((stage) => !isCleared(stage) && !isSoon(stage)),
  )

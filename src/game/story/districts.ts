// Open and closed districts: the walls around the closed ones, and the story stages that open them.
import { playConfig } from '../../assets/playConfig.ts'
import { translate } from '../../i18n/text.ts'
import { analytics } from '../../services/analytics.ts'
import { world } from '../../world/current.ts'
import { clearStage, forgetProgress, saveProgress } from '../garage/progress.ts'
import { wallet } from '../garage/wallet.ts'
import { type Barrier, floatOverPlayer, state } from '../state.ts'

const { mvpLocked } = playConfig.unlocks

export const isMvpLocked = (districtId: string) => mvpLocked.includes(districtId)

export const mvpBarriers = (): Barrier[] =>
  world.DISTRICTS.filter(({ id }) => isMvpLocked(id)).map(({ id, x0, x1, y0, y1 }) => ({ district: id, mvp: true, x0, x1, y0, y1 }))

/** The number of the first stage that opens the district, or undefined if no stage does. */
function requiredStage(districtId: string) {
  const index = world.STAGES.findIndex(({ unlock }) => unlock === districtId)
  return index < 0 ? undefined : index + 1
}

/** Sets the walls for a run. They stay when it opens a district: only the next run, a reset and another tab's progress change them. */
export function buildBarriers() {
  const closed =
    state.mode === 'explore' ? world.DISTRICTS.filter(({ id }) => !isMvpLocked(id) && !state.progress?.unlocked.includes(id)) : []
  state.barriers = [...mvpBarriers(), ...closed.map(({ id, x0 }) => ({ district: id, x: x0 + 4, requiredStage: requiredStage(id) }))]
}

export function districtOpen({ x, y, district }: { x: number; y: number; district?: string }) {
  const id = district || world.districtAt(x, y)?.id
  if (!id) return true
  if (isMvpLocked(id)) return false
  return state.mode !== 'explore' || !state.progress || state.progress.unlocked.includes(id)
}

export function unlockDistrict(districtId: string) {
  const { progress } = state
  if (!progress || isMvpLocked(districtId) || progress.unlocked.includes(districtId)) return
  progress.unlocked.push(districtId)
  saveProgress()
  floatOverPlayer(translate('float.unlocked', { district: districtId.toUpperCase() }), '#ffe06b')
  analytics.track('district_unlock', { district: districtId })
}

/** The run is won, and its stage is recorded. */
export function winStage() {
  state.won = true
  if (state.stage) clearStage(state.stage.id, state.score)
}

/** Opens the districts of the cleared stage and of the one that follows. */
export function openDistricts() {
  for (const unlock of [state.stage?.unlock, world.STAGES[state.stageIdx + 1]?.unlock]) if (unlock) unlockDistrict(unlock)
}

export function clearDeliveryStage() {
  winStage()
  if (state.stage) analytics.track('stage_clear', { stage_id: state.stage.id, score: state.score })
  openDistricts()
}

/** Takes over the progress that another tab has stored, since all tabs share one record. */
export function followStoredProgress() {
  if (wallet.takeStored()) buildBarriers()
}

export function resetProgress() {
  forgetProgress()
  buildBarriers()
}

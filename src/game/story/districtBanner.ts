// The banner that greets the player in a district.
import { world } from '../../world/current.ts'
import { state } from '../state.ts'

const BANNER_SECONDS = 2.6

/** The run's first district is taken silently. */
export function greetDistrict(dt: number) {
  const { mode, p } = state
  if (mode === 'explore' || mode === 'arcade') {
    const here = world.districtAt(p.x, p.y)
    if (here && here.id !== state.district) {
      if (state.district !== null) state.districtToast = { id: here.id, name: here.name, tone: here.tone, t: 0 }
      state.district = here.id
    }
  }
  const toast = state.districtToast
  if (toast && (toast.t += dt) > BANNER_SECONDS) state.districtToast = null
}

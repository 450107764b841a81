// The banner that greets the player in a district.
import { world } from '../../world/current.ts'
import { state } from '../state.ts'

export const BANNER_SECONDS = 2.6
/** A district greets again only after this many seconds away, since some streets run along the borders. */
const ABSENCE_SECONDS = 30

/** Shows the banner when the player enters another district, but not for the first one of a run. */
export function greetDistrict(dt: number) {
  const { mode, p, districtsLeft } = state
  for (const id in districtsLeft) districtsLeft[id] += dt
  if (mode === 'explore' || mode === 'arcade') {
    const here = world.districtAt(p.x, p.y)
    if (here && here.id !== state.district) {
      if (state.district !== null) {
        if (state.districtToast?.id === state.district) state.districtToast = null
        districtsLeft[state.district] = 0
        const away = districtsLeft[here.id] ?? ABSENCE_SECONDS
        if (away >= ABSENCE_SECONDS) state.districtToast = { id: here.id, name: here.name, tone: here.tone, t: 0 }
      }
      state.district = here.id
    }
  }
  const toast = state.districtToast
  if (toast && (toast.t += dt) > BANNER_SECONDS) state.districtToast = null
}

import { writeStored } from '../../services/storage.ts'

const STORAGE_KEY = 'copaluz_intro_seen_v1'

/** Whether the player has seen the intro. Without storage it counts as seen, or it would be shown at every start. */
export function introSeen() {
  try {
    return localStorage.getItem(STORAGE_KEY) === '1'
  } catch {
    return true
  }
}

export const markIntroSeen = () => writeStored(STORAGE_KEY, '1')

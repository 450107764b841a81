import { writeStored } from '../../services/storage.ts'

const STORAGE_KEY = 'copaluz_intro_seen_v1'

/** Without storage the intro would come at every start, so then it counts as seen. */
export function introSeen() {
  try {
    return localStorage.getItem(STORAGE_KEY) === '1'
  } catch {
    return true
  }
}

export const markIntroSeen = () => writeStored(STORAGE_KEY, '1')

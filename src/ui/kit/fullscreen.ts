import { isNativeShell } from '../../services/shell.ts'
import { onAppleMobile } from './iosHint.ts'
import { isCoarsePointer } from './pointer.ts'

type OlderRoot = HTMLElement & { webkitRequestFullscreen?: () => void }
type Lockable = ScreenOrientation & { lock?: (orientation: string) => Promise<void> }

/**
 * On touch devices, asks for the whole screen and locks it sideways. If the browser refuses, the game goes on without. Apple's
 * tablets aren't asked: they leave fullscreen as soon as a finger moves down, as it does when steering.
 */
export async function requestFullscreenLandscape() {
  if (isNativeShell || !isCoarsePointer() || onAppleMobile()) return
  const root: OlderRoot = document.documentElement
  try {
    await (root.requestFullscreen ? root.requestFullscreen() : root.webkitRequestFullscreen?.())
  } catch {
    // Without fullscreen, the lock may still work.
  }
  try {
    await (screen.orientation as Lockable | undefined)?.lock?.('landscape')
  } catch {
    // Without the lock, the game asks the player to turn the phone.
  }
}

/** Asks for the whole screen again when the player touches anything or turns the phone, if it's held sideways. */
export function keepFullscreen(): () => void {
  if (!isCoarsePointer()) return () => {}
  const landscape = matchMedia('(orientation: landscape)')
  const again = () => {
    if (landscape.matches && !document.fullscreenElement) requestFullscreenLandscape()
  }
  landscape.addEventListener('change', again)
  window.addEventListener('touchend', again, { passive: true })
  return () => {
    landscape.removeEventListener('change', again)
    window.removeEventListener('touchend', again)
  }
}

import { isNativeShell } from '../../services/shell.ts'
import { onAppleMobile } from './iosHint.ts'
import { isCoarsePointer } from './pointer.ts'

type OlderRoot = HTMLElement & { webkitRequestFullscreen?: () => void }
type Lockable = ScreenOrientation & { lock?: (orientation: string) => Promise<void> }

/**
 * Asks for the whole screen, held sideways, on touch devices. The browser may refuse either, and the game goes on. Apple's
 * tablets leave it again as soon as a finger moves down, which is how one drives.
 */
export async function requestFullscreenLandscape() {
  if (isNativeShell || !isCoarsePointer() || onAppleMobile()) return
  const root: OlderRoot = document.documentElement
  try {
    await (root.requestFullscreen ? root.requestFullscreen() : root.webkitRequestFullscreen?.())
  } catch {
    // The lock is still worth a try.
  }
  try {
    await (screen.orientation as Lockable | undefined)?.lock?.('landscape')
  } catch {
    // The hint to turn the phone remains.
  }
}

/** Goes back to the whole screen as soon as the player, phone held sideways, touches anything or turns it. */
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

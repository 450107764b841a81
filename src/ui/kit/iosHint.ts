// On Apple's mobile devices a page only gets the whole screen if it was added to the home screen. The title tells how.
import { isNativeShell } from '../../services/shell.ts'
import { readStored, writeStored } from '../../services/storage.ts'

const STORAGE_KEY = 'copaluz_ios_hint_v1'

export function onAppleMobile() {
  const { userAgent } = navigator
  // Apple's tablets report that they are Macs, but Macs have no touch screen.
  return /iPhone|iPad|iPod/.test(userAgent) || (userAgent.includes('Mac') && 'ontouchend' in document)
}

export function shouldShowIosHint() {
  if (typeof window === 'undefined' || isNativeShell) return false
  const installed =
    (navigator as { standalone?: boolean }).standalone === true ||
    matchMedia('(display-mode: fullscreen), (display-mode: standalone)').matches
  return onAppleMobile() && !installed && readStored(STORAGE_KEY) !== '1'
}

export const dismissIosHint = () => writeStored(STORAGE_KEY, '1')

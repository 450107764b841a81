// Apple's mobile browsers give a page the whole screen only from the home screen, so the title says how to get there.
import { isNativeShell } from '../../services/shell.ts'
import { readStored, writeStored } from '../../services/storage.ts'

const STORAGE_KEY = 'copaluz_ios_hint_v1'

export function onAppleMobile() {
  const { userAgent } = navigator
  // Tablets report themselves as desktops, but those have no touch.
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

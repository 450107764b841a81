/** The first one that is connected. None where the host's rules refuse gamepads, which throws, or without a page. */
export function firstGamepad(): Gamepad | null {
  try {
    for (const pad of navigator.getGamepads()) if (pad) return pad
  } catch {
    // The keys still work.
  }
  return null
}

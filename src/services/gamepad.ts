/** The first connected gamepad. `getGamepads` throws where the host's rules refuse gamepads, and is missing without a page. */
export function firstGamepad(): Gamepad | null {
  try {
    for (const pad of navigator.getGamepads()) if (pad) return pad
  } catch {
    // The game can still be played with keys.
  }
  return null
}

import { firstGamepad } from '../../services/gamepad.ts'

/** What the first gamepad holds: left, right, up, down, select, back. */
export function readPad(): boolean[] | null {
  const pad = firstGamepad()
  if (!pad) return null
  const pressed = (button: number) => pad.buttons[button]?.pressed ?? false
  const [x = 0, y = 0] = pad.axes
  return [pressed(14) || x < -0.5, pressed(15) || x > 0.5, pressed(12) || y < -0.5, pressed(13) || y > 0.5, pressed(0), pressed(1)]
}

export const SELECT = 4
export const BACK = 5

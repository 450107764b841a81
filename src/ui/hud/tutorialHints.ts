// The hint of each lesson: an animated finger, keys, or a spot on the page.
import { translate } from '../../i18n/text.ts'
import { compassBox } from '../../render/c2d/overlays/compass.ts'
import { isCoarsePointer } from '../kit/pointer.ts'

export interface Spot {
  left: number
  top: number
  width: number
  height: number
  round?: boolean
  /** The spot frames an arrow already, and players would follow a second one beside it. */
  noArrow?: true
}
export interface Hint {
  finger?: 'steer' | 'speed' | 'turbo'
  keys?: string[]
  spot?: Spot
  /** The spot is the order's card. */
  onOrder?: true
}

/** The usual spot: the compass, which shows the way to the kiosk. */
function defaultSpot(): Spot {
  const { x, y, hw, hh } = compassBox(innerWidth, innerHeight)
  return { left: x - hw - 8, top: y - hh - 8, width: 2 * hw + 16, height: 2 * hh + 16, noArrow: true }
}

/** The box around an element and its margin; null if the element isn't on the page or has no size. */
function elementSpot(selector: string, margin: number): Spot | null {
  const box = document.querySelector(selector)?.getBoundingClientRect()
  if (!box || (!box.width && !box.height)) return null
  return { left: box.left - margin, top: box.top - margin, width: box.width + 2 * margin, height: box.height + 2 * margin }
}

function brakeSpot(): Hint {
  const spot = elementSpot('.pedal.brake', 14)
  return spot ? { spot: { ...spot, round: true } } : {}
}

const byFinger: (() => Hint)[] = [() => ({ finger: 'steer' }), () => ({ finger: 'speed' }), () => ({ finger: 'turbo' }), brakeSpot]
const byKeys: (() => Hint)[] = [
  () => ({ keys: ['W', 'A', 'S', 'D'] }),
  () => ({ keys: ['W'] }),
  () => ({ keys: ['X'] }),
  () => ({ keys: [translate('key.space')] }),
]
function orderSpot(): Hint {
  const spot = elementSpot('.melt-bar', 10)
  return spot ? { spot, onOrder: true } : { spot: defaultSpot() }
}
const inTown = [() => ({ spot: defaultSpot() }), orderSpot]

const hints = [...(isCoarsePointer() ? byFinger : byKeys), ...inTown]

export const tutorialHintFor = (step: number): Hint => hints[step]?.() ?? {}

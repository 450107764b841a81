// What the tutorial points at in each of its steps: an animated finger, key caps, or a spot on the page.
import { translate } from '../../i18n/text.ts'
import { compassX } from '../../render/c2d/overlays/compass.ts'
import { isCoarsePointer } from '../kit/pointer.ts'

export interface Spot {
  left: number
  top: number
  width: number
  height: number
  round?: boolean
}
export interface Hint {
  finger?: 'steer' | 'speed' | 'turbo'
  keys?: string[]
  spot?: Spot
}

/** Around the compass, which shows the way to the kiosk. */
const defaultSpot = (): Spot => ({ left: compassX(innerWidth, innerHeight) - 36, top: 56, width: 72, height: 84 })

/** The box of an element that is on the page and has a size, grown by the margin. */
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
const inTown = [() => ({ spot: defaultSpot() }), () => ({ spot: elementSpot('.melt-bar', 10) ?? defaultSpot() })]

const hints = [...(isCoarsePointer() ? byFinger : byKeys), ...inTown]

export const tutorialHintFor = (step: number): Hint => hints[step]?.() ?? {}

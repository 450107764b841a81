// Names fade behind things that matter more: the player, the waiting customer, texts for the player, the compass, the minimap and
// the cards in the corner.
import { clamp } from '../../../basics/clamp.ts'
import { nextStop } from '../../../game/run/nextStop.ts'
import { state } from '../../../game/state.ts'
import { type CameraView, drawing } from '../drawing.ts'
import { floatSize } from '../floats.ts'
import { compassBox } from '../overlays/compass.ts'
import { minimapBox } from '../overlays/minimap.ts'
import { meet, type Plate, placePlate, widthOfPill } from './plates.ts'

/** The opacity of a faded name. */
const FADED = 0.15
const FADE_MS = 250
/** Names return slowly, or they would blink between two things that pass. */
const RETURN_MS = 1200
/** A name that was off the screen for longer returns without fading. */
const AWAY_MS = 100

/** Half the size of the room around the vehicle. It's large enough for a name to fade before a fast vehicle gets there. */
const VEHICLE_PX = 22
/** Half the size of a customer, from the feet to the raised hand. */
const CUSTOMER_PX = 10

/** The place of the cards and of the texts under them (district, order, tip), in CSS px. */
const corner = { x: 115, y: 66, hw: 115, hh: 66 }

/** The places that names have to leave free. Each frame writes them anew, and only the first `count` are valid. */
const front: Plate[] = []
let count = 0

function keepFree(x: number, y: number, hw: number, hh: number, down = 0) {
  front[count] = placePlate(front[count] ?? { u: 0, v: 0, hw: 0, hh: 0 }, x, y, hw, hh, down)
  return front[count++]
}

/** Keeps a box of the display free, which is given in CSS px. */
function keepGlassFree({ x, y, zoom, viewportWidth, viewportHeight }: CameraView, box: ReturnType<typeof compassBox>) {
  const plate = keepFree(x, y, box.hw / zoom, box.hh / zoom, (box.y - viewportHeight / 2) / zoom)
  plate.u += (box.x - viewportWidth / 2) / zoom
}

/** Collects the places to keep free. This has to run before a frame's names are painted. */
export function seeWhoMatters(view: CameraView) {
  const { zoom, viewportWidth, viewportHeight } = view
  count = 0
  if (state.attract) return
  const { p, carrying, floats } = state
  keepFree(p.x, p.y, VEHICLE_PX, VEHICLE_PX)
  if (carrying) keepFree(carrying.customer.x, carrying.customer.y, CUSTOMER_PX, CUSTOMER_PX, -CUSTOMER_PX)
  for (const float of floats) {
    const size = floatSize(float, zoom)
    keepFree(float.x, float.y, widthOfPill(float.text, size) / 2, size / 2, -size / 3)
  }
  keepGlassFree(view, corner)
  keepGlassFree(view, minimapBox(viewportWidth))
  if (nextStop()) keepGlassFree(view, compassBox(viewportWidth, viewportHeight))
}

/** A name's place on the screen, and how far it has faded. */
interface Name extends Plate {
  alpha?: number
  paintedMs?: number
}

/** The opacity of the name in this frame. */
export function makeWay(name: Name): number {
  let wanted = 1
  for (let i = 0; i < count; i++) if (meet(name, front[i])) wanted = FADED
  const now = drawing.renderClockMs
  const passed = now - (name.paintedMs ?? Number.NEGATIVE_INFINITY)
  const before = name.alpha ?? wanted
  const step = passed / (wanted < before ? FADE_MS : RETURN_MS)
  name.alpha = passed > AWAY_MS ? wanted : before + clamp(wanted - before, -step, step)
  name.paintedMs = now
  return name.alpha
}

// Draws the fair: the rides, stalls and stages of the catalogue, at the places that the world gives them.
import type { FairRide } from '../../../assets/fairTypes.ts'
import { fairChrome, feriaCatalog } from '../../../assets/feriaCatalog.ts'
import { oncePer } from '../../../basics/oncePer.ts'
import { own } from '../../../basics/own.ts'
import { warnOnce } from '../../../basics/warnOnce.ts'
import { world } from '../../../world/current.ts'
import type { Attraction } from '../../../world/manifestTypes.ts'
import { type CameraView, type Ctx, drawing, type ViewRect } from '../drawing.ts'
import { hash01, pickByHash } from '../hash.ts'
import { addLightProvider, type LightSource } from '../lamps.ts'
import { lampShine } from '../nightMask.ts'
import { pointInBox } from '../shapes.ts'
import { deviceMatrix } from '../view.ts'
import { type RideFrame, SHAPES } from './shapes.ts'

const TAU = 2 * Math.PI

/** The turn that makes a drawing face +x, by the direction that it faces at first. */
const FACING_OFFSETS = { '+x': 0, '+y': -Math.PI / 2, '-x': Math.PI, '-y': Math.PI / 2 }
const USUAL_RADIUS = 24

const rideOf = (kind: string): FairRide | undefined => own(feriaCatalog, kind)

const warnMissingShape = (shape: string, kind: string) => warnOnce(`[feria] no drawer for shape "${shape}" (kind ${kind})`, shape)

/** Draws a ride, stall or stage at the origin of any context. */
export function drawAttraction(ctx: Ctx, kind: string, R: number, t = 0, seed = 0, { food }: { food?: string } = {}, shining?: boolean) {
  const ride = rideOf(kind)
  if (ride) drawRide(ctx, ride, kind, { R, t, seed, food: own(ride.foods, food), turned: 0, shining })
}

const shines = ({ shape }: { shape: string }) => shape === 'bulbs' || shape === 'neon' || shape === 'sign'

export function drawRide(ctx: Ctx, { parts }: FairRide, kind: string, frame: RideFrame) {
  const { R, t, seed, shining } = frame
  if (!shining) {
    ctx.fillStyle = fairChrome.rideShadow
    ctx.beginPath()
    ctx.ellipse(1, 0.28 * R, 0.95 * R, 0.4 * R, 0, 0, TAU)
    ctx.fill()
  }
  for (const part of parts) {
    if (shining !== undefined && shining !== shines(part)) continue
    const draw = own(SHAPES, part.shape) as ((ctx: Ctx, part: FairRide['parts'][number], ride: RideFrame) => void) | undefined
    if (!draw) {
      warnMissingShape(part.shape, kind)
      continue
    }
    frame.turned = part.spin ? t * part.spin * TAU + seed : 0
    ctx.save()
    if (frame.turned) ctx.rotate(frame.turned)
    if (part.bob) ctx.translate(0, Math.sin(TAU * part.bob.speed * t + seed) * part.bob.amp)
    draw(ctx, part, frame)
    ctx.restore()
  }
}

export const attractionSeed = ({ x, y }: Pick<Attraction, 'x' | 'y'>) => hash01(0.013 * x + 0.017 * y) * TAU

export function placeAttraction(attraction: Attraction, t: number, shining?: boolean) {
  const { kind, x, y, r, ang } = attraction
  const ctx = drawing.currentContext
  ctx.save()
  ctx.translate(x, y)
  if (ang) ctx.rotate(ang + FACING_OFFSETS[rideOf(kind)?.facing ?? '+x'])
  drawAttraction(ctx, kind, r || USUAL_RADIUS, t, attractionSeed(attraction), attraction, shining)
  ctx.restore()
}

const LIGHTS = ['warm', 'led', 'amber']

/** The light that each ride and stall throws on the ground around it by night. */
const fairLights = oncePer((attractions: readonly Attraction[]): LightSource[] =>
  attractions.map(({ x, y }) => ({ x, y, type: pickByHash(LIGHTS, x), reach: 1.2 })),
)
addLightProvider(() => fairLights(world.ATTRACTIONS))

const inView = ({ x, y, r }: Attraction, view: ViewRect) => pointInBox(x, y, view, (r || USUAL_RADIUS) * 2 + 30)

export function drawAttractions(view: ViewRect, t: number) {
  // Once it's dark, `drawFairLights` draws the parts that shine.
  const shining = lampShine() < 1 ? undefined : false
  for (const attraction of world.ATTRACTIONS) if (inView(attraction, view)) placeAttraction(attraction, t, shining)
}

/** Draws bulbs and signs over the darkness, as bright as the street lamps. */
export function drawFairLights(camera: CameraView, t: number) {
  const ctx = drawing.currentContext
  ctx.save()
  ctx.setTransform(...deviceMatrix(camera))
  ctx.globalAlpha = lampShine()
  for (const attraction of world.ATTRACTIONS) if (inView(attraction, camera.view)) placeAttraction(attraction, t, true)
  ctx.restore()
}

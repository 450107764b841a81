// Draws lamps, and lists everything that lights the ground.
import { type LampType, lights } from '../../assets/lights.ts'
import type { ShapePart } from '../../assets/partLanguage.ts'
import { clamp } from '../../basics/clamp.ts'
import { own } from '../../basics/own.ts'
import { isDark } from '../../game/sky/sky.ts'
import { world } from '../../world/current.ts'
import { amountOr } from '../../world/editorSettings.ts'
import type { EditorFeature, Landmark } from '../../world/manifestTypes.ts'
import { LAMP_POOL_RADIUS_PX } from '../../world/scale.ts'
import type { FlatPoints } from '../../world/tileTypes.ts'
import { toRgba } from './colors.ts'
import { type Ctx, drawing, type ViewRect } from './drawing.ts'
import { beginUpright } from './labels.ts'
import { paintPartsAt } from './parts/paintParts.ts'
import { boundsOfPoints, fillDisc, pointInBox } from './shapes.ts'
import { cameraRotation } from './view.ts'

/** A light on the ground. Without a type it's a warm one. */
export interface LightSource {
  x: number
  y: number
  type?: string
  /** The light's reach, as a multiple of a street lamp's. */
  reach?: number
}

/** The settings of a map editor's light. Numbers may be texts, or missing. */
interface LampOptions {
  intensity?: unknown
  radius?: unknown
  /** Whether to draw a halo. Street lamps need none, since the night mask draws their light. */
  night?: boolean
}

export const lampType = (name: string | undefined): LampType => own(lights.types, name) ?? lights.types.warm

/** Draws a lamp of a type of `lights`. Its foot is 8 px below (x, y). */
export function paintLamp(
  ctx: Ctx,
  { limits, haloAlpha }: typeof lights,
  name: string | undefined,
  x: number,
  y: number,
  options: LampOptions,
  drawParts: (parts: readonly ShapePart[], x: number, y: number, type: LampType) => void,
) {
  const type = lampType(name)
  drawParts(type.parts, x, y, type)
  const intensity = clamp(amountOr(options.intensity, 1), 0, limits.intensityMax)
  if (!options.night || intensity === 0) return
  const radius = clamp(amountOr(options.radius, type.radius), limits.radiusMin, limits.radiusMax)
  // The lamp stands upright on a turned map, and its halo has to stay at its head.
  const turned = beginUpright(ctx, x, y, cameraRotation())
  const cx = type.haloAt[0] + (turned ? 0 : x)
  const cy = type.haloAt[1] + (turned ? 0 : y)
  const halo = ctx.createRadialGradient(cx, cy, 0, cx, cy, radius)
  halo.addColorStop(0, toRgba(type.halo, Math.min(haloAlpha.max, intensity * haloAlpha.perUnit)))
  halo.addColorStop(1, toRgba(type.halo, 0))
  ctx.fillStyle = halo
  fillDisc(ctx, cx, cy, radius)
  if (turned) ctx.restore()
}

export function paintLight(name: string | undefined, x: number, y: number, options: LampOptions = {}) {
  const ctx = drawing.currentContext
  paintLamp(ctx, lights, name, x, y, { night: isDark(), ...options }, (parts, px, py, { core }) =>
    paintPartsAt(parts, px, py, { g: ctx, color: (token) => (token === '$core' ? core : (token as string)) }),
  )
}

export function lightFromFeature({ type, geometry, properties = {} }: EditorFeature) {
  if (!geometry.point) return
  const name = (properties.lightType as string | undefined) || (type === 'light' ? 'stadium' : 'warm')
  paintLight(name, geometry.point[0], geometry.point[1], { radius: properties.lightRadius, intensity: properties.lightIntensity })
}

interface Towers {
  type?: string
  inset?: number
  radius?: number
  intensity?: number
}

const diagonals = [
  [-1, -1],
  [1, -1],
  [-1, 1],
  [1, 1],
] as const

/** The field's outermost corner in a direction, moved `inset` px toward the field's middle. */
function towerCorner(footprint: FlatPoints, dx: number, dy: number, inset: number) {
  let corner = 0
  let sumX = 0
  let sumY = 0
  for (let i = 0; i < footprint.length; i += 2) {
    sumX += footprint[i]
    sumY += footprint[i + 1]
    if (footprint[i] * dx + footprint[i + 1] * dy > footprint[corner] * dx + footprint[corner + 1] * dy) corner = i
  }
  const x = footprint[corner]
  const y = footprint[corner + 1]
  const inX = (2 * sumX) / footprint.length - x
  const inY = (2 * sumY) / footprint.length - y
  const share = inset / (Math.hypot(inX, inY) || 1)
  return { x: x + inX * share, y: y + inY * share }
}

/** Draws the light towers at the field's real corners, even if the field isn't a rectangle. */
export function paintStadiumTowers({ footprint, towers: own }: Pick<Landmark, 'footprint' | 'towers'>, scene: Towers | undefined) {
  if (!footprint || footprint.length < 6 || !scene || !own) return
  const { type, inset = 0, radius, intensity } = { ...scene, ...own }
  for (const [dx, dy] of diagonals) {
    const { x, y } = towerCorner(footprint, dx, dy, inset)
    paintLight(type, x, y, { radius, intensity })
  }
}

/** The reach of floodlights, as a multiple of a street lamp's. */
const FLOODLIGHT_REACH = 2

/** The light of floodlights. It falls on the pitch, halfway between each tower and the pitch's middle. */
export function floodlitGround({ footprint, towers }: Pick<Landmark, 'footprint' | 'towers'>): LightSource[] {
  if (!footprint || footprint.length < 6 || !towers) return []
  const { x0, y0, x1, y1 } = boundsOfPoints(footprint)
  return diagonals.map(([dx, dy]) => {
    const { x, y } = towerCorner(footprint, dx, dy, 0)
    return { x: (x + (x0 + x1) / 2) / 2, y: (y + (y0 + y1) / 2) / 2, type: towers.type, reach: FLOODLIGHT_REACH }
  })
}

type LightProvider = () => readonly LightSource[]
const providers: LightProvider[] = []

/** Adds lights of other things, such as piers. A provider has to return the same list as long as nothing has changed. */
export function addLightProvider(provider: LightProvider) {
  providers.push(provider)
}

export function lampsInView(view: ViewRect): LightSource[] {
  const lamps: LightSource[] = [...world.lampsIn(view, LAMP_POOL_RADIUS_PX)]
  for (const provider of providers) {
    for (const lamp of provider()) if (pointInBox(lamp.x, lamp.y, view, LAMP_POOL_RADIUS_PX * (lamp.reach ?? 1))) lamps.push(lamp)
  }
  return lamps
}

// The sun's shadows. Their length depends on the height of the thing and of the sun.
import { clamp } from '../../basics/clamp.ts'
import { type Sun, sunPosition } from '../../game/sky/sun.ts'
import { PX_PER_M } from '../../world/scale.ts'
import type { TileBuilding } from '../../world/tileTypes.ts'
import { renderLook } from './renderLook.ts'
import { cameraRotation } from './view.ts'

const { sunShadow, buildingHeight } = renderLook

export function sunLight({ alt }: Pick<Sun, 'alt'> = sunPosition()) {
  const { reachAtNoon, reachAtDusk, alphaAtNoon, alphaAtDusk } = sunShadow
  return {
    reach: reachAtNoon + (1 - alt) * (reachAtDusk - reachAtNoon),
    shadowAlpha: alphaAtDusk + alt * (alphaAtNoon - alphaAtDusk),
  }
}

/** The direction in which shadows fall, as seen in a picture whose map is turned. */
export function sunOnScreen(sun: Readonly<Sun> = sunPosition()): Pick<Sun, 'x' | 'y' | 'alt'> {
  const rotation = cameraRotation()
  const c = Math.cos(rotation)
  const s = Math.sin(rotation)
  return { x: sun.x * c - sun.y * s, y: sun.x * s + sun.y * c, alt: sun.alt }
}

/** The shadow of a thing that stands upright on the screen: its offset there, in world px, and its opacity. */
export function uprightShadow(heightM: number) {
  const sun = sunOnScreen()
  const { reach, shadowAlpha } = sunLight(sun)
  const length = heightM * PX_PER_M * reach
  return { dx: sun.x * length, dy: sun.y * length * sunShadow.squashY, alpha: shadowAlpha }
}

/** The shadow of an upright thing, for painting in a frame that is turned by `turned` radians on the map. */
export function shadowForHeight(heightM: number, turned = 0) {
  const shadow = uprightShadow(heightM)
  const { dx, dy } = shadow
  const rotation = cameraRotation() + turned
  const c = Math.cos(rotation)
  const s = Math.sin(rotation)
  shadow.dx = dx * c + dy * s
  shadow.dy = dy * c - dx * s
  return shadow
}

/**
 * The direction of vehicles' shadows, which have the same length all day: -1 is west, in the morning, and 1 is east, in the
 * afternoon.
 */
export const shadowEastward = () => clamp(3 * sunPosition().x, -1, 1)

export const sunShadowRgba = (alpha: number, k = 1) => `rgba(${sunShadow.color},${(alpha * k).toFixed(3)})`

export function buildingHeightM({ aabb, wnd }: Partial<Pick<TileBuilding, 'aabb' | 'wnd'>>): number {
  const { storeyM, windowlessScale, bands } = buildingHeight
  if (!aabb) return storeyM
  const areaM2 = ((aabb.x1 - aabb.x0) * (aabb.y1 - aabb.y0)) / PX_PER_M ** 2
  const { storeys } = bands.find(({ maxAreaM2 }) => maxAreaM2 === null || maxAreaM2 >= areaM2) ?? bands[bands.length - 1]
  return storeys * storeyM * (wnd ? 1 : windowlessScale)
}

// Street vendors' carts, which stand on sidewalks and on the beach.
import { Surface } from '../../world/enums.ts'
import type { StreetVendor } from '../figures.ts'
import { isAtTheWater, randomPointOnClasses, spawnRadius } from './surroundings.ts'
import { isOnTrack } from './trains.ts'

const VENDOR_CLASSES = [Surface.ACERA, Surface.BEACH]
/** The least distance from the middle of a track to a cart. */
const CART_CLEAR_PX = 18
/** The least distance from the sea to a cart, or its wheels would be in it. */
const DRY_PX = 12

export function spawnVendor(): StreetVendor | undefined {
  const place = randomPointOnClasses(VENDOR_CLASSES, 150, spawnRadius)
  if (!place || isOnTrack(place.x, place.y, CART_CLEAR_PX) || isAtTheWater(place, DRY_PX)) return
  return { ...place, hue: 10 + Math.floor(Math.random() * 320), ph: Math.random() * 6 }
}

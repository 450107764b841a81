// Where a tree finds no ground: in a house, or so near that its trunk would stand on the wall.
import { world } from '../../../world/current.ts'
import { pointInFlatRing } from '../../../world/polygon.ts'

export const inHouse = (x: number, y: number) => world.buildingsNear(x, y).some(({ pts }) => pointInFlatRing(x, y, pts))

/** Trunks are drawn down to 3 px below a tree's place, and with the map turned that may be on any side of it. */
const TRUNK_PX = 4

/** No house is so small that it would lie between the corners. */
export const touchesHouse = (x: number, y: number) =>
  inHouse(x - TRUNK_PX, y - TRUNK_PX) ||
  inHouse(x + TRUNK_PX, y - TRUNK_PX) ||
  inHouse(x - TRUNK_PX, y + TRUNK_PX) ||
  inHouse(x + TRUNK_PX, y + TRUNK_PX)

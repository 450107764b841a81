// Tells where no tree can stand: in a house, or so near that its trunk would stand on the wall.
import { world } from '../../../world/current.ts'
import { pointInFlatRing } from '../../../world/polygon.ts'

export const inHouse = (x: number, y: number) => world.buildingsNear(x, y).some(({ pts }) => pointInFlatRing(x, y, pts))

/** Trunks are drawn down to 3 px below the tree's place. On a turned map that may be on any side of it. */
const TRUNK_PX = 4

/** It's enough to test four corners, since no house is small enough to lie between them. */
export const touchesHouse = (x: number, y: number) =>
  inHouse(x - TRUNK_PX, y - TRUNK_PX) ||
  inHouse(x + TRUNK_PX, y - TRUNK_PX) ||
  inHouse(x - TRUNK_PX, y + TRUNK_PX) ||
  inHouse(x + TRUNK_PX, y + TRUNK_PX)

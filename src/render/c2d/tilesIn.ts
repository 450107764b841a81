import { world } from '../../world/current.ts'
import type { ViewRect } from './drawing.ts'

/** The same list for the same ground until a tile comes or goes. */
export const tilesIn = ({ x0, y0, x1, y1 }: ViewRect) => world.visibleTiles(x0, y0, x1, y1)

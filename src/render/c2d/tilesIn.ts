import { world } from '../../world/current.ts'
import type { ViewRect } from './drawing.ts'

/** The loaded tiles in the view. The same tiles are always the same list, until one arrives or goes. */
export const tilesIn = ({ x0, y0, x1, y1 }: ViewRect) => world.visibleTiles(x0, y0, x1, y1)

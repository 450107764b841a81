// Rain water stands and splashes on all ground that is paved for driving.
import { world } from '../../../world/current.ts'
import { Surface } from '../../../world/enums.ts'

export const ROAD_LIKE_SURFACES: ReadonlySet<Surface> = new Set([
  Surface.ROAD,
  Surface.PASEO,
  Surface.BRIDGE,
  Surface.BOULEVARD,
  Surface.MALECON,
  Surface.GRAVEL,
])

export const onRoadLike = (x: number, y: number) => ROAD_LIKE_SURFACES.has(world.surfaceAt(x, y))

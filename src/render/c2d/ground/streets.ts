// Draws streets in coats. Each coat is laid over all roads before the next one, so that streets join without edges.
import type { TileRoad } from '../../../world/tileTypes.ts'
import type { Ctx } from '../drawing.ts'
import type { materials } from '../palettes.ts'
import { polylinePath, strokePath } from '../shapes.ts'
import { type RoadEnd, roadEnds, traceRoadEnd } from './roadEnds.ts'
import { isBridge, isDirt } from './streetKinds.ts'

interface StreetOptions {
  materials: Pick<typeof materials, 'street' | 'streets'>
  sidewalkPx: number
  /** The width of the concrete gutter. */
  canoPx: number
  pathFor: (road: TileRoad) => Path2D
  dashPathFor: (road: TileRoad) => Path2D | null
  /** Paints the things under the sidewalks: the grounds of the lots. */
  beforeAcera?: () => void
  /** Paints the things over the sidewalks, but under the kerbs. */
  afterAcera?: () => void
  /** Paints the things over the kerbs, but under the lines. */
  beforeLines?: () => void
}

interface CentreLine {
  ink: 'majorDash' | 'minorDash'
  width: number
  /** The length of a dash and of the gap after it. */
  pattern: [dash: number, gap: number]
}

const majorDashes: CentreLine = { ink: 'majorDash', width: 2, pattern: [18, 18] }
const minorDashes: CentreLine = { ink: 'minorDash', width: 1, pattern: [6, 10] }

export const centreLines: Record<string, CentreLine | undefined> = {
  trunk: majorDashes,
  trunk_link: majorDashes,
  primary: majorDashes,
  primary_link: majorDashes,
  secondary: minorDashes,
  tertiary: minorDashes,
  tertiary_link: minorDashes,
  residential: minorDashes,
  unclassified: minorDashes,
}

/** The px by which ends overlap their street, so that no gap shows between the two. Translucent inks have no overlap. */
const SEAM_PX = 1

/** The height in px of the visible edge of a raised street. */
const RAISED_PX = 3.5

type Drawn = TileRoad & { _path?: Path2D }

export const roadPath = (road: TileRoad): Path2D => ((road as Drawn)._path ??= polylinePath(road.pts))

const isOnGround = (road: TileRoad) => !isBridge(road)

/** Pieces that are much shorter than wide aren't drawn: they would show at odd angles, and the streets around cover them. */
const isStump = ({ len, w }: TileRoad) => len < w / 2

export function paintStreets(ctx: Ctx, all: readonly TileRoad[], options: StreetOptions) {
  const { sidewalkPx, canoPx, pathFor, dashPathFor, beforeAcera, afterAcera, beforeLines } = options
  const { street } = options.materials
  const { roadway } = options.materials.streets
  const roads = all.filter((road) => !isStump(road))
  const ends = roadEnds(roads)
  ctx.lineJoin = 'round'
  ctx.lineCap = 'butt'

  /** Lays a coat on some of the roads, `wider` px beyond both sides of the carriageway. */
  const coat = (isCoated: (road: TileRoad) => unknown, ink: string, wider: number, seam = SEAM_PX) => {
    ctx.strokeStyle = ink
    for (const road of roads) {
      if (!isCoated(road)) continue
      ctx.lineWidth = road.w + 2 * wider
      ctx.stroke(pathFor(road))
    }
    fillEnds(
      ctx,
      ends.filter(({ road, next, owner }) => (owner ? isCoated(owner) : isCoated(road) || (next && isCoated(next.road)))),
      ink,
      wider,
      seam,
    )
  }

  if (roads.some(({ elev }) => elev)) {
    ctx.save()
    ctx.translate(0, RAISED_PX)
    coat(({ elev }) => elev, roadway.casing, sidewalkPx + 1.5, 0)
    ctx.restore()
  }

  beforeAcera?.()
  // Round joins keep the sidewalk's width on the outside of bends.
  ctx.lineJoin = 'round'
  coat(isOnGround, street.acera, sidewalkPx)
  afterAcera?.()

  ctx.lineJoin = 'round'
  coat(isDirt, roadway.kerbLine, sidewalkPx)
  coat(isBridge, roadway.kerbFace, 5)
  coat(() => true, roadway.cano, 2, 0)
  coat((road) => isOnGround(road) && !isDirt(road), street.cano, canoPx)

  const surfaces = fromBelow(roads, ends)
  for (const road of surfaces) {
    const ink = surfaceInk(road, roadway)
    strokePath(ctx, pathFor(road), ink, road.w)
    const own = ends.filter(({ road: one, next, owner }) => (owner ?? (next ? upper(surfaces, one, next.road) : one)) === road)
    fillEnds(ctx, own, ink, 0, SEAM_PX)
  }
  beforeLines?.()

  for (const road of roads) {
    const line = centreLines[road.cls]
    const path = line && !isDirt(road) && dashPathFor(road)
    if (!path) continue
    ctx.strokeStyle = street[line.ink]
    ctx.lineWidth = line.width
    ctx.setLineDash(line.pattern)
    ctx.stroke(path)
    ctx.setLineDash([])
  }
}

function fillEnds(ctx: Ctx, ends: readonly RoadEnd[], ink: string, wider: number, seam: number) {
  ctx.fillStyle = ink
  for (const end of ends) {
    ctx.beginPath()
    traceRoadEnd(ctx, end, wider, seam)
    ctx.fill()
  }
}

const upper = (surfaces: readonly TileRoad[], a: TileRoad, b: TileRoad) => (surfaces.indexOf(a) > surfaces.indexOf(b) ? a : b)

/** The roads in drawing order: dirt before asphalt, and each street before the one in whose side it ends. */
function fromBelow(roads: readonly TileRoad[], ends: readonly RoadEnd[]): TileRoad[] {
  const laid = new Set<TileRoad>()
  const met = new Set<TileRoad>()
  const lay = (road: TileRoad) => {
    if (met.has(road)) return
    met.add(road)
    for (const end of ends) if (end.through === road) lay(end.road)
    laid.add(road)
  }
  for (const road of roads) if (isDirt(road)) lay(road)
  for (const road of roads) lay(road)
  return [...laid]
}

function surfaceInk({ barro, gravel, cls }: TileRoad, inks: (typeof materials)['streets']['roadway']): string {
  if (barro) return inks.barro
  if (gravel) return inks.gravel
  if (cls === 'paseo') return inks.paseo
  return cls === 'pedestrian' ? inks.boulevard : inks.asphalt
}

// Streets are laid coat by coat over all roads at once, so that junctions flow into one another.
import type { TileRoad } from '../../../world/tileTypes.ts'
import type { Ctx } from '../drawing.ts'
import type { materials } from '../palettes.ts'
import { polylinePath, strokePath } from '../shapes.ts'

interface StreetOptions {
  materials: Pick<typeof materials, 'street' | 'streets'>
  sidewalkPx: number
  /** Width of the concrete gutter. */
  canoPx: number
  pathFor: (road: TileRoad) => Path2D
  dashPathFor: (road: TileRoad) => Path2D | null
  /** What the sidewalks cover: the plots. */
  beforeAcera?: () => void
  /** What covers the sidewalks, but no kerb. */
  afterAcera?: () => void
}

interface CentreLine {
  ink: 'majorDash' | 'minorDash'
  width: number
  /** Length of a dash and of the gap after it. */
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

/** How far a raised street's edge shows below it. */
const RAISED_PX = 3.5

type Drawn = TileRoad & { _path?: Path2D }

export const roadPath = (road: TileRoad): Path2D => ((road as Drawn)._path ??= polylinePath(road.pts))

const isDirt = ({ barro, gravel }: TileRoad) => barro || gravel
const isOnGround = ({ bridge, cls }: TileRoad) => !bridge && cls !== 'bridge'

export function paintStreets(ctx: Ctx, roads: readonly TileRoad[], options: StreetOptions) {
  const { sidewalkPx, canoPx, pathFor, dashPathFor, beforeAcera, afterAcera } = options
  const { street } = options.materials
  const { roadway } = options.materials.streets

  const coat = (coated: readonly TileRoad[], ink: string, wider: number, cap: CanvasLineCap) => {
    ctx.lineJoin = 'round'
    ctx.lineCap = cap
    ctx.strokeStyle = ink
    for (const road of coated) {
      ctx.lineWidth = road.w + wider
      ctx.stroke(pathFor(road))
    }
  }

  const raised = roads.filter(({ elev }) => elev)
  if (raised.length) {
    ctx.save()
    ctx.translate(0, RAISED_PX)
    coat(raised, roadway.casing, 2 * sidewalkPx + 3, 'round')
    ctx.restore()
  }

  beforeAcera?.()
  const grounded = roads.filter(isOnGround)
  coat(grounded, street.acera, 2 * sidewalkPx, 'round')
  for (const road of grounded) paintRoadEndDiscs(ctx, road, street.acera, road.w / 2 + sidewalkPx)
  afterAcera?.()

  coat(roads.filter(isDirt), roadway.kerbLine, 2 * sidewalkPx, 'round')
  coat(
    roads.filter(({ bridge }) => bridge),
    roadway.kerbFace,
    10,
    'round',
  )
  coat(roads, roadway.cano, 4, 'butt')
  const guttered = grounded.filter((road) => !isDirt(road))
  coat(guttered, street.cano, 2 * canoPx, 'butt')
  fillBends(ctx, guttered, street.cano, canoPx)

  for (const road of roads) {
    const ink = surfaceInk(road, roadway)
    strokePath(ctx, pathFor(road), ink, road.w)
    paintRoadEndDiscs(ctx, road, ink, road.w / 2 - 0.4)
  }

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

function surfaceInk({ barro, gravel, cls }: TileRoad, inks: (typeof materials)['streets']['roadway']): string {
  if (barro) return inks.barro
  if (gravel) return inks.gravel
  if (cls === 'paseo') return inks.paseo
  return cls === 'pedestrian' ? inks.boulevard : inks.asphalt
}

/** Where one street goes on as another, their square ends would leave a gap on the outside of the bend. */
function fillBends(ctx: Ctx, roads: readonly TileRoad[], ink: string, canoPx: number) {
  ctx.fillStyle = ink
  ctx.beginPath()
  let bends = 0
  for (let i = 0; i < roads.length; i++) {
    for (let j = 0; j < i; j++) {
      const r = Math.min(roads[i].w, roads[j].w) / 2 + canoPx
      for (const [x, y] of endsOf(roads[i])) {
        if (!endsOf(roads[j]).some(([u, v]) => Math.hypot(u - x, v - y) < MEETING_PX)) continue
        addDisc(ctx, x, y, r)
        bends++
      }
    }
  }
  // Where nothing is painted the town has no picture.
  if (bends) ctx.fill()
}

/** Streets whose ends are this close are one way. */
const MEETING_PX = 3

const endsOf = ({ pts }: TileRoad) => [
  [pts[0], pts[1]],
  [pts[pts.length - 2], pts[pts.length - 1]],
]

/** To the path that is being made. */
function addDisc(ctx: Ctx, x: number, y: number, r: number) {
  ctx.moveTo(x + r, y)
  ctx.arc(x, y, r, 0, Math.PI * 2)
}

function paintRoadEndDiscs(ctx: Ctx, road: TileRoad, ink: string, radius: number) {
  ctx.fillStyle = ink
  ctx.beginPath()
  for (const [x, y] of endsOf(road)) addDisc(ctx, x, y, radius)
  ctx.fill()
}

// Draws piers, with their lamps and the hut at their foot.
import { PIER_STYLES, type PierStyle, structures } from '../../assets/structures.ts'
import { oncePer } from '../../basics/oncePer.ts'
import { world } from '../../world/current.ts'
import type { Pier } from '../../world/manifestTypes.ts'
import type { Box } from '../../world/tileTypes.ts'
import { drawing, type ViewRect } from './drawing.ts'
import { addLightProvider, type LightSource, paintLight } from './lamps.ts'
import { boundsOfPoints, boxesOverlap } from './shapes.ts'
import { paintRecipe } from './structures.ts'

const pierStyle = ({ style }: Pier): PierStyle => PIER_STYLES[style] ?? PIER_STYLES.concrete

type BoxedPier = Pier & { _aabb?: Box }

export function pierInView(pier: BoxedPier, view: ViewRect): boolean {
  pier._aabb ??= boundsOfPoints(pier.pts)
  return boxesOverlap(pier._aabb, view, pier.w / 2 + 40)
}

interface Segment {
  x: number
  y: number
  /** The direction of the segment, as a unit vector. */
  cx: number
  cy: number
  len: number
  /** The length of the pier before the segment. */
  run: number
}

function pierSegments({ pts }: Pier): Segment[] {
  const segments: Segment[] = []
  let run = 0
  for (let i = 0; i + 3 < pts.length; i += 2) {
    const dx = pts[i + 2] - pts[i]
    const dy = pts[i + 3] - pts[i + 1]
    const len = Math.hypot(dx, dy)
    if (len === 0) continue
    segments.push({ x: pts[i], y: pts[i + 1], cx: dx / len, cy: dy / len, len, run })
    run += len
  }
  return segments
}

/** The places of the lamps, which stand on alternate sides of the pier. */
export function pierLampPositions(pier: Pier): LightSource[] {
  const { lamp } = pierStyle(pier)
  if (!lamp) return []
  const { type, gap, start, endInset, sideInset, alternate } = lamp
  const out = pier.w / 2 - sideInset
  const lamps: LightSource[] = []
  for (const { x, y, cx, cy, len, run } of pierSegments(pier)) {
    for (let d = start - (run % gap); d < len - endInset; d += gap) {
      if (d < 0) continue
      const side = alternate && Math.floor((run + d) / gap) % 2 ? out : -out
      lamps.push({ x: x + cx * d - cy * side, y: y + cy * d + cx * side, type })
    }
  }
  return lamps
}

const lampsOfAll = oncePer((piers: readonly Pier[]) => piers.flatMap(pierLampPositions))
export const pierLampProvider = () => lampsOfAll(world.PIERS)
addLightProvider(pierLampProvider)

export function drawPier(pier: Pier, view: ViewRect) {
  if (!pierInView(pier, view)) return
  const ctx = drawing.currentContext
  const { hut, round = false, ground: _, lamp: __, ...style } = pierStyle(pier)
  const hw = pier.w / 2
  const segments = pierSegments(pier)
  for (const [i, { x, y, cx, cy, len, run }] of segments.entries()) {
    const last = i === segments.length - 1
    ctx.save()
    ctx.transform(cx, cy, -cy, cx, x, y)
    paintRecipe(ctx, structures.pierDeck, {
      ...style,
      len,
      run,
      last,
      hw,
      negHw: -hw,
      width: pier.w,
      round,
      shadowVisible: !round,
      capVisible: !!style.cap && last,
      centreStart: i === 0 ? 6 : 0,
      centreEnd: last ? len - 6 : len,
    })
    ctx.restore()
  }
  for (const { x, y, type } of pierLampPositions(pier)) paintLight(type, x, y, { night: false })
  if (hut) drawPierHut(pier, hw)
}

/** Draws the hut beside the pier's foot. Its door faces the deck. */
export function drawPierHut(pier: Pier, hw: number) {
  const [first] = pierSegments(pier)
  if (!first) return
  const { x, y, cx, cy } = first
  const ctx = drawing.currentContext
  ctx.save()
  ctx.translate(x - cy * (hw + 13) + cx * 18, y + cx * (hw + 13) + cy * 18)
  paintRecipe(ctx, structures.pierHut, { nx: -cy, ny: cx })
  ctx.restore()
}

/** Draws the piers whose style lies on the `ground` in that way, or without it those that stand above the ground. */
export function drawPiers(view: ViewRect, ground?: PierStyle['ground']) {
  for (const pier of world.PIERS) if (pierStyle(pier).ground === ground) drawPier(pier, view)
}

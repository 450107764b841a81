// Draws the suspension bridge over the estuary: a deck between two cables, and towers that stand over the traffic.
import type { ShapePart } from '../../assets/partLanguage.ts'
import { structures } from '../../assets/structures.ts'
import { oncePer } from '../../basics/oncePer.ts'
import { measureRoute, type Pose, pointAlong, type Route } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import type { Bridge } from '../../world/manifestTypes.ts'
import type { Box } from '../../world/tileTypes.ts'
import { drawing, type ViewRect } from './drawing.ts'
import { beginUpright, fillRoundRect } from './labels.ts'
import { makeWay } from './names/makeWay.ts'
import { placePlate } from './names/plates.ts'
import { evalOn, plainPx } from './parts/options.ts'
import { shadowForHeight } from './shadows.ts'
import { boundsOfPoints, boxesOverlap, polylinePath, strokePath } from './shapes.ts'
import { paintStructure, structureColor } from './structures.ts'

const recipe = structures.bridge
const { inks } = recipe

/** How far the towers and their evening shadows reach from the bridge's middle line, in px. */
const REACH = 90

interface Built {
  aabb: Box
  way: Route
  deckW: number
  deck: Path2D
  cables: Path2D
  hangers: Path2D
  towers: Pose[]
}

const builtOf = oncePer(({ pts, deckW, towers, x0, x1 }: Bridge): Built => {
  const way = measureRoute(pts)
  const cables = new Path2D()
  const hangers = new Path2D()
  const half = deckW / 2
  const gaps = Math.round(way.total / recipe.hangerGapPx)
  for (const side of [-1, 1]) {
    for (let i = 0; i <= gaps; i++) {
      const { x, y, a } = pointAlong(way, (i / gaps) * way.total)
      const beside = (px: number) => [x - Math.sin(a) * side * px, y + Math.cos(a) * side * px] as const
      cables[i ? 'lineTo' : 'moveTo'](...beside(half + recipe.cablePx))
      hangers.moveTo(...beside(half + 3))
      hangers.lineTo(...beside(half + recipe.cablePx))
    }
  }
  // The towers' places are given from west to east, but the road's points may run the other way.
  const westward = pts[0] > pts[pts.length - 2]
  const shares = towers.map((tower) => (westward ? x1 - tower : tower - x0) / (x1 - x0))
  return {
    aabb: boundsOfPoints(pts),
    way,
    deckW,
    deck: polylinePath(pts),
    cables,
    hangers,
    towers: shares.map((share) => pointAlong(way, share * way.total)),
  }
})

function bridgeIn(view: ViewRect): Built | undefined {
  const built = world.BRIDGE && builtOf(world.BRIDGE)
  return built && boxesOverlap(built.aabb, view, REACH) ? built : undefined
}

export function drawBridge(view: ViewRect) {
  const bridge = bridgeIn(view)
  if (!bridge) return
  const { way, deck, cables, hangers, deckW } = bridge
  const ctx = drawing.currentContext
  const middle = pointAlong(way, way.total / 2)
  // The shadow only falls sideways: at its ends the deck goes on as a street, which gets none.
  const { dy: aside, alpha } = shadowForHeight(recipe.deckM, middle.a)
  ctx.lineJoin = 'round'
  ctx.save()
  ctx.translate(-Math.sin(middle.a) * aside, Math.cos(middle.a) * aside)
  ctx.globalAlpha = alpha
  strokePath(ctx, deck, inks.shadow, deckW + 8)
  ctx.restore()
  for (const [ink, wider] of recipe.strokes) strokePath(ctx, deck, inks[ink], deckW + wider)
  ctx.setLineDash([14, 14])
  strokePath(ctx, deck, inks.dash, 2)
  ctx.setLineDash([])
  strokePath(ctx, hangers, inks.hanger, 1)
  strokePath(ctx, cables, inks.cable, 2)
  for (const end of [0, way.total]) paintAcross(recipe.ends, pointAlong(way, end), deckW)
  drawSign(middle)
}

const LINE_PX = 9
/** The room that the sign takes on the screen. */
const signPlate = { u: 0, v: 0, hw: 0, hh: 0 }

/** Draws the bridge's name on the deck, level on the screen. */
function drawSign({ x, y }: Pose) {
  const ctx = drawing.currentContext
  const { sign } = recipe
  ctx.save()
  ctx.translate(x, y)
  beginUpright(ctx, 0, 0)
  ctx.font = "bold 7.5px 'JetBrains Mono', monospace"
  ctx.textAlign = 'center'
  const width = Math.max(...sign.map((line) => ctx.measureText(line).width)) + 8
  ctx.globalAlpha = makeWay(placePlate(signPlate, x, y, width / 2, LINE_PX + 2, 0))
  ctx.fillStyle = inks.signBg
  fillRoundRect(ctx, -width / 2, -LINE_PX - 2, width, 2 * LINE_PX + 4, 4)
  ctx.fillStyle = inks.signFg
  for (const [i, line] of sign.entries()) ctx.fillText(line, 0, (i - 0.3) * LINE_PX)
  ctx.restore()
}

/** Draws the towers, whose beams lie over the traffic. */
export function drawBridgeTowers(view: ViewRect) {
  const bridge = bridgeIn(view)
  if (bridge) for (const tower of bridge.towers) paintAcross(recipe.parts, tower, bridge.deckW)
}

function paintAcross(parts: readonly ShapePart[], { x, y, a }: Pose, deckW: number) {
  const ctx = drawing.currentContext
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(a)
  paintStructure(ctx, parts, {
    X: plainPx,
    Y: (value) => evalOn(value, deckW / 2 + recipe.cablePx),
    color: (color) => structureColor(recipe, color),
    heightM: recipe.beamM,
    shadowInk: inks.shadow,
    shadow: (heightM) => shadowForHeight(heightM, a),
  })
  ctx.restore()
}

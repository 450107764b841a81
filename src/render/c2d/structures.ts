// What the town built over ground and water, drawn from its recipes: piers, the bridge, the ferries.
import type { Color, FamilyPart, ShapePart } from '../../assets/partLanguage.ts'
import { PIER_STYLES, type PierStyle, type StructureRecipe, structures } from '../../assets/structures.ts'
import { type Ferry, ferryList } from '../../game/ferries.ts'
import { world } from '../../world/current.ts'
import type { Pier } from '../../world/manifestTypes.ts'
import type { Box } from '../../world/tileTypes.ts'
import { type Ctx, drawing, type ViewRect } from './drawing.ts'
import { beginUpright, drawLabelPillCurrent } from './labels.ts'
import { addLightProvider, type LightSource, paintLight } from './lamps.ts'
import { resolveValues, type Vars } from './parts/formula.ts'
import { evalOn, type FamilyFrame, type PaintOptions, plainPx } from './parts/options.ts'
import { paintParts } from './parts/paintParts.ts'
import { shadowForHeight } from './shadows.ts'
import { boundsOfPoints, boxesOverlap, pointInBox } from './shapes.ts'

/** A colour written "$name" is a variable, else an ink of the recipe. */
export function structureColor({ inks }: StructureRecipe, color: Color | undefined, vars: Vars = {}): string {
  if (typeof color !== 'string' || !color.startsWith('$')) return color as string
  const name = color.slice(1)
  return (vars[name] as string | undefined) ?? inks[name] ?? color
}

export function paintStructure(ctx: Ctx, parts: readonly ShapePart[], options: PaintOptions) {
  paintParts(ctx, parts, { ...options, family: paintVerb })
}

/** A recipe in plain px, with its values worked out over the host's. */
export function paintRecipe(ctx: Ctx, recipe: StructureRecipe, inputs: Vars) {
  const vars = resolveValues(recipe.values, inputs)
  paintStructure(ctx, recipe.parts, { X: plainPx, Y: plainPx, vars, color: (color) => structureColor(recipe, color, vars) })
}

type Fields<Names extends string> = Record<Names, number>

/** What the part language can't say about structures. A verb's fields are numbers, inks, or names of variables. */
const STRUCTURE_VERBS: Record<string, (ctx: Ctx, part: FamilyPart, frame: FamilyFrame) => void> = {
  'bridge-hangers'(ctx, part, { vars, color }) {
    const [from, to, top, sag, deck] = ['from', 'to', 'top', 'sag', 'deck'].map((field) => vars[part[field] as string] as number)
    const { gap, width } = part as unknown as Fields<'gap' | 'width'>
    ctx.strokeStyle = color(part.stroke as Color)
    ctx.lineWidth = width
    ctx.beginPath()
    for (let x = from + gap; x < to; x += gap) {
      const d = (x - from) / (to - from || 1)
      ctx.moveTo(x, (1 - d) ** 2 * top + 2 * d * (1 - d) * sag + d ** 2 * top)
      ctx.lineTo(x, deck)
    }
    ctx.stroke()
  },
  'bridge-tower'(ctx, part, { vars, color }) {
    const [x, top, h] = ['x', 'top', 'height'].map((field) => vars[part[field] as string] as number)
    const { legGap, legWidth, legFoot, capHalf, capHeight, braceHalf, braceWidth, panels } = part as unknown as Fields<
      'legGap' | 'legWidth' | 'legFoot' | 'capHalf' | 'capHeight' | 'braceHalf' | 'braceWidth' | 'panels'
    >
    ctx.fillStyle = color(part.legFill as Color)
    ctx.fillRect(x - legGap, top, legWidth, h + legFoot)
    ctx.fillRect(x + legGap - legWidth, top, legWidth, h + legFoot)
    ctx.fillStyle = color(part.capFill as Color)
    ctx.fillRect(x - capHalf, top - capHeight, 2 * capHalf, capHeight)
    ctx.strokeStyle = color(part.braceStroke as Color)
    ctx.lineWidth = braceWidth
    ctx.beginPath()
    const panel = (h + legFoot) / panels
    for (let i = 0; i < panels; i++) {
      const y = top + i * panel
      ctx.moveTo(x - braceHalf, y)
      ctx.lineTo(x + braceHalf, y + panel)
      ctx.moveTo(x + braceHalf, y)
      ctx.lineTo(x - braceHalf, y + panel)
    }
    ctx.stroke()
  },
  'bridge-sign'(ctx, part, { vars, color }) {
    const text = String(vars[part.text as string] || part.fallback || '')
    const { padX, height, baseline } = part as unknown as Fields<'padX' | 'height' | 'baseline'>
    let x = vars[part.x as string] as number
    let y = vars[part.y as string] as number
    const turned = beginUpright(ctx, x, y)
    if (turned) x = y = 0
    ctx.font = part.font as string
    ctx.textAlign = 'center'
    const width = ctx.measureText(text).width + 2 * padX
    ctx.fillStyle = color(part.bg as Color)
    ctx.fillRect(x - width / 2, y, width, height)
    ctx.fillStyle = color(part.fg as Color)
    ctx.fillText(text, x, y + baseline)
    if (turned) ctx.restore()
  },
  'pier-seams'(ctx, part, { vars }) {
    const { len, hw, run, seamGap } = vars as Fields<'len' | 'hw' | 'run' | 'seamGap'>
    const { width, inset } = part as unknown as Fields<'width' | 'inset'>
    ctx.strokeStyle = vars.seam as string
    ctx.lineWidth = width
    ctx.beginPath()
    for (let x = seamGap - (run % seamGap); x < len; x += seamGap) {
      ctx.moveTo(x, -hw + inset)
      ctx.lineTo(x, hw - inset)
    }
    ctx.stroke()
  },
  'pier-posts'(ctx, part, { vars, color }) {
    const { len, hw, run, posts } = vars as Fields<'len' | 'hw' | 'run' | 'posts'>
    const { start, size } = part as unknown as Fields<'start' | 'size'>
    ctx.fillStyle = color(part.fill as Color)
    for (let x = start - (run % posts); x < len; x += posts) {
      ctx.fillRect(x, -hw - 1, size, size)
      ctx.fillRect(x, hw - 2, size, size)
    }
  },
}

function paintVerb(ctx: Ctx, part: FamilyPart, frame: FamilyFrame) {
  if (!Object.hasOwn(STRUCTURE_VERBS, part.verb)) throw new Error(`unknown structure family verb "${part.verb}"`)
  STRUCTURE_VERBS[part.verb](ctx, part, frame)
}

const pierStyle = ({ style }: Pier): PierStyle => PIER_STYLES[style] ?? PIER_STYLES.concrete

type BoxedPier = Pier & { _aabb?: Box }

export function pierInView(pier: BoxedPier, view: ViewRect, pad = 0): boolean {
  pier._aabb ??= boundsOfPoints(pier.pts)
  return boxesOverlap(pier._aabb, view, pier.w / 2 + 40 + pad)
}

interface Segment {
  x: number
  y: number
  /** Its direction. */
  cx: number
  cy: number
  len: number
  /** Length of the pier before it. */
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

/** From side to side along the pier. */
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

export function pierLampProvider(view: ViewRect, pad: number): LightSource[] {
  return world.PIERS.filter((pier) => pierInView(pier, view, pad))
    .flatMap(pierLampPositions)
    .filter(({ x, y }) => pointInBox(x, y, view, pad))
}
addLightProvider(pierLampProvider)

export function drawPier(pier: Pier, view: ViewRect) {
  if (!pierInView(pier, view)) return
  const ctx = drawing.currentContext as Ctx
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

/** Beside the pier's foot, with its door toward the deck. */
export function drawPierHut(pier: Pier, hw: number) {
  const [first] = pierSegments(pier)
  if (!first) return
  const { x, y, cx, cy } = first
  const ctx = drawing.currentContext as Ctx
  ctx.save()
  ctx.translate(x - cy * (hw + 13) + cx * 18, y + cx * (hw + 13) + cy * 18)
  paintRecipe(ctx, structures.pierHut, { nx: -cy, ny: cx })
  ctx.restore()
}

/** Either those that lie on the ground, or those that stand over it. */
export function drawPiers(view: ViewRect, ground = false) {
  for (const pier of world.PIERS) if (!!pierStyle(pier).ground === ground) drawPier(pier, view)
}

export function drawBridge(view: ViewRect) {
  const { BRIDGE } = world
  if (!BRIDGE || BRIDGE.x1 < view.x0 || BRIDGE.x0 > view.x1) return
  const ctx = drawing.currentContext as Ctx
  const { x0, x1, cy, deckW, towers, towerH } = BRIDGE
  ctx.save()
  ctx.translate(x0, cy)
  paintRecipe(ctx, structures.bridge, {
    len: x1 - x0,
    deckW,
    tower0: towers[0] - x0,
    tower1: towers[1] - x0,
    towerH,
    labelText: 'PUENTE MATA LIMÓN',
  })
  ctx.restore()
}

export function drawFerry({ x, y, a, dl, dw, phase, doubleEnded, vesselName, name }: Ferry, view: ViewRect) {
  if (!pointInBox(x, y, view, dl / 2 + 40)) return
  const ctx = drawing.currentContext as Ctx
  const recipe = structures.ferry
  const shadow = shadowForHeight(recipe.heightM)
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(a)
  paintStructure(ctx, recipe.parts, {
    X: (value) => evalOn(value, dl / 2),
    Y: (value) => evalOn(value, dw / 2),
    color: (color) => structureColor(recipe, color),
    vars: {
      moving: phase !== 'docked',
      // The others turn round for the way back.
      travelDir: phase === 'back' && doubleEnded ? -1 : 1,
      shadowDx: shadow.dx,
      shadowDy: shadow.dy,
      shadowAlpha: shadow.alpha,
    },
  })
  ctx.restore()
  const { nameFg, nameBg } = recipe.inks
  drawLabelPillCurrent(x, y - dw / 2 - 14, (vesselName || name).toUpperCase(), nameFg, nameBg, 10)
}

export function drawBerth({ pts: [foot, next = foot], dw }: Ferry, view: ViewRect) {
  if (!foot || !pointInBox(foot.x, foot.y, view, 90)) return
  const ctx = drawing.currentContext as Ctx
  ctx.save()
  ctx.translate(foot.x, foot.y)
  ctx.rotate(Math.atan2(next.y - foot.y, next.x - foot.x))
  paintRecipe(ctx, structures.berth, { dw })
  ctx.restore()
}

export function drawFerries(view: ViewRect) {
  for (const ferry of ferryList()) {
    drawBerth(ferry, view)
    drawFerry(ferry, view)
  }
}

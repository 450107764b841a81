// The interpreter of the part language. It draws any list of parts, whatever they show. Its hosts tell how to read
// coordinates and colours, and bring painters for things that the language can't describe.
import type { Color, FamilyPart, PartOf, ShapePart } from '../../../assets/partLanguage.ts'
import type { Ctx } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { beginUpright, canvasRotation, drawAreaLabel, drawLabelPill } from '../labels.ts'
import { cameraRotation } from '../view.ts'
import { groupShadowCasters } from './casters.ts'
import { countAlong, orbitLayout, type Placement, scatterLayout } from './layout.ts'
import {
  evalOn,
  heightOf,
  inkOf,
  type Mapper,
  numberOf,
  type PaintOptions,
  plainPx,
  resolve,
  sizeOf,
  widthOf,
  xOf,
  yOf,
} from './options.ts'
import { PATH_VERBS, TAU, traceRun } from './paths.ts'
import { spriteNamed } from './sprites.ts'

/** `casting` is set while shadows are drawn: then only its members are drawn, the parts of one height and their containers. */
type Painting = PaintOptions & { casting?: { heightM: number; members: ReadonlySet<ShapePart> } }
type Painter<Part> = (ctx: Ctx, part: Part, o: Painting) => void

export function paintParts(ctx: Ctx, parts: readonly ShapePart[], host: PaintOptions) {
  if (host.shadow && host.shadowInk) paintShadows(ctx, parts, host)
  for (let i = 0; i < parts.length; i++) {
    const part = parts[i]
    const options = (host as Painting).casting ? castingOptions(part, host) : host
    if (!options || options.skip?.(part)) continue
    if (part.when !== undefined && !resolve(part.when, options.vars)) continue
    if (part.unless !== undefined && resolve(part.unless, options.vars)) continue
    const paint = Object.hasOwn(verbs, part.shape) ? (verbs[part.shape] as Painter<ShapePart>) : undefined
    if (!paint) continue
    const moves = part.spin || part.swing || part.bob || part.pump || part.alpha !== undefined
    if (moves) {
      ctx.save()
      applyChannels(ctx, part, options)
    }
    paint(ctx, part, options)
    if (moves) ctx.restore()
  }
}

interface PlaceOptions extends Partial<PaintOptions> {
  g: Ctx
  /** World px from the point down to the thing's foot. On a turned map the drawing turns about its foot. */
  foot?: number
}

/**
 * Draws a thing that stands at a point of the world, upright on the screen. Parts that spin or pump have to be in a group,
 * or they would turn about the map's corner.
 */
export function paintPartsAt(parts: readonly ShapePart[], x: number, y: number, { g, foot = 0, ...options }: PlaceOptions) {
  const turned = beginUpright(g, x, y + foot, cameraRotation())
  const left = turned ? 0 : x
  const top = turned ? 0 - foot : y
  paintParts(g, parts, { X: (value) => left + plainPx(value), Y: (value) => top + plainPx(value), ...options })
  if (turned) g.restore()
}

function applyChannels(ctx: Ctx, part: ShapePart, o: Painting) {
  const t = o.t ?? 0
  const phase = (part.phase ?? 0) * TAU
  const wave = ({ speed, amp }: { speed: unknown; amp: unknown }) => Math.sin(t * numberOf(o, speed, 0) * TAU + phase) * numberOf(o, amp, 0)
  if (part.alpha !== undefined) ctx.globalAlpha *= numberOf(o, part.alpha, 1)
  if (part.spin) ctx.rotate(t * numberOf(o, part.spin, 0) * TAU + phase)
  if (part.swing) ctx.rotate(wave(part.swing))
  if (part.bob) ctx.translate(0, wave(part.bob))
  if (part.pump) {
    const scale = 1 + wave(part.pump)
    ctx.scale(scale, scale)
  }
}

/**
 * The options for a part while shadows are drawn; undefined if it throws none. The same part object may stand in several
 * places of a drawing, and throw a shadow in some of them only.
 */
function castingOptions(part: ShapePart, options: Painting): Painting | undefined {
  const { casting } = options
  if (!casting?.members.has(part)) return
  const { heightM = options.heightM, castsShadow = options.castsShadow } = part
  // A part that throws the shadow is drawn with all its contents.
  if (castsShadow && heightM === casting.heightM) return { ...options, casting: undefined }
  return 'parts' in part ? { ...options, heightM, castsShadow } : undefined
}

/** Draws the shadows: for each height the parts of that height once more, moved aside and in one ink. */
function paintShadows(ctx: Ctx, parts: readonly ShapePart[], options: Painting) {
  const { X, Y, shadow, shadowInk, heightM, castsShadow } = options
  for (const [height, members] of groupShadowCasters(parts, heightM, castsShadow)) {
    const cast = shadow?.(height)
    if (!cast) continue
    const alpha = ctx.globalAlpha
    ctx.globalAlpha = alpha * (cast.alpha ?? 1)
    paintParts(ctx, parts, {
      ...options,
      X: (value) => X(value) + cast.dx,
      Y: (value) => Y(value) + cast.dy,
      color: () => shadowInk as string,
      shadow: undefined,
      casting: { heightM: height, members },
    } as Painting)
    ctx.globalAlpha = alpha
  }
}

/** The options for a part's children. They leave out the shadow, since shadows are drawn once for the whole list. */
function childOptions(o: Painting, X: Mapper, Y: Mapper): Painting {
  const { S, color, vars, skip, prop, family, sprite, t, pxPerM, casting, heightM, castsShadow } = o
  return { X, Y, S, color, vars, skip, prop, family, sprite, t, pxPerM, casting, heightM, castsShadow }
}

export const paletteAt = <T>(list: readonly T[], i: number): T => list[i % list.length]

/** The options for copies. The painter sets `copy.i` before each, and lists of colours are used in turn. */
function copyOptions(o: Painting, copy: { i: number }, X: Mapper, Y: Mapper): Painting {
  return {
    ...childOptions(o, X, Y),
    color: (token) => inkOf(o, Array.isArray(token) ? (paletteAt(token, copy.i) as Color) : token),
  }
}

function placed(ctx: Ctx, part: PartOf<'scatter' | 'orbit'>, o: Painting, layout: (place: (i: number, at: Placement) => void) => void) {
  const copy = { ...o.vars, i: 0 }
  const child = copyOptions(
    o,
    copy,
    (value) => o.X(value) - o.X(0),
    (value) => o.Y(value) - o.Y(0),
  )
  child.vars = copy
  const x = xOf(o, part.cx ?? 0)
  const y = yOf(o, part.cy ?? 0)
  layout((i, { dx, dy, rot, scale }) => {
    copy.i = i
    ctx.save()
    ctx.translate(x + dx, y + dy)
    if (rot) ctx.rotate(rot)
    if (scale !== 1) ctx.scale(scale, scale)
    paintParts(ctx, part.parts, child)
    ctx.restore()
  })
}

export function paintArcs(ctx: Ctx, part: PartOf<'arcs'>, X: Mapper, Y: Mapper, t: number) {
  const { r, rVar = 0, step = 0.9, span = 0.08, spanVar = 0.06, breathe, breatheAmp = 0.2, seed = 0 } = part
  ctx.lineWidth = part.width ?? 2
  const count = Math.trunc(part.n)
  for (let i = 0; i < count; i++) {
    const chance = hash01(i * 7.13 + seed)
    const start = Number(part.spin ?? 0) * t * TAU + i * step + (breathe ? Math.sin(t * breathe * TAU + i) * breatheAmp : 0)
    ctx.beginPath()
    ctx.arc(X(part.cx ?? 0), Y(part.cy ?? 0), r * (1 - rVar + chance * 2 * rVar), start, start + (span + chance * spanVar) * TAU)
    ctx.stroke()
  }
}

function path<Verb extends keyof typeof PATH_VERBS>(verb: Verb): Painter<PartOf<Verb>> {
  const trace = PATH_VERBS[verb]
  return (ctx, part, o) => {
    const { fill, stroke, width } = part as { fill?: Color; stroke?: Color; width?: unknown }
    ctx.beginPath()
    trace(ctx, part, o)
    if (fill !== undefined || stroke === undefined) {
      ctx.fillStyle = inkOf(o, fill)
      ctx.fill()
    }
    if (stroke !== undefined) {
      ctx.strokeStyle = inkOf(o, stroke)
      ctx.lineWidth = sizeOf(o, width)
      ctx.stroke()
    }
  }
}

/** Half the size of the frame for a group's children, from a size or from a length along the axis. Undefined without a frame. */
function halfExtent(o: Painting, fromSize: unknown, scale = 1, along: unknown, measure: typeof widthOf): number | undefined {
  if (fromSize !== undefined) return Math.abs(sizeOf(o, fromSize)) * scale
  return along === undefined ? undefined : Math.abs(measure(o, along))
}

function groupRotation(ctx: Ctx, { upright, rotate, rotateRad }: PartOf<'group'>, o: Painting): number {
  if (upright) return 0 - canvasRotation(ctx)
  return rotateRad !== undefined ? numberOf(o, rotateRad, 0) : numberOf(o, rotate, 0) * TAU
}

const verbs: { [Verb in ShapePart['shape']]: Painter<PartOf<Verb>> } = {
  roundRect: path('roundRect'),
  poly: path('poly'),
  ellipse: path('ellipse'),
  disc: path('disc'),
  arc: path('arc'),
  fan: path('fan'),
  polyN: path('polyN'),
  scatter(ctx, part, o) {
    placed(ctx, part, o, (place) => scatterLayout(part, o, place))
  },
  orbit(ctx, part, o) {
    placed(ctx, part, o, (place) => orbitLayout(part, o.t ?? 0, place))
  },
  arcs(ctx, part, o) {
    ctx.strokeStyle = inkOf(o, part.stroke)
    paintArcs(
      ctx,
      part,
      (value) => xOf(o, value),
      (value) => yOf(o, value),
      o.t ?? 0,
    )
  },
  rect(ctx, part, o) {
    ctx.fillStyle = inkOf(o, part.fill)
    ctx.fillRect(xOf(o, part.x), yOf(o, part.y), widthOf(o, part.w), heightOf(o, part.h))
  },
  strokeRect(ctx, part, o) {
    ctx.strokeStyle = inkOf(o, part.stroke)
    ctx.lineWidth = sizeOf(o, part.width)
    ctx.strokeRect(xOf(o, part.x), yOf(o, part.y), widthOf(o, part.w), heightOf(o, part.h))
  },
  stripes(ctx, part, o) {
    const width = widthOf(o, part.w) / part.n
    const height = heightOf(o, part.h)
    for (let i = 0; i < part.n; i++) {
      ctx.fillStyle = inkOf(o, paletteAt(part.palette, i))
      ctx.fillRect(xOf(o, part.x) + i * width, yOf(o, part.y), width, height)
    }
  },
  grid(ctx, part, o) {
    ctx.fillStyle = inkOf(o, part.fill)
    const x = xOf(o, part.x)
    const y = yOf(o, part.y)
    const w = widthOf(o, part.w)
    const h = heightOf(o, part.h)
    const dx = sizeOf(o, part.dx)
    const dy = sizeOf(o, part.dy)
    for (let row = 0; row < part.rows; row++) for (let col = 0; col < part.cols; col++) ctx.fillRect(x + col * dx, y + row * dy, w, h)
  },
  ring(ctx, part, o) {
    ctx.strokeStyle = inkOf(o, part.stroke)
    ctx.lineWidth = sizeOf(o, part.width)
    if (part.cap) ctx.lineCap = part.cap
    ctx.beginPath()
    PATH_VERBS.disc(ctx, part as unknown as PartOf<'disc'>, o)
    ctx.stroke()
    if (part.cap) ctx.lineCap = 'butt'
  },
  stroke(ctx, part, o) {
    ctx.strokeStyle = inkOf(o, part.stroke)
    ctx.lineWidth = sizeOf(o, part.width)
    if (part.cap) ctx.lineCap = part.cap
    if (part.join) ctx.lineJoin = part.join
    if (part.dash) ctx.setLineDash(part.dash.map((length) => sizeOf(o, length)))
    ctx.beginPath()
    if (part.runs) for (const run of part.runs) traceRun(ctx, run, o)
    else if (part.pts) traceRun(ctx, part.pts, o)
    ctx.stroke()
    if (part.dash) ctx.setLineDash([])
    if (part.cap) ctx.lineCap = 'butt'
    if (part.join) ctx.lineJoin = 'miter'
  },
  text(ctx, part, o) {
    const x = xOf(o, part.x)
    const y = yOf(o, part.y)
    const turned = part.upright !== false && beginUpright(ctx, x, y)
    const { font } = part
    ctx.fillStyle = inkOf(o, part.fill)
    ctx.font =
      typeof font === 'string'
        ? String(resolve(font, o.vars))
        : `${font.weight || 'normal'} ${resolve(font.size, o.vars)}px ${font.family || 'sans-serif'}`
    ctx.textAlign = part.align ?? 'center'
    if (part.baseline) ctx.textBaseline = part.baseline
    ctx.fillText(String(resolve(part.text, o.vars)), turned ? 0 : x, turned ? 0 : y)
    if (part.baseline) ctx.textBaseline = 'alphabetic'
    if (turned) ctx.restore()
  },
  label(ctx, part, o) {
    drawLabelPill(ctx, xOf(o, part.x), yOf(o, part.y), String(resolve(part.text, o.vars)), inkOf(o, part.fg), inkOf(o, part.bg))
  },
  areaLabel(ctx, part, o) {
    const x = o.X(0)
    const y = o.Y(0)
    const hw = widthOf(o, part.w) / 2
    const hh = heightOf(o, part.h) / 2
    drawAreaLabel(ctx, x - hw, y - hh, x + hw, y + hh, String(resolve(part.text, o.vars)), inkOf(o, part.fg), inkOf(o, part.bg))
  },
  repeat(ctx, part, o) {
    const copy = { ...o.vars, i: 0 }
    const dx = sizeOf(o, part.dx)
    const dy = sizeOf(o, part.dy)
    const child = copyOptions(
      o,
      copy,
      (value) => o.X(value) + dx * copy.i,
      (value) => o.Y(value) + dy * copy.i,
    )
    child.vars = copy
    const n = numberOf(o, part.n, 0)
    for (; copy.i < n; copy.i++) paintParts(ctx, part.parts, child)
  },
  fit(ctx, part, o) {
    const alongY = part.along === 'y'
    const measure = alongY ? heightOf : widthOf
    const length = Math.abs(measure(o, part.length))
    const pitch = Math.abs(sizeOf(o, part.pitch)) || 1
    const count = countAlong(length, pitch, part.mode, numberOf(o, part.min, 1), numberOf(o, part.max, Number.POSITIVE_INFINITY))
    const spread = part.spreadLength === undefined ? length : Math.abs(measure(o, part.spreadLength))
    const cell = part.spread === false ? pitch : spread / count
    const first = part.spread === false || part.anchor === 'start' ? 0 : 0.5
    const copy = { i: 0 }
    const child = copyOptions(
      o,
      copy,
      (value) => o.X(value) + (alongY ? 0 : (copy.i + first) * cell),
      (value) => o.Y(value) + (alongY ? (copy.i + first) * cell : 0),
    )
    child.vars = { ...o.vars, fitWidth: cell - (part.gap ?? 0) }
    for (; copy.i < count; copy.i++) paintParts(ctx, part.parts, child)
  },
  group(ctx, part, o) {
    const x = xOf(o, part.x ?? 0)
    const y = yOf(o, part.y ?? 0)
    const halfWidth = halfExtent(o, part.hwS, part.hwScale, part.hw, widthOf)
    const halfHeight = halfExtent(o, part.hhS, part.hhScale, part.hh, heightOf)
    const rotation = groupRotation(ctx, part, o)
    const scale = numberOf(o, part.scale, 1)
    const scaleX = numberOf(o, part.scaleX, scale)
    const scaleY = numberOf(o, part.scaleY, scale)
    const turned = rotation !== 0 || scaleX !== 1 || scaleY !== 1
    const offX = turned ? 0 : x
    const offY = turned ? 0 : y
    const child = childOptions(
      o,
      halfWidth === undefined ? (value) => o.X(value) - o.X(0) + offX : (value) => evalOn(value, halfWidth) + offX,
      halfHeight === undefined ? (value) => o.Y(value) - o.Y(0) + offY : (value) => evalOn(value, halfHeight) + offY,
    )
    if (part.s !== undefined) {
      const unit = Math.abs(sizeOf(o, part.s))
      child.S = (value) => evalOn(value, unit)
    }
    if (turned) {
      ctx.save()
      ctx.translate(x, y)
      ctx.rotate(rotation)
      ctx.scale(scaleX, scaleY)
    }
    paintParts(ctx, part.parts, child)
    if (turned) ctx.restore()
  },
  prop(ctx, part, o) {
    const recipe = o.prop?.(part.ref)
    if (recipe) paintParts(ctx, recipe, o)
  },
  sprite(ctx, part, o) {
    const { record, image } = (o.sprite ?? spriteNamed)(String(resolve(part.src, o.vars)))
    if (!record) return
    const scale = (o.pxPerM ?? 1) * (part.scale ?? 1)
    const [anchorX, anchorY] = record.anchor ?? [0.5, 0.5]
    const w = record.wM * scale
    const h = record.hM * scale
    const x = xOf(o, part.x) - anchorX * w
    const y = yOf(o, part.y) - anchorY * h
    if (image) ctx.drawImage(image, x, y, w, h)
    else {
      ctx.fillStyle = inkOf(o, part.fill ?? record.placeholder)
      ctx.fillRect(x, y, w, h)
    }
  },
  family(ctx, part: FamilyPart, o) {
    o.family?.(ctx, part, {
      X: (value) => xOf(o, value),
      Y: (value) => yOf(o, value),
      S: (value) => sizeOf(o, value),
      color: (token) => inkOf(o, token),
      vars: o.vars ?? {},
      t: o.t ?? 0,
    })
  },
}

export const SHAPE_VERBS = Object.freeze(Object.keys(verbs))

// The shapes that consist of one path, which is filled, stroked or both. Each builder adds to the context's current path.
import type { PartOf, PathPart, StrokeRun } from '../../../assets/partLanguage.ts'
import type { Ctx } from '../drawing.ts'
import { heightOf, type PaintOptions, radiusOf, sizeOf, widthOf, xOf, yOf } from './options.ts'

export const TAU = 2 * Math.PI

type Builders = { [Verb in PathPart['shape']]: (ctx: Ctx, part: PartOf<Verb>, o: PaintOptions) => void }

export function traceRun(ctx: Ctx, run: StrokeRun, o: PaintOptions) {
  for (let i = 0; i < run.length; i++) {
    const point = run[i]
    if ('c' in point) {
      const [[x1, y1], [x2, y2]] = point.c
      ctx.bezierCurveTo(xOf(o, x1), yOf(o, y1), xOf(o, x2), yOf(o, y2), xOf(o, point.to[0]), yOf(o, point.to[1]))
    } else if ('q' in point) ctx.quadraticCurveTo(xOf(o, point.q[0]), yOf(o, point.q[1]), xOf(o, point.to[0]), yOf(o, point.to[1]))
    else if (i === 0) ctx.moveTo(xOf(o, point[0]), yOf(o, point[1]))
    else ctx.lineTo(xOf(o, point[0]), yOf(o, point[1]))
  }
}

export const PATH_VERBS: Builders = {
  rect(ctx, part, o) {
    ctx.rect(xOf(o, part.x), yOf(o, part.y), widthOf(o, part.w), heightOf(o, part.h))
  },
  roundRect(ctx, part, o) {
    const x = xOf(o, part.x)
    const y = yOf(o, part.y)
    const right = x + widthOf(o, part.w)
    const bottom = y + heightOf(o, part.h)
    const r = radiusOf(o, part.r)
    ctx.moveTo(x + r, y)
    ctx.arcTo(right, y, right, bottom, r)
    ctx.arcTo(right, bottom, x, bottom, r)
    ctx.arcTo(x, bottom, x, y, r)
    ctx.arcTo(x, y, right, y, r)
    ctx.closePath()
  },
  poly(ctx, part, o) {
    traceRun(ctx, part.pts, o)
    ctx.closePath()
  },
  fan(ctx, part, o) {
    traceRun(ctx, part.pts, o)
  },
  ellipse(ctx, part, o) {
    const turned = part.rotRad ?? (part.rot ?? 0) * TAU
    ctx.ellipse(xOf(o, part.cx), yOf(o, part.cy), radiusOf(o, part.rx), radiusOf(o, part.ry), turned, 0, TAU)
  },
  disc(ctx, part, o) {
    ctx.arc(xOf(o, part.cx), yOf(o, part.cy), radiusOf(o, part.r), 0, TAU)
  },
  arc(ctx, part, o) {
    const x = xOf(o, part.cx)
    const y = yOf(o, part.cy)
    const start = part.startRad ?? (part.start ?? 0) * TAU
    ctx.arc(x, y, radiusOf(o, part.r), start, part.endRad ?? (part.end ?? 1) * TAU, part.ccw ?? false)
    if (part.toCenter) ctx.lineTo(x, y)
  },
  polyN(ctx, part, o) {
    const x = xOf(o, part.cx)
    const y = yOf(o, part.cy)
    const r = sizeOf(o, part.r)
    for (let k = 0; k < part.n; k++) {
      const angle = ((part.rot ?? 0) + k / part.n) * TAU
      if (k === 0) ctx.moveTo(x + Math.cos(angle) * r, y + Math.sin(angle) * r)
      else ctx.lineTo(x + Math.cos(angle) * r, y + Math.sin(angle) * r)
    }
    ctx.closePath()
  },
}

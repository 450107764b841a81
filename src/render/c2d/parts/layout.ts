// Places the copies of a scatter or an orbit. Nothing is random: the same part always gives the same places.
import type { OrbitPart, ScatterPart } from '../../../assets/partLanguage.ts'
import { hash01 } from '../hash.ts'
import type { PaintOptions } from './options.ts'
import { TAU } from './paths.ts'

export interface Placement {
  dx: number
  dy: number
  rot: number
  scale: number
}

type Place = (index: number, at: Placement) => void

/** The number of copies that fit. If `min` is larger than `max`, it wins. */
export function countAlong(length: number, pitch: number, mode: string | undefined, min: number, max: number): number {
  const cells = length / (Math.abs(pitch) || 1)
  return Math.max(min, Math.min(max, mode === 'floor' ? Math.floor(cells) : Math.round(cells)))
}

export function scatterLayout(part: ScatterPart, { X, Y, vars }: Partial<Pick<PaintOptions, 'X' | 'Y' | 'vars'>>, place: Place) {
  const read = (value: unknown) => (typeof value === 'string' && value.startsWith('$') ? (vars?.[value.slice(1)] ?? 0) : value)
  const number = (value: unknown) => Number(read(value) ?? 0) || 0
  const lengthX = (value: unknown) => Math.abs(X ? X(read(value)) - X(0) : number(value))
  const lengthY = (value: unknown) => Math.abs(Y ? Y(read(value)) - Y(0) : number(value))

  const { fit } = part
  const count = fit
    ? countAlong(Math.abs(number(fit.length)), number(fit.pitch), fit.mode, fit.min ?? 1, fit.max ?? Number.POSITIVE_INFINITY)
    : Math.trunc(number(part.n))
  const rx = lengthX(part.rx ?? part.r ?? 0)
  const ry = lengthY(part.ry ?? part.r ?? 0)

  if (part.layout !== 'box' && part.layout !== 'corners') {
    const seed = number(part.seed)
    const { scaleVar } = part
    for (let i = 0; i < count; i++) {
      const angle = hash01(i * 12.9898 + seed) * TAU
      const reach = Math.sqrt(hash01(i * 78.233 + seed))
      place(i, {
        dx: Math.cos(angle) * rx * reach,
        dy: Math.sin(angle) * ry * reach,
        rot: part.rotate ? angle : 0,
        scale: scaleVar === undefined ? 1 : 1 - scaleVar + hash01(i * 5.17 + seed) * 2 * scaleVar,
      })
    }
    return
  }

  const spanX = part.width === undefined ? 2 * rx : lengthX(part.width) * (part.xMul ?? 1)
  const spanY = part.height === undefined ? 2 * ry : lengthY(part.height) * (part.yMul ?? 1)
  const scaleOf = (i: number) =>
    (part.scaleMin ?? 1) + hash01(i * (part.scaleStep ?? 5.17) + number(part.scaleSeed)) * (part.scaleRange ?? 0)
  if (part.layout === 'corners') {
    // Each copy stands only near its corner, or a row of yards would look like a grid.
    const near = (chance: number) => 0.5 - 0.35 * hash01(chance + number(part.scaleSeed))
    for (let i = 0; i < 4; i++) {
      const dx = (i % 2 ? 1 : -1) * near(i * 12.9898) * spanX
      const dy = (i < 2 ? -1 : 1) * near(i * 78.233) * spanY
      place(i, { dx, dy, rot: 0, scale: scaleOf(i) })
    }
    return
  }
  const boundX = part.boundX === undefined ? Number.POSITIVE_INFINITY : lengthX(part.boundX)
  const boundY = part.boundY === undefined ? Number.POSITIVE_INFINITY : lengthY(part.boundY)
  const clear = number(part.clear)
  for (let i = 0; i < count; i++) {
    const across = hash01(i * (part.xStep ?? 12.9898) + number(part.seedX))
    let dx = (across - 0.5) * spanX
    let dy = (hash01(i * (part.yStep ?? 78.233) + number(part.seedY)) - 0.5) * spanY
    if (clear) {
      const distance = Math.hypot(dx, dy)
      if (distance > 0 && distance < clear) {
        dx *= clear / distance
        dy *= clear / distance
      }
      // A copy out of bounds is skipped. The others keep their numbers, and so their looks.
      if (Math.abs(dx) > boundX || Math.abs(dy) > boundY) continue
    }
    place(i, { dx, dy, rot: part.rotate ? across * TAU : 0, scale: scaleOf(i) })
  }
}

export function orbitLayout(part: OrbitPart, t: number, place: Place) {
  const count = Math.trunc(part.n)
  const turned = Number(part.spin ?? 0) * t
  const { rVar = 0 } = part
  for (let i = 0; i < count; i++) {
    const h = hash01(i * 7.13 + (part.seed ?? 0))
    const angle = (i / count + turned + (h - 0.5) * (part.jitter ?? 0)) * TAU
    const radius = part.r * (1 - rVar + h * 2 * rVar)
    place(i, { dx: Math.cos(angle) * radius, dy: Math.sin(angle) * radius, rot: part.face ? angle + TAU / 4 : 0, scale: 1 })
  }
}

// One painter for each shape of the fair's catalogue. The origin is the ride's middle. A field that a part leaves out, or sets
// to 0, has its usual value.
import type { FairFood, FairPartOf, FairShape } from '../../../assets/fairTypes.ts'
import { fairChrome, fairInks } from '../../../assets/feriaCatalog.ts'
import type { Ctx } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { beginUpright, drawLabelPill, fillRoundRect } from '../labels.ts'
import { fillDisc, traceCircle } from '../shapes.ts'

const TAU = 2 * Math.PI
/** The signs' font size in px. A larger one would hide the next ride. */
const SIGN_SIZE = 7

/** The ride that a part belongs to. */
export interface RideFrame {
  /** The ride's radius, the unit of all lengths that aren't in px. */
  R: number
  /** The time in seconds. */
  t: number
  /** A phase in radians. Each ride has its own, so that equal rides don't move in step. */
  seed: number
  food?: FairFood
  /** The angle by which the part's spin has turned the frame. */
  turned: number
  /** True draws only the parts that shine, over the night; false draws only the others; undefined draws all. */
  shining?: boolean
}

type Drawers = { [S in FairShape]: (ctx: Ctx, part: FairPartOf<S>, ride: RideFrame) => void }

export const pick = (palette: readonly string[] | undefined, i: number) =>
  palette?.length ? palette[i % palette.length] : fairInks.fallback

function strokeIn(ctx: Ctx, ink: string, width: number) {
  ctx.strokeStyle = ink
  ctx.lineWidth = width
  ctx.stroke()
}

function fillCentred(ctx: Ctx, x: number, y: number, w: number, h: number, radius: number, ink: string) {
  ctx.fillStyle = ink
  fillRoundRect(ctx, x - w / 2, y - h / 2, w, h, radius)
}

/** Makes the context's path `n` lines from the radius `from` to the radius `to`. */
function traceRays(ctx: Ctx, n: number, from: number, to: number) {
  ctx.beginPath()
  for (let i = 0; i < n; i++) {
    const c = Math.cos((i / n) * TAU)
    const s = Math.sin((i / n) * TAU)
    ctx.moveTo(from * c, from * s)
    ctx.lineTo(to * c, to * s)
  }
}

function fillRow(ctx: Ctx, n: number, w: number, y: number, radius: number, palette: readonly string[] | undefined) {
  for (let i = 0; i < n; i++) {
    ctx.fillStyle = pick(palette, i)
    fillDisc(ctx, -w / 2 + ((i + 0.5) * w) / n, y, radius)
  }
}

const swung = (t: number, { amp, speed }: { amp: number; speed: number }, phase = 0) => Math.sin(TAU * speed * t + phase) * amp

/** The point at a distance along the edge of a rectangle, clockwise from its upper left corner. */
function onEdge(distance: number, w: number, h: number): [number, number] {
  if (distance < w) return [distance - w / 2, -h / 2]
  if (distance < w + h) return [w / 2, distance - w - h / 2]
  if (distance < 2 * w + h) return [w / 2 - (distance - w - h), h / 2]
  return [-w / 2, h / 2 - (distance - 2 * w - h)]
}

type Bulbs = FairPartOf<'bulbs'>

function bulbAt({ n, r, rect }: Bulbs, R: number, i: number): [number, number] {
  const turns = i / (n || 12)
  if (rect) return onEdge(turns * 2 * (rect.w + rect.h) * R, rect.w * R, rect.h * R)
  return [(r || 1) * R * Math.cos(turns * TAU), (r || 1) * R * Math.sin(turns * TAU)]
}

/** The brightness of bulb `i` now, from -1 to 1. */
const flicker = (i: number, { t, seed }: RideFrame) => Math.sin(3 * t + 1.7 * i + seed)

/** Draws haloes around the bulbs that are bright now. Bulbs are many, so each colour is drawn as one path. */
function drawHaloes(ctx: Ctx, part: Bulbs, ride: RideFrame) {
  const { n, radiusPx, palette } = part
  const colors = palette?.length || 1
  const radius = 3.2 * (radiusPx || 1.4)
  ctx.globalAlpha *= 0.3
  for (let color = 0; color < colors; color++) {
    ctx.fillStyle = pick(palette, color)
    ctx.beginPath()
    for (let i = color; i < (n || 12); i += colors) {
      if (flicker(i, ride) < 0.2) continue
      const [x, y] = bulbAt(part, ride.R, i)
      ctx.moveTo(x + radius, y)
      ctx.arc(x, y, radius, 0, TAU)
    }
    ctx.fill()
  }
}

export const SHAPES: Drawers = {
  disc(ctx, { r, dyPx, fill }, { R }) {
    ctx.fillStyle = fill || fairInks.disc
    fillDisc(ctx, 0, dyPx || 0, (r || 1) * R)
  },
  ring(ctx, { r, dyPx, widthPx, stroke }, { R }) {
    traceCircle(ctx, 0, dyPx || 0, (r || 1) * R)
    strokeIn(ctx, stroke || fairInks.ring, widthPx || 2)
  },
  spokes(ctx, { n, r0, r1, dyPx, widthPx, stroke }, { R, turned }) {
    // The turn is undone while the hub is moved by `dyPx`, or the hub would circle around the ride's middle.
    ctx.rotate(-turned)
    ctx.translate(0, dyPx || 0)
    ctx.rotate(turned)
    traceRays(ctx, n || 8, (r0 || 0) * R, (r1 || 1) * R)
    strokeIn(ctx, stroke || fairInks.spokes, widthPx || 1.5)
  },
  arms(ctx, { n, r, widthPx, stroke, cap }, { R }) {
    const arms = n || 8
    const reach = (r || 1) * R
    traceRays(ctx, arms, 0, reach)
    strokeIn(ctx, stroke || fairInks.arms, widthPx || 3)
    if (!cap) return
    for (let i = 0; i < arms; i++) {
      ctx.fillStyle = pick(cap.palette, i)
      fillDisc(ctx, reach * Math.cos((i / arms) * TAU), reach * Math.sin((i / arms) * TAU), cap.radiusPx || 4)
    }
  },
  cabins(ctx, { n, r, wPx, hPx, hang, palette }, { R, turned }) {
    const cabins = n || 8
    const reach = (r || 1) * R
    for (let i = 0; i < cabins; i++) {
      ctx.save()
      ctx.translate(reach * Math.cos((i / cabins) * TAU), reach * Math.sin((i / cabins) * TAU))
      if (hang) ctx.rotate(-turned)
      fillCentred(ctx, 0, 0, wPx || 8, hPx || 6, 2, pick(palette, i))
      ctx.restore()
    }
  },
  box(ctx, { x, y, w, h, roundPx, fill }, { R }) {
    ctx.fillStyle = fill || fairInks.box
    fillRoundRect(ctx, (x || 0) * R, (y || 0) * R, (w || 1) * R, (h || 1) * R, roundPx || 2)
  },
  legs(ctx, { spread, drop, widthPx, stroke }, { R }) {
    const out = (spread || 0.7) * R
    const down = (drop || 0.6) * R
    ctx.beginPath()
    ctx.moveTo(-out, down)
    ctx.lineTo(0, 0)
    ctx.lineTo(out, down)
    strokeIn(ctx, stroke || fairInks.legs, widthPx || 4)
  },
  mast(ctx, { widthPx, hPx, fill }) {
    const width = widthPx || 6
    const height = hPx || 26
    ctx.fillStyle = fill || fairInks.mast
    ctx.fillRect(-width / 2, -height, width, height)
  },
  pendulum(ctx, { len, widthPx, stroke, phase, swing, cab }, { R, t }) {
    // At rest the pendulum points up.
    const angle = swung(t, swing ?? { amp: 2.6, speed: 0.25 }, phase) - Math.PI / 2
    const length = (len || 0.9) * R
    const x = length * Math.cos(angle)
    const y = length * Math.sin(angle)
    ctx.beginPath()
    ctx.moveTo(0, 0)
    ctx.lineTo(x, y)
    strokeIn(ctx, stroke || fairInks.pendulumArm, widthPx || 5)
    if (!cab) return
    ctx.translate(x, y)
    ctx.rotate(angle + Math.PI / 2)
    fillCentred(ctx, 0, 0, cab.wPx || 10, cab.hPx || 8, 2, cab.fill || fairInks.pendulumCab)
  },
  dish(ctx, { r, fill, rim, rimPx }, { R }) {
    ctx.fillStyle = fill || fairInks.dish
    fillDisc(ctx, 0, 0, (r || 1) * R)
    strokeIn(ctx, rim || fairInks.dishRim, rimPx || 5)
  },
  canopy(ctx, { r, n, palette }, { R }) {
    const wedges = n || 12
    ctx.globalAlpha = 0.35
    for (let i = 0; i < wedges; i++) {
      ctx.fillStyle = pick(palette, i)
      ctx.beginPath()
      ctx.moveTo(0, 0)
      ctx.arc(0, 0, (r || 1) * R, (i / wedges) * TAU, ((i + 1) / wedges) * TAU)
      ctx.fill()
    }
  },
  /** A swinging boat that hangs from the ride's middle. */
  boat(ctx, { w, h, pivot, fill, trim, swing }, { R, t }) {
    const half = ((w || 1.4) * R) / 2
    const height = (h || 0.5) * R
    const hang = (pivot || 0.9) * R
    ctx.rotate(swung(t, swing ?? { amp: 0.7, speed: 0.2 }))
    ctx.translate(0, hang)
    ctx.beginPath()
    ctx.moveTo(-0.6 * half, -height / 2)
    ctx.lineTo(0, -hang)
    ctx.lineTo(0.6 * half, -height / 2)
    strokeIn(ctx, trim || fairInks.boatTrim, 1.6)
    ctx.beginPath()
    ctx.moveTo(-half, -height / 2)
    ctx.quadraticCurveTo(0, 0.9 * height, half, -height / 2)
    ctx.closePath()
    ctx.fillStyle = fill || fairInks.boat
    ctx.fill()
    strokeIn(ctx, trim || fairInks.boatTrim, 1.6)
  },
  track(ctx, { r, widthPx, stroke }, { R }) {
    traceCircle(ctx, 0, 0, (r || 1) * R)
    strokeIn(ctx, stroke || fairInks.track, widthPx || 5)
  },
  facade(ctx, { w, h, fill, trim, door }, { R }) {
    const height = (h || 1.1) * R
    fillCentred(ctx, 0, 0, (w || 1.6) * R, height, 3, fill || fairInks.facade)
    strokeIn(ctx, trim || fairInks.facadeTrim, 2)
    if (!door) return
    const doorWidth = (door.w || 0.3) * R
    const doorHeight = (door.h || 0.6) * R
    ctx.fillStyle = door.fill || fairInks.facadeDoor
    ctx.fillRect(-doorWidth / 2, height / 2 - doorHeight, doorWidth, doorHeight)
  },
  counter(ctx, { w, h, dy, fill, top, trim }, { R }) {
    const width = (w || 1.5) * R
    const height = (h || 0.6) * R
    const y = (dy || 0) * R
    fillCentred(ctx, 0, y, width, height, 2, fill || fairInks.counter)
    ctx.fillStyle = top || fairInks.counterTop
    ctx.fillRect(-width / 2, y - height / 2, width, Math.max(2, 0.3 * height))
    if (!trim) return
    ctx.beginPath()
    ctx.moveTo(-width / 2, y + height / 2 - 1)
    ctx.lineTo(width / 2, y + height / 2 - 1)
    strokeIn(ctx, trim, 1.4)
  },
  tarp(ctx, { w, h, bays, eave, ridge, fill }, { R }) {
    const width = (w || 1.8) * R
    const height = (h || 0.8) * R
    const count = bays || 3
    const dark = eave || fairInks.tarpEave
    fillCentred(ctx, 0, 0, width, height, 2, dark)
    for (let i = 0; i < count; i++) {
      const left = -width / 2 + (i * width) / count + 1
      const right = -width / 2 + ((i + 1) * width) / count - 1
      const cloth = ctx.createLinearGradient(left, 0, right, 0)
      cloth.addColorStop(0, dark)
      cloth.addColorStop(0.5, ridge || fairInks.tarpRidge)
      cloth.addColorStop(1, dark)
      ctx.fillStyle = cloth
      ctx.fillRect(left, 1 - height / 2, right - left, height - 2)
      ctx.fillStyle = fill || fairInks.tarpFill
      ctx.beginPath()
      ctx.moveTo(left, height / 2 - 1)
      ctx.lineTo((left + right) / 2, height / 2 + 0.14 * height)
      ctx.lineTo(right, height / 2 - 1)
      ctx.fill()
    }
  },
  frame(ctx, { w, h, n, widthPx, jointPx, stroke }, { R }) {
    const width = (w || 1.8) * R
    const height = (h || 0.8) * R
    const posts = Math.max(2, n || 4)
    const ink = stroke || fairInks.frame
    const xOf = (post: number) => -width / 2 + (post * width) / (posts - 1)
    ctx.beginPath()
    for (let i = 0; i < posts; i++) {
      ctx.moveTo(xOf(i), -height / 2)
      ctx.lineTo(xOf(i), height / 2 + 0.12 * height)
    }
    ctx.moveTo(-width / 2, height / 2)
    ctx.lineTo(width / 2, height / 2)
    strokeIn(ctx, ink, widthPx || 2)
    ctx.fillStyle = ink
    for (let i = 0; i < posts; i++) fillDisc(ctx, xOf(i), height / 2, jointPx || 2.2)
  },
  banderines(ctx, { n, w, dy, sizePx, palette }, { R, t, seed }) {
    const flags = n || 10
    const width = (w || 2) * R
    const y = (dy || 0.7) * R
    const size = sizePx || 5
    const sag = (i: number) => y + 1.2 * Math.sin(0.9 * i + seed)
    ctx.beginPath()
    ctx.moveTo(-width / 2, y)
    for (let i = 0; i <= flags; i++) ctx.lineTo(-width / 2 + (i * width) / flags, sag(i))
    strokeIn(ctx, fairChrome.banderines, 0.8)
    for (let i = 0; i < flags; i++) {
      const x = -width / 2 + ((i + 0.5) * width) / flags
      const flutter = 0.28 * Math.sin(1.6 * t + 0.7 * i + seed)
      ctx.fillStyle = pick(palette, i)
      ctx.beginPath()
      ctx.moveTo(x - 0.45 * size, sag(i))
      ctx.lineTo(x + 0.45 * size, sag(i))
      ctx.lineTo(x + flutter * size, sag(i) + size)
      ctx.fill()
    }
  },
  zinc(ctx, { w, h, ribs, fill, rib, edge }, { R }) {
    const width = (w || 1.9) * R
    const height = (h || 0.8) * R
    const count = ribs || 12
    fillCentred(ctx, 0, 0, width, height, 1.5, fill || fairInks.zinc)
    ctx.beginPath()
    for (let i = 1; i < count; i++) {
      ctx.moveTo(-width / 2 + (i * width) / count, 1 - height / 2)
      ctx.lineTo(-width / 2 + (i * width) / count, height / 2 - 1)
    }
    strokeIn(ctx, rib || fairInks.zincRib, 1)
    ctx.beginPath()
    ctx.moveTo(-width / 2, height / 2)
    ctx.lineTo(width / 2, height / 2)
    strokeIn(ctx, edge || fairInks.zincEdge, 1.6)
  },
  banner(ctx, { w, h, dy, panels, ground }, { R, food }) {
    const width = (w || 1.8) * R
    const height = (h || 0.3) * R
    const y = (dy || 0.35) * R
    const panel = width / (panels || 3)
    fillCentred(ctx, 0, y, width, height, 1.5, ground || fairInks.bannerGround)
    for (let x = -width / 2; x < width / 2 - 0.5 * panel; x += panel) {
      ctx.fillStyle = food?.accent || fairInks.bannerAccent
      ctx.fillRect(x + 1.5, y - height / 2 + 1.5, 0.42 * panel, height - 3)
      ctx.fillStyle = food?.ink || fairInks.bannerInk
      ctx.fillRect(x + 0.5 * panel, y - 0.28 * height, 0.42 * panel, 0.2 * height)
      ctx.fillRect(x + 0.5 * panel, y + 0.04 * height, 0.3 * panel, 0.16 * height)
    }
    ctx.strokeStyle = fairChrome.bannerSeam
    ctx.lineWidth = 0.8
    ctx.strokeRect(-width / 2, y - height / 2, width, height)
  },
  neon(ctx, { w, dy, color }, { R, t, seed, food }) {
    const width = (w || 1.4) * R
    const y = (dy || 0.2) * R
    const ink = food?.neon || color || fairInks.neon
    ctx.globalAlpha *= 0.82 + 0.18 * Math.sin(7 * t + 3 * seed)
    ctx.lineCap = 'round'
    ctx.shadowColor = ink
    ctx.shadowBlur = 6
    ctx.beginPath()
    ctx.moveTo(-width / 2, y)
    ctx.lineTo(width / 2, y)
    strokeIn(ctx, ink, 2.4)
  },
  awning(ctx, { w, h, n, stripes }, { R }) {
    const width = (w || 1.7) * R
    const height = (h || 0.42) * R
    const count = n || 7
    const stripe = width / count
    for (let i = 0; i < count; i++) {
      ctx.fillStyle = pick(stripes, i)
      ctx.fillRect(-width / 2 + i * stripe, -height, stripe, height)
    }
    ctx.fillStyle = fairChrome.awningShadow
    for (let i = 0; i < count; i++) {
      ctx.beginPath()
      ctx.arc(-width / 2 + (i + 0.5) * stripe, 0, stripe / 2, 0, Math.PI)
      ctx.fill()
    }
  },
  goods(ctx, { n, w, dy, radiusPx }, { R, food }) {
    fillRow(ctx, n || 5, (w || 1.3) * R, (dy || -0.36) * R, radiusPx || 3, food?.goods ?? fairInks.goods)
  },
  prizes(ctx, { n, w, radiusPx, palette }, { R }) {
    fillRow(ctx, n || 7, (w || 1.5) * R, -0.5 * R, radiusPx || 3.4, palette)
  },
  cars(ctx, { n, wPx, hPx, areaW, areaH, speed, palette }, { R, t, seed }) {
    const pace = t * (speed || 0.5)
    for (let i = 0; i < (n || 6); i++) {
      const own = hash01(3.7 * i + seed) * TAU
      ctx.save()
      ctx.translate(Math.cos(pace + own) * 0.4 * (areaW || 1.6) * R, Math.sin(1.3 * pace + 1.7 * own) * 0.34 * (areaH || 0.9) * R)
      ctx.rotate(Math.sin(0.7 * t + own) * 0.9)
      fillCentred(ctx, 0, 0, wPx || 9, hPx || 6, 2, pick(palette, i))
      ctx.restore()
    }
  },
  speakers(ctx, { offset, wPx, hPx, fill, cone, pump }, { R, t }) {
    const beat = pump ? 1 + Math.sin(TAU * (pump.speed || 2) * t) * pump.amp : 1
    const out = (offset || 0.7) * R
    const width = wPx || 7
    const height = hPx || 12
    for (let x = -out; x <= out; x += 2 * out) {
      fillCentred(ctx, x, 0, width, height, 1.5, fill || fairInks.speaker)
      ctx.fillStyle = cone || fairInks.speakerCone
      fillDisc(ctx, x, -0.18 * height, 0.3 * width * beat)
      fillDisc(ctx, x, 0.24 * height, 0.22 * width * beat)
    }
  },
  bulbs(ctx, part, ride) {
    const { n, radiusPx, palette } = part
    const brightest = ctx.globalAlpha
    if (ride.shining) drawHaloes(ctx, part, ride)
    for (let i = 0; i < (n || 12); i++) {
      ctx.globalAlpha = brightest * (0.55 + 0.45 * flicker(i, ride))
      ctx.fillStyle = pick(palette, i)
      fillDisc(ctx, ...bulbAt(part, ride.R, i), radiusPx || 1.4)
    }
  },
  sign(ctx, { text, dyPx, fill, bg, fromFood }, { R, food }) {
    const words = fromFood ? food?.label : text
    const ink = (fromFood ? food?.ink : fill) || fairInks.signFg
    const ground = (fromFood ? food?.accent : bg) || fairInks.signBg
    if (!words) return
    // The sign stands above the ride on the screen, however the map is turned.
    const turned = beginUpright(ctx, 0, 0)
    drawLabelPill(ctx, 0, (dyPx || -1.4) * R, words, ink, ground, SIGN_SIZE, 0)
    if (turned) ctx.restore()
  },
}

// An album keeps pictures of plants that move, and of things that cover passers-by. Each is painted when it's first needed, and
// the picture is then shown until the thing looks different.
import type { Box } from '../../../world/tileTypes.ts'
import { type Ctx, drawing, type Matrix, paintOn } from '../drawing.ts'
import { keep, keepBitmaps } from '../keep.ts'

interface Picture {
  bitmap: ImageBitmap
  /** The number of the plant's present look. */
  pose: number
  /** Half the picture's side, in device px. */
  half: number
  /** The number of the pass in which the picture was last shown. */
  shown: number
}

interface Plant {
  x: number
  y: number
}

/** The pictures of one kind of plant, at the scale and rotation of the last frame. */
interface Album<P extends Plant> {
  /** Draws the plant at its place in the world, on the current context. */
  paint: (plant: P) => void
  /** The distance from the plant's foot up the screen to the picture's middle, in world px. */
  rise: (plant: P) => number
  /** The distance from there that the plant reaches to every side. */
  reach: (plant: P) => number
  pictures: Map<P, Picture>
  /** The transform as plain numbers, since it's read for every plant. */
  matrix: Matrix | undefined
  pass: number
}

export const newAlbum = <P extends Plant>(plans: Pick<Album<P>, 'paint' | 'rise' | 'reach'>): Album<P> => ({
  ...plans,
  pictures: keepBitmaps(({ bitmap }) => bitmap.close()),
  matrix: undefined,
  pass: 0,
})

/** Has to be called before each pass, with the context in world px. Pictures that the last pass didn't show are dropped. */
export function openAlbum<P extends Plant>(album: Album<P>) {
  const { matrix: before, pictures, pass } = album
  const { a, b, c, d, e, f } = drawing.currentContext.getTransform()
  const rescaled = !!before && (before.a !== a || before.b !== b)
  for (const [plant, picture] of pictures) {
    if (!rescaled && picture.shown === pass) continue
    picture.bitmap.close()
    pictures.delete(plant)
  }
  album.matrix = { a, b, c, d, e, f }
  album.pass++
}

/**
 * The left edge of a plant's picture, in device px from the world's origin. It's always a whole number, or the picture would be
 * blurred.
 */
const leftOf = <P extends Plant>({ matrix }: Album<P>, { x, y }: P, half: number) => Math.floor(matrix!.a * x + matrix!.c * y) - half

function topOf<P extends Plant>({ matrix, rise }: Album<P>, plant: P, half: number) {
  const { a, b, d } = matrix!
  return Math.floor(b * plant.x + d * plant.y) - Math.round(Math.hypot(a, b) * rise(plant)) - half
}

/** A part of the screen in device px. (left, top) is the place of its corner on `ctx`, which has no transform. */
export interface Pane extends Box {
  ctx: Pick<Ctx, 'drawImage'>
  left: number
  top: number
}

/** Shows a plant's picture, moved aside by `sway` world px. With a pane, only the part in it is shown. */
export function showPlant<P extends Plant>(album: Album<P>, plant: P, pose = 0, sway = 0, pane?: Pane) {
  let picture = album.pictures.get(plant)
  if (picture?.pose !== pose) {
    picture?.bitmap.close()
    album.pictures.set(plant, (picture = takePicture(album, plant, pose)))
  }
  picture.shown = album.pass
  const { bitmap, half } = picture
  const { a, b, c, d, e, f } = album.matrix!
  const left = leftOf(album, plant, half) + Math.round(e + Math.hypot(a, b) * sway)
  const top = topOf(album, plant, half) + Math.round(f)
  if (pane) {
    const x0 = Math.max(pane.x0, left)
    const y0 = Math.max(pane.y0, top)
    const w = Math.min(pane.x1, left + 2 * half) - x0
    const h = Math.min(pane.y1, top + 2 * half) - y0
    if (w > 0 && h > 0) pane.ctx.drawImage(bitmap, x0 - left, y0 - top, w, h, x0 - pane.x0 + pane.left, y0 - pane.y0 + pane.top, w, h)
    return
  }
  const ctx = drawing.currentContext
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  ctx.drawImage(bitmap, left, top)
  ctx.setTransform(a, b, c, d, e, f)
}

/** One canvas for painting all pictures, since new ones would take longer. */
const easel = keep({ canvas: undefined as OffscreenCanvas | undefined })

/** Paints a plant's picture. It keeps the plant's fraction of a px, so that it fits exactly over the painted town. */
function takePicture<P extends Plant>(album: Album<P>, plant: P, pose: number): Picture {
  const { a, b, c, d } = album.matrix!
  const half = Math.ceil(album.reach(plant) * Math.hypot(a, b))
  const canvas = (easel.canvas ??= new OffscreenCanvas(0, 0))
  canvas.width = canvas.height = 2 * half
  const ctx = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  ctx.setTransform(a, b, c, d, -leftOf(album, plant, half), -topOf(album, plant, half))
  paintOn(ctx, () => album.paint(plant))
  return { bitmap: canvas.transferToImageBitmap(), pose, half, shown: album.pass }
}

// Plants that move stay what they are for seconds, and so does whatever stands before somebody: each is painted into a
// picture of its own when it's first needed, and from then on the picture is shown.
import type { Box } from '../../../world/tileTypes.ts'
import { type Ctx, drawing, type Matrix, paintOn } from '../drawing.ts'
import { keep, keepBitmaps } from '../keep.ts'

interface Picture {
  bitmap: ImageBitmap
  /** Names what the plant looks like at the moment. */
  pose: number
  /** Half its side, in device px. */
  half: number
  /** The pass in which it was last shown. */
  shown: number
}

interface Plant {
  x: number
  y: number
}

/** The pictures of one pass, for the scale and rotation of the last frame. */
interface Album<P extends Plant> {
  /** Draws the plant where it stands in the world, on the current context. */
  paint: (plant: P) => void
  /** The middle of the picture lies this far above the plant's foot on the screen, in world px. */
  rise: (plant: P) => number
  /** How far the plant reaches from there. */
  reach: (plant: P) => number
  pictures: Map<P, Picture>
  /** Plain numbers, since it's read for every plant. */
  matrix: Matrix | undefined
  pass: number
}

export const newAlbum = <P extends Plant>(plans: Pick<Album<P>, 'paint' | 'rise' | 'reach'>): Album<P> => ({
  ...plans,
  pictures: keepBitmaps(({ bitmap }) => bitmap.close()),
  matrix: undefined,
  pass: 0,
})

/** Before each pass, when the context's transform is the world's. What the last one didn't show is forgotten. */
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
 * Where the corner of a plant's picture lies from the world's origin, in device px. Whole ones only, or the picture would
 * have to be drawn anew, and blurred.
 */
const leftOf = <P extends Plant>({ matrix }: Album<P>, { x, y }: P, half: number) => Math.floor(matrix!.a * x + matrix!.c * y) - half

function topOf<P extends Plant>({ matrix, rise }: Album<P>, plant: P, half: number) {
  const { a, b, d } = matrix!
  return Math.floor(b * plant.x + d * plant.y) - Math.round(Math.hypot(a, b) * rise(plant)) - half
}

/** A part of the screen, in device px, and where its corner lies on the picture that it's painted on, which has no transform. */
export interface Pane extends Box {
  ctx: Pick<Ctx, 'drawImage'>
  left: number
  top: number
}

/** Moved aside by `sway` world px; with a pane, no more than lies in it. */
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

/** A new one for each picture would take longer. */
const easel = keep({ canvas: undefined as OffscreenCanvas | undefined })

/** The plant lies between the px as it does in the world: its picture fits exactly over what is painted there. */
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

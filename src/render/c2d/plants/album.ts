// Plants that move stay what they are for seconds: each is painted into a picture of its own when it comes into view, and
// from then on the picture moves.
import { drawing, paintOn } from '../drawing.ts'
import { keep } from '../keep.ts'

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
  matrix: DOMMatrix | undefined
  pass: number
}

export const newAlbum = <P extends Plant>(plans: Pick<Album<P>, 'paint' | 'rise' | 'reach'>): Album<P> => ({
  ...plans,
  pictures: keep(new Map()),
  matrix: undefined,
  pass: 0,
})

/** Before the pass: the context's transform is the world's. */
export function openAlbum<P extends Plant>(album: Album<P>) {
  const before = album.matrix
  const matrix = drawing.currentContext.getTransform()
  if (before && (before.a !== matrix.a || before.b !== matrix.b)) forget(album, () => true)
  album.matrix = matrix
  album.pass++
}

/** After it: what has left the view is forgotten. */
export function closeAlbum<P extends Plant>(album: Album<P>) {
  forget(album, ({ shown }) => shown !== album.pass)
}

function forget<P extends Plant>({ pictures }: Album<P>, which: (picture: Picture) => boolean) {
  for (const [plant, picture] of pictures) {
    if (!which(picture)) continue
    picture.bitmap.close()
    pictures.delete(plant)
  }
}

/** Moved aside by `sway` world px. */
export function showPlant<P extends Plant>(album: Album<P>, plant: P, pose = 0, sway = 0) {
  let picture = album.pictures.get(plant)
  if (picture?.pose !== pose) {
    picture?.bitmap.close()
    album.pictures.set(plant, (picture = takePicture(album, plant, pose)))
  }
  picture.shown = album.pass
  const ctx = drawing.currentContext
  const matrix = album.matrix!
  const { a, b, c, d, e, f } = matrix
  const { x, y } = plant
  const scale = Math.hypot(a, b)
  const left = a * x + c * y + e + scale * sway
  const top = b * x + d * y + f - scale * album.rise(plant)
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  // Whole px only, or the picture would have to be drawn anew, and blurred.
  ctx.drawImage(picture.bitmap, Math.round(left) - picture.half, Math.round(top) - picture.half)
  ctx.setTransform(a, b, c, d, e, f)
}

function takePicture<P extends Plant>({ paint, rise, reach, matrix, pass }: Album<P>, plant: P, pose: number): Picture {
  const { a, b, c, d } = matrix!
  const scale = Math.hypot(a, b)
  const half = Math.ceil(reach(plant) * scale)
  const canvas = new OffscreenCanvas(2 * half, 2 * half)
  const ctx = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  const { x, y } = plant
  ctx.setTransform(a, b, c, d, half - a * x - c * y, half + scale * rise(plant) - b * x - d * y)
  paintOn(ctx, () => paint(plant))
  return { bitmap: canvas.transferToImageBitmap(), pose, half, shown: pass }
}

// Pictures that parts can show. A picture that hasn't loaded yet is drawn as a plain box.
import type { Sprite } from '../../../assets/partLanguage.ts'
import { sprites } from '../../../assets/sprites.ts'
import { own } from '../../../basics/own.ts'

/** The number of loaded pictures. Cached drawings carry it in their key, since they may show boxes in place of pictures. */
export let spritesLoaded = 0

const spriteImages = new Map<string, HTMLImageElement | 'loading' | 'failed'>()

/** The picture, or undefined until it has loaded. The first call starts loading it. If that fails, it isn't tried again. */
export function loadSpriteImage(record: Sprite | undefined): HTMLImageElement | undefined {
  if (!record?.src) return undefined
  const { src } = record
  const entry = spriteImages.get(src)
  if (entry) return typeof entry === 'string' ? undefined : entry
  if (typeof Image === 'undefined') {
    spriteImages.set(src, 'failed')
    return undefined
  }
  spriteImages.set(src, 'loading')
  const image = new Image()
  image.decoding = 'async'
  image.onload = () => {
    spriteImages.set(src, image)
    spritesLoaded++
  }
  image.onerror = () => spriteImages.set(src, 'failed')
  image.src = src
  return undefined
}

export function spriteNamed(name: string) {
  const record = own(sprites, name)
  return { record, image: loadSpriteImage(record) }
}

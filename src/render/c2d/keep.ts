// Pictures that painters keep from one frame to the next. A phone may take the graphics memory away at any moment, and
// every one of them is empty then.

const emptied: (() => void)[] = []

/** Closes the bitmaps among a kept thing's fields: until they are collected, each would still take its memory. */
const close = (kept: object) => {
  for (const field of Object.values(kept) as (Partial<ImageBitmap> | undefined)[]) field?.close?.()
}

/**
 * Whatever holds painted pictures is made through this: a map, or a record that begins without any. When the memory was
 * taken away it is as at first again, so that the next frame paints anew.
 */
export function keep<Holder extends object>(holder: Holder): Holder {
  const first = { ...holder }
  emptied.push(() => {
    if (!(holder instanceof Map)) return Object.assign(holder, first)
    for (const kept of holder.values()) close(kept)
    holder.clear()
  })
  return holder
}

export function letPicturesGo() {
  for (const empty of emptied) empty()
}

/** Paints again whenever the canvas may have lost its picture. Answers how to stop that. */
export function repaintLost(canvas: HTMLCanvasElement, paint: () => void) {
  const stop = new AbortController()
  const { signal } = stop
  canvas.addEventListener('contextrestored', paint, { signal })
  // Safari has no such event, and empties pictures while the phone is in a pocket.
  document.addEventListener('visibilitychange', () => document.hidden || paint(), { signal })
  return () => stop.abort()
}

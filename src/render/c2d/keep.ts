// Looks after pictures that painters keep from frame to frame. A phone may take away the graphics memory at any moment, after
// which all of them are empty.

const emptied: (() => void)[] = []

/**
 * Every map or record that holds painted pictures has to be made through this. When the memory was taken away, it's reset to
 * its first state, so that the next frame paints anew.
 */
export function keep<Holder extends object>(holder: Holder): Holder {
  const first = { ...holder }
  emptied.push(() => (holder instanceof Map ? holder.clear() : Object.assign(holder, first)))
  return holder
}

/** A map of things with bitmaps. `close` frees them at once, since they would hold their memory until they are collected. */
export function keepBitmaps<Key, Thing>(close: (thing: Thing) => void): Map<Key, Thing> {
  const things = new Map<Key, Thing>()
  emptied.push(() => {
    for (const thing of things.values()) close(thing)
    things.clear()
  })
  return things
}

export function letPicturesGo() {
  for (const empty of emptied) empty()
}

/** Paints again whenever the canvas may have lost its picture. Returns a function that stops this. */
export function repaintLost(canvas: HTMLCanvasElement, paint: () => void) {
  const stop = new AbortController()
  const { signal } = stop
  canvas.addEventListener('contextrestored', paint, { signal })
  // Safari has no such event, but empties pictures while the page is hidden. So they are dropped when the page is hidden, which
  // also keeps phones from ending it, and again when it's shown, since a last frame may have painted some.
  document.addEventListener('visibilitychange', paint, { signal })
  return () => stop.abort()
}

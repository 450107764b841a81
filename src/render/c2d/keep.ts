// Pictures that painters keep from one frame to the next. A phone may take the graphics memory away at any moment, and
// every one of them is empty then.

const emptied: (() => void)[] = []

/**
 * Whatever holds painted pictures is made through this: a map, or a record that begins without any. When the memory was
 * taken away it is as at first again, so that the next frame paints anew.
 */
export function keep<Holder extends object>(holder: Holder): Holder {
  const first = { ...holder }
  emptied.push(() => (holder instanceof Map ? holder.clear() : Object.assign(holder, first)))
  return holder
}

/** A map of things with bitmaps, which `close` frees: until they are collected, each would still take its memory. */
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

/** Paints again whenever the canvas may have lost its picture. Answers how to stop that. */
export function repaintLost(canvas: HTMLCanvasElement, paint: () => void) {
  const stop = new AbortController()
  const { signal } = stop
  canvas.addEventListener('contextrestored', paint, { signal })
  // Safari has no such event, and empties pictures while the phone is in a pocket. So they go when it gets there, since
  // phones end pages that hold much, and once more when it's back: a last frame may have painted some.
  document.addEventListener('visibilitychange', paint, { signal })
  return () => stop.abort()
}

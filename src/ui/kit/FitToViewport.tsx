import type { ComponentChildren } from 'preact'
import { useLayoutEffect, useRef } from 'preact/hooks'

const SMALLEST = 0.55
const SIDE_MARGIN = 24

/** Shrinks a menu until it fits into the window. `pad` is the height that is kept free above and below. */
export function FitToViewport({ children, pad = 24 }: { children: ComponentChildren; pad?: number }) {
  const outer = useRef<HTMLDivElement>(null)
  const inner = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    const box = inner.current as HTMLDivElement
    const frameBox = outer.current as HTMLDivElement
    const shrink = () => {
      box.style.transform = ''
      const { offsetWidth: width, offsetHeight: height } = box
      const scale = Math.max(SMALLEST, Math.min(1, (innerWidth - SIDE_MARGIN) / (width || 1), (innerHeight - pad) / (height || 1)))
      if (scale < 1) box.style.transform = `scale(${scale})`
      frameBox.style.width = `${width * scale}px`
      frameBox.style.height = `${height * scale}px`
    }
    let frame = 0
    const shrinkSoon = () => {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(shrink)
    }
    shrink()
    shrinkSoon()
    // After a turn, phones show or hide their bars a little later, without an event.
    const timers = [120, 400].map((wait) => setTimeout(shrink, wait))
    document.fonts?.ready.then(shrinkSoon)
    const watch = new ResizeObserver(shrinkSoon)
    watch.observe(box)
    const moments = ['resize', 'orientationchange', 'pageshow'] as const
    for (const moment of moments) window.addEventListener(moment, shrinkSoon)
    return () => {
      cancelAnimationFrame(frame)
      timers.forEach(clearTimeout)
      watch.disconnect()
      for (const moment of moments) window.removeEventListener(moment, shrinkSoon)
    }
  }, [pad])

  return (
    <div class="fit-outer" ref={outer}>
      <div class="fit-inner" ref={inner}>
        {children}
      </div>
    </div>
  )
}

import type { ComponentChildren } from 'preact'
import { useLayoutEffect, useRef } from 'preact/hooks'

/** If fewer px than this are left below the edge, there is nothing more to read. */
const MARGIN_PX = 12

/** The part of a page that scrolls. Its lower edge is faded as long as there is more below. */
export function ScrollBody({ children }: { children: ComponentChildren }) {
  const body = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const element = body.current as HTMLDivElement
    const look = () => {
      const below = element.scrollHeight - element.clientHeight - element.scrollTop
      element.toggleAttribute('data-more', below > MARGIN_PX)
    }
    look()
    const watch = new ResizeObserver(look)
    for (const part of [element, ...element.children]) watch.observe(part)
    element.addEventListener('scroll', look, { passive: true })
    return () => watch.disconnect()
  }, [])
  return (
    <div class="page-body scrolly center-stack" ref={body}>
      {children}
    </div>
  )
}

// A floating panel with controls for a running game, for pages that show the game in a frame. Only the parent window opens it.
import type { ComponentChildren } from 'preact'
import { useEffect, useLayoutEffect, useRef, useState } from 'preact/hooks'
import { readStored } from '../../services/storage.ts'
import { TweakSection, TweakToggle } from './controls.tsx'
import tweaksStyles from './tweaks.css?inline'

const MARGIN = 16

const tellParent = (type: string) => window.parent.postMessage({ type }, '*')

/** Listens to messages from certain windows, and ignores all others. */
function onMessage(sources: Window[], listener: (type: unknown) => void) {
  const hear = ({ source, data }: MessageEvent) => {
    if (sources.includes(source as Window)) listener(data?.type)
  }
  window.addEventListener('message', hear)
  return () => window.removeEventListener('message', hear)
}

/** A slide deck that shows the game may allow the panel to hide the deck's row of thumbnails. */
function useDeckRail() {
  const [deck] = useState(() => document.querySelector<HTMLElement & { _railEnabled?: boolean }>('deck-stage'))
  const [enabled, setEnabled] = useState(!!deck?._railEnabled)
  const [visible, setVisible] = useState(() => readStored('deck-stage.railVisible') !== '0')
  const waits = deck !== null && !enabled
  useEffect(() => {
    if (waits) return onMessage([window, window.parent], (type) => type === '__zereviza_rail_enabled' && setEnabled(true))
  }, [waits])
  const show = (on: boolean) => {
    setVisible(on)
    window.postMessage({ type: '__deck_rail_visible', on }, '*')
  }
  return { there: deck !== null && enabled, visible, show }
}

interface Props {
  title?: string
  noDeckControls?: boolean
  onOpenChange?: (open: boolean) => void
  children: ComponentChildren
}

export function TweaksPanel({ title = 'Tweaks', noDeckControls = false, onOpenChange, children }: Props) {
  const [open, setOpen] = useState(false)
  const panel = useRef<HTMLDivElement>(null)
  const place = useRef({ right: MARGIN, bottom: MARGIN })

  const rail = useDeckRail()

  const turn = (to: boolean) => {
    setOpen(to)
    onOpenChange?.(to)
  }
  const turnNow = useRef(turn)
  turnNow.current = turn

  useEffect(() => {
    const stop = onMessage([window.parent], (type) => {
      if (type === '__activate_edit_mode') turnNow.current(true)
      if (type === '__deactivate_edit_mode') turnNow.current(false)
    })
    tellParent('__edit_mode_available')
    return stop
  }, [])

  function keepInside() {
    if (!panel.current) return
    const { offsetWidth, offsetHeight, style } = panel.current
    const inside = (distance: number, room: number) => Math.min(Math.max(MARGIN, room - MARGIN), Math.max(MARGIN, distance))
    const right = inside(place.current.right, innerWidth - offsetWidth)
    const bottom = inside(place.current.bottom, innerHeight - offsetHeight)
    place.current = { right, bottom }
    style.right = `${right}px`
    style.bottom = `${bottom}px`
  }

  useLayoutEffect(() => {
    if (!open) return
    keepInside()
    const watch = new ResizeObserver(keepInside)
    watch.observe(document.documentElement)
    return () => watch.disconnect()
  }, [open])

  function drag(press: MouseEvent) {
    if ((press.target as Element).closest('button')) return
    const { right, bottom } = place.current
    const move = ({ clientX, clientY }: MouseEvent) => {
      place.current = { right: right - (clientX - press.clientX), bottom: bottom - (clientY - press.clientY) }
      keepInside()
    }
    window.addEventListener('mousemove', move)
    window.addEventListener('mouseup', () => window.removeEventListener('mousemove', move), { once: true })
  }

  function dismiss() {
    turn(false)
    tellParent('__edit_mode_dismissed')
  }

  if (!open) return null
  return (
    <div class="twk-panel" data-noncommentable="" ref={panel}>
      <style>{tweaksStyles}</style>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the panel is moved by mouse only, and nothing depends on it */}
      <div class="twk-hd" onMouseDown={drag}>
        <b>{title}</b>
        <button type="button" aria-label="Close tweaks" onClick={dismiss}>
          ✕
        </button>
      </div>
      <div class="twk-body">
        {children}
        {rail.there && !noDeckControls && (
          <TweakSection label="Deck">
            <TweakToggle label="Thumbnail rail" value={rail.visible} onChange={rail.show} />
          </TweakSection>
        )}
      </div>
    </div>
  )
}

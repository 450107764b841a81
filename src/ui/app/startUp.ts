// Starts everything that belongs to the page.
import { pauseKeys } from '../../assets/keys.ts'
import { clamp } from '../../basics/clamp.ts'
import { isShortcut, keyName } from '../../game/drive/controls.ts'
import { Game } from '../../game/run/Game.ts'
import { followStoredProgress } from '../../game/story/districts.ts'
import { currentLanguage, onTextChange } from '../../i18n/text.ts'
import { picture } from '../../render/picture.ts'
import { adManager } from '../../services/ads.ts'
import { analytics } from '../../services/analytics.ts'
import { RemoteContent } from '../../services/content.ts'
import { world } from '../../world/current.ts'
import { keepFullscreen } from '../kit/fullscreen.ts'
import { arrive, currentPlace, send, watchRun } from './journey.ts'
import { firstPlace } from './screenMap.ts'
import { applyContentUi, applyScreenTheme } from './theme.ts'

/** The place at which the map editor opens the game, from the page's address. */
function editorPoint() {
  const query = new URLSearchParams(location.search)
  const [x, y] = ['x', 'y'].map((name) => Number.parseFloat(query.get(name) ?? ''))
  if (query.get('editorPlay') !== '1' || !Number.isFinite(x) || !Number.isFinite(y)) return null
  // Places outside the world are moved to its edge, since the search for a street would take too long there.
  return { x: clamp(x, 0, world.W), y: clamp(y, 0, world.H) }
}

/** Starts the services. Runs can start before any of them has answered. */
function startServices() {
  adManager.init()
  analytics.init()
  RemoteContent.load()
  const dress = () => {
    const { ui } = RemoteContent
    applyContentUi(ui)
    applyScreenTheme(currentPlace().screen, ui)
  }
  dress()
  return RemoteContent.onChange(dress)
}

const ONCE_PER_PRESS = ['enter', ' ', 'backspace', ...pauseKeys]

function listenToPage() {
  const stop = new AbortController()
  const { signal } = stop
  // Repeats are dropped, so that a key that is held down doesn't lead through several screens.
  const dropRepeats = (event: KeyboardEvent) => {
    if (!event.repeat || !ONCE_PER_PRESS.includes(keyName(event))) return
    event.preventDefault()
    event.stopPropagation()
  }
  window.addEventListener('keydown', dropRepeats, { signal, capture: true })
  window.addEventListener(
    'keydown',
    (event) => {
      if (pauseKeys.includes(keyName(event)) && !isShortcut(event)) send('pauseKey')
    },
    { signal },
  )
  document.addEventListener('visibilitychange', () => (document.hidden ? send('pause') : followStoredProgress()), { signal })
  window.addEventListener('storage', followStoredProgress, { signal })
  // The run is paused when a phone is held upright, since it then only shows the request to turn it.
  const upright = matchMedia('(pointer: coarse) and (orientation: portrait)')
  upright.addEventListener('change', () => upright.matches && send('pause'), { signal })
  return () => stop.abort()
}

/** Tells browsers and screen readers the page's language. */
const markLanguage = () => {
  document.documentElement.lang = currentLanguage()
}

export function startUp(canvas: HTMLCanvasElement) {
  markLanguage()
  Game.attachCanvas(canvas, picture)
  const stops = [onTextChange(markLanguage), startServices(), listenToPage(), keepFullscreen()]
  const point = editorPoint()
  if (point) Game.startExplore(point)
  arrive(point ? { ...firstPlace, screen: 'playing' } : firstPlace)
  stops.push(watchRun())
  return () => {
    for (const stop of stops) stop()
  }
}

import { render } from 'preact'
import 'virtual:design-tokens.css'
import './ui/css/fonts.css'
// The styles that many screens share come first. Those of single screens follow, and may change them.
import './ui/css/base.css'
import './ui/css/layers.css'
import './ui/css/controls.css'
// These styles are in the page too, but some hosts forbid styles there.
import './ui/css/first.css'
import './ui/css/boot.css'
import './ui/css/title.css'
import './ui/css/stages.css'
import './ui/css/garage.css'
import './ui/css/briefs.css'
import './ui/css/hud.css'
import './ui/css/tutorial.css'
import './ui/css/results.css'
import './ui/css/settings.css'
import './ui/css/supporters.css'
import './ui/css/shop.css'
import { mergeEditorShop } from './game/garage/shop.ts'
import { isNativeShell } from './services/shell.ts'
import { App } from './ui/App.tsx'
import { setWorld } from './world/current.ts'
import { world2d } from './world/world2d.ts'

setWorld(world2d)
mergeEditorShop()
render(<App />, document.getElementById('root') as HTMLElement)

if ('serviceWorker' in navigator && !isNativeShell) {
  // Files that were loaded before the worker took over are requested again from the browser's own cache, so that the worker can
  // keep them. On a slow line some of them are still loading at that time.
  navigator.serviceWorker.addEventListener('controllerchange', () => {
    const takenOver = performance.now()
    const pass = (entries: PerformanceEntryList) => {
      for (const { name, startTime } of entries) {
        if (startTime < takenOver && name.startsWith(`${location.origin}/`)) fetch(name, { cache: 'force-cache' }).catch(() => {})
      }
    }
    new PerformanceObserver((list) => pass(list.getEntries())).observe({ type: 'resource', buffered: true })
  })
  window.addEventListener('load', () => {
    navigator.serviceWorker.register('/sw').catch((error) => console.warn('SW registration failed:', error))
  })
}

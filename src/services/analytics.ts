// Reports runs, orders and progress to web analytics, if the publisher has set a measurement id.
import { measurementId, tagHost } from './settings.ts'
import { isNativeShell } from './shell.ts'
import { openTagQueue, sendToTag } from './tagQueue.ts'

interface Events {
  run_start: { mode: string; stage_id?: string; vehicle: string }
  run_end: { mode: string; stage_id: string; won: 0 | 1; score: number; deliveries: number; perfect: number }
  run_quit: { mode: string; score: number; deliveries: number }
  pickup: { kiosk_id: string; product: string; mode: string }
  delivery: { customer_id: string; customer_name: string; product: string; district: string; mode: string; perfect: 0 | 1 }
  stage_clear: { stage_id: string; score: number }
  district_unlock: { district: string }
}

const inPage = typeof window !== 'undefined'
const inDevelopment = import.meta.env.DEV
let started = false

export const analytics = {
  init() {
    if (!inPage || started || !measurementId || inDevelopment) return
    started = true
    openTagQueue()
    sendToTag('js', new Date())
    sendToTag('config', measurementId)
    sendToTag('set', 'user_properties', { platform: isNativeShell ? 'android' : 'web' })
    const script = document.createElement('script')
    script.async = true
    script.src = `${tagHost}/gtag/js?id=${encodeURIComponent(measurementId)}`
    document.head.append(script)
  },

  track<Name extends keyof Events>(name: Name, fields: Events[Name]) {
    if (!inPage) return
    if (inDevelopment) console.debug('[analytics]', name, fields)
    else if (measurementId) sendToTag('event', name, fields)
  },
}

// The player's own settings of the drive, kept in storage.

import { clamp } from '../../basics/clamp.ts'
import { readStored, writeStored } from '../../services/storage.ts'

const STORAGE_KEY = 'copaluz_tuning_v1'
const SPEED = [0.7, 1.2] as const
const ZOOM = [0.6, 1.4] as const

type Range = readonly [number, number]
const within = (value: unknown, [low, high]: Range): value is number => typeof value === 'number' && value >= low && value <= high

export const tuning = {
  /** Factor on thrust and top speed. */
  speed: 1,
  /** Factor on the view's zoom. */
  zoom: 1,
  /** Name tags on the map's places. */
  poiNames: true,

  load() {
    let stored: Record<string, unknown> | null = null
    try {
      stored = JSON.parse(readStored(STORAGE_KEY) ?? '{}')
    } catch {
      // What can't be read counts as never written.
    }
    if (within(stored?.speed, SPEED)) tuning.speed = stored.speed
    if (within(stored?.zoom, ZOOM)) tuning.zoom = stored.zoom
    if (typeof stored?.poiNames === 'boolean') tuning.poiNames = stored.poiNames
  },
  save() {
    const { speed, zoom, poiNames } = tuning
    writeStored(STORAGE_KEY, JSON.stringify({ speed, zoom, poiNames }))
  },
  setSpeed(value: number) {
    tuning.speed = clamp(value, ...SPEED)
    tuning.save()
  },
  setZoom(value: number) {
    tuning.zoom = clamp(value, ...ZOOM)
    tuning.save()
    // The canvas fit answers a resize, and turns the new setting into the camera's zoom.
    if (typeof window !== 'undefined') window.dispatchEvent(new Event('resize'))
  },
  setPoiNames(value: boolean) {
    tuning.poiNames = Boolean(value)
    tuning.save()
  },
}

tuning.load()

// The one sound object. Nothing sounds before the first gesture has opened the audio graph.
import { readStored, writeStored } from '../services/storage.ts'

const MUTED_KEY = 'copaluz_muted_v1'
const VOLUME_KEY = 'copaluz_volume_v1'

export interface Sound {
  /** What the player chose, kept in storage. */
  muted: boolean
  /** 0 to 1. */
  volume: number
  /** Whether the audio graph is running. */
  readonly ready: boolean
  toggleMuted(): boolean
  setVolume(volume: number): number
  /** Plays a one-shot sound by its name. */
  play(name: string, argument?: number): void
  /** The vehicle's engine, at a fraction of its top speed. */
  engine(speed: number, boosting: boolean, vehicleKey: string): void
  drift(level: number): void
  fountain(level: number): void
  pool(level: number): void
  waves(level: number): void
  dj(level: number): void
  iceCream(on: boolean): void
  /** Silences the run's voices. */
  quiet(): void
  resume(): void
}

const silence = () => {}

function storedVolume() {
  const volume = Number.parseFloat(readStored(VOLUME_KEY) ?? '')
  return Number.isNaN(volume) ? 1 : Math.min(1, Math.max(0, volume))
}

export const SoundEngine: Sound = {
  muted: readStored(MUTED_KEY) === '1',
  volume: storedVolume(),
  ready: false,
  toggleMuted() {
    SoundEngine.muted = !SoundEngine.muted
    writeStored(MUTED_KEY, SoundEngine.muted ? '1' : '0')
    return SoundEngine.muted
  },
  setVolume(volume) {
    SoundEngine.volume = Math.min(1, Math.max(0, volume))
    writeStored(VOLUME_KEY, String(SoundEngine.volume))
    return SoundEngine.volume
  },
  play: silence,
  engine: silence,
  drift: silence,
  fountain: silence,
  pool: silence,
  waves: silence,
  dj: silence,
  iceCream: silence,
  quiet: silence,
  resume: silence,
}

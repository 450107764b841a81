// The one sound object. Nothing sounds before the first gesture has opened the audio graph.
import { type SoundName, soundConfig } from '../assets/sounds.ts'
import { clamp01 } from '../basics/clamp.ts'
import { warnOnce } from '../basics/warnOnce.ts'
import { readStored, writeStored } from '../services/storage.ts'
import { buildEngine, runEngine } from './engineVoice.ts'
import { type Graph, openGraph, playRecipeOnBus, turn } from './graph.ts'
import { buildDj, buildMelody, playDj, playMelody, startOver } from './music.ts'
import { buildNoise, dripFountain, lapPool, setNoise } from './noises.ts'
import { recipeOf } from './soundTable.ts'

const MUTED_KEY = 'copaluz_muted_v1'
const VOLUME_KEY = 'copaluz_volume_v1'
const QUIET_S = 0.03

/** The sounds that go on while a run lasts, and change with every step of it. */
function buildVoices(graph: Graph) {
  const { drift, fountain, pool, surf } = soundConfig.noises
  return {
    engine: buildEngine(graph),
    drift: buildNoise(graph, drift),
    fountain: buildNoise(graph, fountain),
    pool: buildNoise(graph, pool),
    surf: buildNoise(graph, surf),
    dj: buildDj(graph),
    iceCream: buildMelody(graph),
  }
}

let graph: Graph | undefined
let voices: ReturnType<typeof buildVoices> | undefined
/** How loud the sea is. The first menu already sets it, before the player's first touch opens the audio graph. */
let surfLevel = 0

function storedVolume() {
  const volume = Number.parseFloat(readStored(VOLUME_KEY) ?? '')
  return Number.isNaN(volume) ? 1 : clamp01(volume)
}

/** Sound may fail at any moment, also in the middle of a delivery. The game then goes on without it. */
const safely =
  <Values extends unknown[]>(sound: (...values: Values) => void) =>
  (...values: Values) => {
    try {
      sound(...values)
    } catch (error) {
      warnOnce(`[sound] ${error}`, '[sound]')
    }
  }

const audible = () => (SoundEngine.muted ? 0 : SoundEngine.volume)
const applyVolume = safely(() => graph?.masterGain.gain.setTargetAtTime(audible(), graph.context.currentTime, 0.02))

export const SoundEngine = {
  /** Whether the player has switched the sound off. Kept in storage. */
  muted: typeof window === 'undefined' || readStored(MUTED_KEY) === '1',
  /** 0 to 1. */
  volume: storedVolume(),

  setVolume(volume: number): number {
    SoundEngine.volume = clamp01(volume)
    writeStored(VOLUME_KEY, String(SoundEngine.volume))
    applyVolume()
    return SoundEngine.volume
  },

  /** Plays a one-shot. */
  play: safely((name: SoundName, argument?: number) => {
    const recipe = recipeOf(name, argument)
    if (recipe && graph && SoundEngine.ready && !SoundEngine.muted) playRecipeOnBus(graph, recipe)
  }),

  /** The vehicle's engine, at a fraction of its top speed. */
  engine: safely((speed: number, boosting: boolean, vehicleKey: string) => {
    if (graph && voices) runEngine(graph, voices.engine, speed, boosting, vehicleKey)
  }),

  drift: safely((level: number) => {
    if (graph && voices) setNoise(graph, voices.drift, clamp01(level))
  }),

  /** The ice-cream cart's melody, for as long as it is on. */
  iceCream: safely((on: boolean) => {
    if (!graph || !voices) return
    if (on) playMelody(graph, voices.iceCream)
    else voices.iceCream = startOver(graph, voices.iceCream, buildMelody, 0.035)
  }),

  fountain: safely((level: number) => {
    if (!graph || !voices) return
    setNoise(graph, voices.fountain, clamp01(level))
    dripFountain(graph, voices.fountain, clamp01(level))
  }),

  pool: safely((level: number) => {
    if (!graph || !voices) return
    setNoise(graph, voices.pool, clamp01(level))
    lapPool(graph, voices.pool, clamp01(level))
  }),

  waves: safely((level: number) => {
    surfLevel = clamp01(level)
    if (graph && voices) setNoise(graph, voices.surf, surfLevel)
  }),

  /** The fair's music. */
  dj: safely((level: number) => {
    if (graph && voices) playDj(graph, voices.dj, clamp01(level))
  }),

  /** Silences the sounds of the run; the sea goes on. */
  quiet: safely(() => {
    if (!graph || !voices) return
    turn(graph, voices.engine.loudness, 0, QUIET_S)
    for (const noise of [voices.drift, voices.fountain, voices.pool]) setNoise(graph, noise, 0, QUIET_S)
    voices.iceCream = startOver(graph, voices.iceCream, buildMelody, QUIET_S)
    voices.dj = startOver(graph, voices.dj, buildDj, QUIET_S)
  }),

  /** Whether the audio graph is running. */
  get ready() {
    return graph?.context.state === 'running'
  },

  /** Wakes the graph if the page is visible: a phone in a pocket stays silent. */
  resume() {
    if (graph && !document.hidden) graph.context.resume().catch(() => {})
  },

  toggleMuted(): boolean {
    SoundEngine.muted = !SoundEngine.muted
    writeStored(MUTED_KEY, SoundEngine.muted ? '1' : '0')
    applyVolume()
    return SoundEngine.muted
  },
}

function ensureAudio() {
  if (!graph && 'AudioContext' in window) {
    graph = openGraph(audible())
    voices = buildVoices(graph)
    SoundEngine.waves(surfLevel)
  }
  SoundEngine.resume()
}

if (typeof window !== 'undefined') {
  // This listener comes before all others, so that the menu's answer to the gesture can already be heard. Phones allow
  // sound only when the finger is lifted, and may stop it again at any time, so every gesture counts.
  for (const gesture of ['pointerdown', 'touchend', 'keydown'])
    window.addEventListener(gesture, ensureAudio, { capture: true, passive: true })
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) graph?.context.suspend().catch(() => {})
    else SoundEngine.resume()
  })
}

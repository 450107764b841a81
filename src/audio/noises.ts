// Tyres and water: noise that never ends, as loud as its level, with drops and splashes thrown in.
import type { NoiseVoice } from '../assets/sounds.ts'
import { chance } from '../basics/chance.ts'
import { busOf, type Dial, dial, filterInto, type Graph, gainInto, playNoise, playTone, random, turn } from './graph.ts'

export interface Noise {
  glideS: number
  /** All gains of the noise, each with its value at full level. */
  parts: { dial: Dial; full: number }[]
  /** The time of the last draw for a splash, on the audio clock. */
  thrownAt: number
}

export function buildNoise(graph: Graph, { bus, glideS, swingHz = 0, beds }: NoiseVoice): Noise {
  const { context, longNoise } = graph
  const swell = context.createOscillator()
  swell.frequency.value = swingHz
  if (swingHz) swell.start()
  const parts = beds.flatMap(({ filter, hz, q, gain, swing }) => {
    const out = gainInto(busOf(graph, bus))
    const source = context.createBufferSource()
    source.buffer = longNoise
    source.loop = true
    source.connect(filterInto(out, filter, hz, q))
    // Each bed starts at another place of the noise: in step they would cancel each other where their filters meet.
    source.start(0, random() * longNoise.duration)
    const loudness = { dial: dial(out.gain), full: gain }
    if (!swing) return [loudness]
    const depth = context.createGain()
    depth.gain.value = 0
    swell.connect(depth).connect(out.gain)
    return [loudness, { dial: dial(depth.gain), full: swing }]
  })
  return { glideS, parts, thrownAt: 0 }
}

export function setNoise(graph: Graph, { parts, glideS }: Noise, level: number, seconds = glideS) {
  for (let i = 0; i < parts.length; i++) turn(graph, parts[i].dial, parts[i].full * level, seconds)
}

/** Draws whether something splashes now. The odds per second are the same at any frame rate. */
function splashes({ context }: Graph, water: Noise, perFrame: number) {
  const now = context.currentTime
  const since = Math.min(0.1, now - water.thrownAt)
  water.thrownAt = now
  return chance(perFrame, since, random)
}

/** A drop that rings, one that hisses, or a deep one. */
export function dripFountain(graph: Graph, fountain: Noise, level: number) {
  if (!splashes(graph, fountain, level > 0.05 ? 0.26 * level : 0)) return
  const kind = random()
  if (kind < 0.6) {
    const from = 700 + 900 * random()
    const to = from * (0.45 + 0.2 * random())
    playTone(graph, { type: 'sine', from, to, dur: 0.045 + 0.07 * random(), gain: 0.015 + 0.02 * level, filterHz: 3200 })
  } else if (kind < 0.85) {
    playNoise(graph, { dur: 0.03 + 0.03 * random(), gain: 0.02 + 0.015 * level, band: 2600 + 1400 * random() })
  } else {
    const to = 240 + 200 * random()
    playTone(graph, { type: 'sine', from: 1.7 * to, to, dur: 0.1 + 0.06 * random(), gain: 0.012 + 0.014 * level, filterHz: 1400 })
  }
}

/** Water slaps the edge and runs back. */
export function lapPool(graph: Graph, pool: Noise, level: number) {
  if (!splashes(graph, pool, level > 0.08 ? 0.05 * level : 0)) return
  playNoise(graph, { dur: 0.09 + 0.07 * random(), gain: 0.03 + 0.02 * level, band: 1500 + 900 * random() })
  const at = 0.03 + 0.03 * random()
  playNoise(graph, { at, dur: 0.16 + 0.1 * random(), gain: 0.02 + 0.015 * level, band: 520 + 300 * random() })
}

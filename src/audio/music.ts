// The ice-cream cart's melody and the set at the fair: notes that are timed ahead on the audio clock, so that a late frame
// never breaks the beat.
import { soundConfig } from '../assets/sounds.ts'
import { busOf, type Dial, dial, filterInto, type Graph, gainInto, playTone, turn } from './graph.ts'

interface Tune {
  /** The node that the tune's notes are played into. */
  input: AudioNode
  loudness: Dial
  /** The time of the next phrase, on the audio clock. */
  nextAt: number
}

interface DjSet extends Tune {
  brightness: Dial
  /** 0 or 1: the half of the bass line that the next bar begins with. */
  bar: number
}

export function buildMelody(graph: Graph): Tune {
  const out = gainInto(busOf(graph, 'music'))
  return { input: out, loudness: dial(out.gain), nextAt: 0 }
}

export function buildDj(graph: Graph): DjSet {
  const out = gainInto(busOf(graph, 'music'))
  const filter = filterInto(out, 'lowpass', 260, 0.9)
  return { input: filter, loudness: dial(out.gain), nextAt: 0, brightness: dial(filter.frequency), bar: 0 }
}

/** Fades a tune and gives one that starts afresh. Notes already timed end with the old one, so the two never meet. */
export function startOver<T extends Tune>(graph: Graph, tune: T, build: (graph: Graph) => T, glideS: number): T {
  if (tune.nextAt <= graph.context.currentTime) return tune
  turn(graph, tune.loudness, 0, glideS)
  return build(graph)
}

const { melody, dj } = soundConfig

export function playMelody(graph: Graph, tune: Tune) {
  turn(graph, tune.loudness, 1, 0.12)
  const now = graph.context.currentTime
  if (now < tune.nextAt) return
  for (const [from, start, dur] of melody.notes) {
    const at = start + 0.04
    playTone(graph, { type: 'sine', from, dur, gain: 0.055, at }, tune.input)
    playTone(graph, { type: 'triangle', from: from * 2, dur: dur * 0.72, gain: 0.016, at }, tune.input)
  }
  tune.nextAt = now + melody.everyS
}

const BEATS = 4

/** Far from the stage (level 0) only a dull thump is heard, in front of it (level 1) the whole band. */
export function playDj(graph: Graph, tune: DjSet, level: number) {
  const { beatS, bassHz } = dj
  const now = graph.context.currentTime
  turn(graph, tune.loudness, 0.5 * level, 0.25)
  turn(graph, tune.brightness, 260 + 3800 * level * level, 0.3)
  if (level <= 0.01) {
    tune.nextAt = Math.max(tune.nextAt, now)
    return
  }
  if (now < tune.nextAt - 2 * beatS) return
  const start = Math.max(now + 0.05, tune.nextAt)
  for (let beat = 0; beat < BEATS; beat++) {
    const at = start - now + beat * beatS
    const offbeat = at + beatS / 2
    const note = BEATS * tune.bar + 2 * beat
    const bass = (index: number, at: number) =>
      playTone(
        graph,
        { type: 'sawtooth', from: bassHz[index % bassHz.length], dur: 0.42 * beatS, gain: 0.16, filterHz: 900, at },
        tune.input,
      )
    playTone(graph, { type: 'sine', from: 130, to: 44, dur: 0.2, gain: 0.42, at }, tune.input)
    playTone(graph, { from: 1100, to: 240, dur: 0.02, gain: 0.1, at }, tune.input)
    playTone(graph, { from: 8200, to: 7000, dur: 0.035, gain: 0.06, at: offbeat }, tune.input)
    bass(note, at)
    bass(note + 1, offbeat)
  }
  tune.bar = 1 - tune.bar
  tune.nextAt = start + BEATS * beatS
}

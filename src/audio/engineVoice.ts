// The vehicle's engine: two waves a little out of tune, higher and brighter with the speed.
import { type Vehicle, vehicleCatalog } from '../assets/vehicles.ts'
import { clamp } from '../basics/clamp.ts'
import { own } from '../basics/own.ts'
import { busOf, type Dial, dial, filterInto, type Graph, gainInto, turn } from './graph.ts'

export interface EngineVoice {
  waves: OscillatorNode[]
  pitches: Dial[]
  detune: Dial
  brightness: Dial
  loudness: Dial
}

const vehicles: Record<string, Vehicle> = vehicleCatalog.vehicles
/** Boats, and vehicles of the map editor, sound like the scooter. */
const profileOf = (vehicleKey: string) => own(vehicles, vehicleKey)?.voice ?? vehicleCatalog.vehicles.scooter.voice

export function buildEngine(graph: Graph): EngineVoice {
  const out = gainInto(busOf(graph, 'engine'))
  const filter = filterInto(out, 'lowpass', 500, 0.7)
  const waves = [0, 6].map((cents) => {
    const wave = graph.context.createOscillator()
    wave.type = 'sawtooth'
    wave.frequency.value = 42
    wave.detune.value = cents
    wave.connect(filter)
    wave.start()
    return wave
  })
  return {
    waves,
    pitches: waves.map(({ frequency }) => dial(frequency)),
    detune: dial(waves[1].detune),
    brightness: dial(filter.frequency),
    loudness: dial(out.gain),
  }
}

/** `speed` is a fraction of the vehicle's top speed. */
export function runEngine(graph: Graph, engine: EngineVoice, speed: number, boosting: boolean, vehicleKey: string) {
  const { type, base, span, filter, gain, detune } = profileOf(vehicleKey)
  const s = clamp(speed || 0, 0, 1.2)
  const pitch = (base + s * span) * (boosting ? 1.3 : 1)
  for (let i = 0; i < engine.waves.length; i++) {
    if (engine.waves[i].type !== type) engine.waves[i].type = type
    turn(graph, engine.pitches[i], pitch, 0.08)
  }
  turn(graph, engine.detune, detune, 0.1)
  turn(graph, engine.brightness, filter * (boosting ? 2 : 0.7 + 0.6 * s), 0.1)
  turn(graph, engine.loudness, s > 0.02 ? gain * (0.6 + 0.5 * s) : 0, 0.09)
}

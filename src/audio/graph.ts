// The audio graph: every sound passes its bus, then the gain that mute and volume turn.
import { type BusId, type NoiseStep, type SoundRecipe, soundConfig, type ToneStep } from '../assets/sounds.ts'
import { playNoiseStep, playRecipe, playToneStep } from './steps.ts'

export interface Graph {
  context: AudioContext
  masterGain: GainNode
  busGains: Map<string, GainNode>
  /** One second of noise, for bursts. */
  noiseBuffer: AudioBuffer
  /** Some seconds of noise, for sounds that never end: a loop of one second would be heard as a pulse. */
  longNoise: AudioBuffer
}

const LONG_NOISE_S = 5

let seed = 1
/** A number from 0 to 1. Sounds have their own random numbers, so that they never change what happens in the town. */
export function random() {
  seed = (Math.imul(seed, 1664525) + 1013904223) >>> 0
  return seed / 4294967296
}

function whiteNoise(context: AudioContext, seconds: number) {
  const buffer = context.createBuffer(1, context.sampleRate * seconds, context.sampleRate)
  const samples = buffer.getChannelData(0)
  for (let i = 0; i < samples.length; i++) samples[i] = random() * 2 - 1
  return buffer
}

export function gainInto(destination: AudioNode, value = 0) {
  const node = destination.context.createGain()
  node.gain.value = value
  node.connect(destination)
  return node
}

export function filterInto(destination: AudioNode, type: BiquadFilterType, hz: number, q: number) {
  const filter = destination.context.createBiquadFilter()
  filter.type = type
  filter.frequency.value = hz
  filter.Q.value = q
  filter.connect(destination)
  return filter
}

export function openGraph(volume: number): Graph {
  const context = new AudioContext()
  const masterGain = gainInto(context.destination, volume)
  const busGains = new Map(Object.entries(soundConfig.mixer.buses).map(([id, { gain }]) => [id, gainInto(masterGain, gain)]))
  return { context, masterGain, busGains, noiseBuffer: whiteNoise(context, 1), longNoise: whiteNoise(context, LONG_NOISE_S) }
}

export const busOf = ({ busGains, masterGain }: Graph, id: BusId) => busGains.get(id) ?? masterGain

export const playRecipeOnBus = (graph: Graph, recipe: SoundRecipe) =>
  playRecipe(graph.context, busOf(graph, recipe.bus), graph.noiseBuffer, recipe)

export const playTone = (graph: Graph, step: ToneStep, destination: AudioNode = busOf(graph, 'sfx')) =>
  playToneStep(graph.context, destination, step)

export const playNoise = (graph: Graph, step: NoiseStep) => playNoiseStep(graph.context, busOf(graph, 'sfx'), graph.noiseBuffer, step)

/** A level or a pitch that moves toward its aim. Only a new aim is passed on, so a frame without change costs nothing. */
export interface Dial {
  param: AudioParam
  aim: number
  glideS: number
}

export const dial = (param: AudioParam): Dial => ({ param, aim: param.value, glideS: 0 })

/** `glideS` is the time constant: when it's over, two thirds of the way are done. */
export function turn({ context }: Graph, to: Dial, aim: number, glideS: number) {
  if (to.aim === aim && to.glideS === glideS) return
  to.aim = aim
  to.glideS = glideS
  to.param.setTargetAtTime(aim, context.currentTime, glideS)
}

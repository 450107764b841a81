// Players of single tones and noises. Each makes its nodes, times them on the audio clock and leaves them to end by themselves.
import type { NoiseStep, SoundRecipe, ToneStep } from '../assets/sounds.ts'

/** A gain as good as silent: an exponential fade can't reach zero. */
const SILENT = 0.001
const TAIL_S = 0.02

function fade(context: BaseAudioContext, level: number, start: number, end: number) {
  const gain = context.createGain()
  gain.gain.setValueAtTime(level, start)
  gain.gain.exponentialRampToValueAtTime(SILENT, end)
  return gain
}

export function playToneStep(
  context: BaseAudioContext,
  destination: AudioNode,
  { type = 'square', from = 440, to, dur = 0.08, gain = 0.15, at = 0, filterHz }: ToneStep,
) {
  const start = context.currentTime + at
  const end = start + dur
  const tone = context.createOscillator()
  tone.type = type
  tone.frequency.setValueAtTime(from, start)
  if (to !== undefined) tone.frequency.exponentialRampToValueAtTime(Math.max(1, to), end)
  const level = fade(context, gain, start, end)
  if (filterHz) {
    const filter = context.createBiquadFilter()
    filter.frequency.setValueAtTime(filterHz, start)
    filter.frequency.exponentialRampToValueAtTime(120, end)
    tone.connect(filter).connect(level)
  } else tone.connect(level)
  level.connect(destination)
  tone.start(start)
  tone.stop(end + TAIL_S)
}

export function playNoiseStep(
  context: BaseAudioContext,
  destination: AudioNode,
  noiseBuffer: AudioBuffer,
  { dur = 0.05, gain = 0.1, at = 0, band }: NoiseStep,
) {
  const start = context.currentTime + at
  const end = start + dur
  const noise = context.createBufferSource()
  noise.buffer = noiseBuffer
  const level = fade(context, gain, start, end)
  if (band) {
    const filter = context.createBiquadFilter()
    filter.type = 'bandpass'
    filter.frequency.value = band
    noise.connect(filter).connect(level)
  } else noise.connect(level)
  level.connect(destination)
  noise.start(start)
  noise.stop(end + TAIL_S)
}

export function playRecipe(context: BaseAudioContext, destination: AudioNode, noiseBuffer: AudioBuffer, { steps }: SoundRecipe) {
  for (const step of steps) {
    if ('tone' in step) playToneStep(context, destination, step.tone)
    else playNoiseStep(context, destination, noiseBuffer, step.noise)
  }
}

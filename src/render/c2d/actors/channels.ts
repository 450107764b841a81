// Makes figures move: variables of the drawing follow waves, which depend on the clock and on the figure's own phase.
import type { Channels, Wave } from '../../../assets/actorTypes.ts'
import type { Vars } from '../parts/formula.ts'

const saw = (x: number) => ((x % 1) + 1) % 1

/** The first four take an angle in radians, "saw" and "triangle" a number of whole cycles. */
const waves: Record<Wave, (x: number) => number> = {
  sin: Math.sin,
  cos: Math.cos,
  'abs-sin': (x) => Math.abs(Math.sin(x)),
  'abs-cos': (x) => Math.abs(Math.cos(x)),
  saw,
  triangle: (x) => 1 - Math.abs(2 * saw(x) - 1),
  constant: () => 1,
}

export function actorWave(name: string, x: number): number {
  if (!Object.hasOwn(waves, name)) throw new Error(`unknown actor wave "${name}"`)
  return waves[name as Wave](x)
}

/** Each channel may use the variables and the channels before it. */
export function runChannels(channels: Channels, vars: Vars) {
  for (const name in channels) {
    const channel = channels[name]
    if (typeof channel !== 'object' || channel === null) continue
    const { wave = 'sin', source = 'phase', sources, phase = 0, rate = 1, amplitude = 1, offset = 0 } = channel
    let input = phase
    if (sources) for (const { ref, scale = 1 } of sources) input += (Number(vars[ref]) || 0) * scale
    else input += Number(vars[source]) || 0
    vars[name] = offset + actorWave(wave, input * rate) * amplitude
  }
}

export function evalAnimations(channels: Channels, inputs: Vars): Vars {
  const vars = { ...inputs }
  runChannels(channels, vars)
  return vars
}

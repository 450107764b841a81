// All sounds except the vehicles' engines, which stand in `vehicles.ts`. No sound is a file: all are made of tones and
// noise while the game plays.

export interface ToneStep {
  type?: 'sine' | 'square' | 'sawtooth' | 'triangle'
  /** The pitch in Hz. It glides to `to` if that is given. */
  from?: number
  to?: number
  /** The length in seconds. */
  dur?: number
  gain?: number
  /** The step's start, in seconds after the start of the sound. */
  at?: number
  /** Hz at which a lowpass filter starts. It closes in the course of the step. */
  filterHz?: number
}

export interface NoiseStep {
  /** The length in seconds, at most one. */
  dur?: number
  gain?: number
  at?: number
  /** The middle of the band that is heard, in Hz. */
  band?: number
}

type SoundStep = { tone: ToneStep } | { noise: NoiseStep }

export type BusId = 'sfx' | 'engine' | 'ambience' | 'music'

export interface SoundRecipe {
  bus: BusId
  steps: SoundStep[]
}

/** Noise that never ends and is let through a filter. */
interface NoiseBed {
  filter: 'lowpass' | 'bandpass'
  hz: number
  q: number
  gain: number
  /** How far the gain swings up and down, `swingHz` times per second. */
  swing?: number
}

export interface NoiseVoice {
  bus: BusId
  /** The time constant in seconds with which the gain follows the level. */
  glideS: number
  swingHz?: number
  beds: NoiseBed[]
}

/** One blast of a ship's horn: a chord whose notes each beat against a twin. */
function blast(at: number, dur: number, gain: number): SoundStep[] {
  const horn = (from: number, to: number, level: number): SoundStep => ({
    tone: { type: 'sawtooth', from, to, dur, gain: level, at, filterHz: 700 },
  })
  return [
    ...[104, 156, 131].flatMap((hz, i) => [horn(hz, hz * 0.97, i ? gain * 0.5 : gain), horn(hz * 1.006, hz * 0.976, gain * 0.35)]),
    { noise: { dur: dur * 0.5, gain: gain * 0.1, at, band: 500 } },
  ]
}

const delivery: SoundStep[] = [
  { tone: { type: 'triangle', from: 523, dur: 0.09, gain: 0.16 } },
  { tone: { type: 'triangle', from: 659, dur: 0.09, gain: 0.16, at: 0.07 } },
  { tone: { type: 'triangle', from: 784, dur: 0.09, gain: 0.16, at: 0.14 } },
]

export const soundConfig = {
  mixer: {
    buses: {
      sfx: { name: 'Efectos', gain: 1 },
      /** Low, since the engine never stops: a coin has to be heard over a scooter at full throttle. */
      engine: { name: 'Motor', gain: 0.6 },
      ambience: { name: 'Ambiente', gain: 1 },
      music: { name: 'Música', gain: 1 },
    } satisfies Record<BusId, { name: string; gain: number }>,
  },

  recipes: {
    menu_move: { bus: 'sfx', steps: [{ tone: { from: 660, dur: 0.06, gain: 0.12 } }] },
    menu_select: {
      bus: 'sfx',
      steps: [{ tone: { from: 523, dur: 0.07, gain: 0.14 } }, { tone: { from: 784, dur: 0.09, gain: 0.14, at: 0.07 } }],
    },
    menu_denied: { bus: 'sfx', steps: [{ tone: { from: 180, to: 140, dur: 0.09, gain: 0.14 } }] },
    bump: {
      bus: 'sfx',
      steps: [
        { tone: { type: 'sine', from: 150, to: 58, dur: 0.13, gain: 0.16 } },
        { noise: { dur: 0.06, gain: 0.07 } },
        { tone: { type: 'triangle', from: 320, to: 210, dur: 0.07, gain: 0.05, at: 0.01 } },
      ],
    },
    pickup: {
      bus: 'sfx',
      steps: [{ tone: { type: 'sine', from: 440, to: 880, dur: 0.09, gain: 0.18 } }, { noise: { dur: 0.03, gain: 0.08, band: 4000 } }],
    },
    delivery: { bus: 'sfx', steps: delivery },
    perfect: {
      bus: 'sfx',
      steps: [
        ...delivery,
        { tone: { type: 'triangle', from: 1046, dur: 0.16, gain: 0.18, at: 0.21 } },
        { tone: { type: 'sine', from: 1052, dur: 0.16, gain: 0.08, at: 0.21 } },
      ],
    },
    coin: {
      bus: 'sfx',
      steps: [
        { tone: { from: 988, dur: 0.05, gain: 0.1 } },
        { tone: { from: 1319, dur: 0.11, gain: 0.09, at: 0.045 } },
        { tone: { type: 'sine', from: 2637, dur: 0.09, gain: 0.035, at: 0.045 } },
      ],
    },
    melt_fail: {
      bus: 'sfx',
      steps: [
        { tone: { type: 'sawtooth', from: 300, to: 80, dur: 0.4, gain: 0.18, filterHz: 900 } },
        { noise: { dur: 0.25, gain: 0.07, at: 0.05, band: 300 } },
      ],
    },
    horn: { bus: 'sfx', steps: [...blast(0, 0.42, 0.16), ...blast(0.62, 1.15, 0.19)] },
  } satisfies Record<string, SoundRecipe>,

  noises: {
    drift: { bus: 'engine', glideS: 0.06, beds: [{ filter: 'bandpass', hz: 1400, q: 1.2, gain: 0.12 }] },
    /** The jet, its spray and the basin. */
    fountain: {
      bus: 'ambience',
      glideS: 0.12,
      swingHz: 2.6,
      beds: [
        { filter: 'bandpass', hz: 5200, q: 2.2, gain: 0.016, swing: 0.006 },
        { filter: 'bandpass', hz: 2400, q: 0.6, gain: 0.04 },
        { filter: 'lowpass', hz: 620, q: 0.5, gain: 0.055 },
      ],
    },
    /** Water that laps, and the edge it laps at. */
    pool: {
      bus: 'ambience',
      glideS: 0.5,
      swingHz: 0.35,
      beds: [
        { filter: 'lowpass', hz: 520, q: 0.7, gain: 0.05, swing: 0.03 },
        { filter: 'bandpass', hz: 1800, q: 1.1, gain: 0.012 },
      ],
    },
    /** Swell and foam, which rise together every nine seconds. */
    surf: {
      bus: 'ambience',
      glideS: 1.4,
      swingHz: 0.11,
      beds: [
        { filter: 'lowpass', hz: 380, q: 0.4, gain: 0.05, swing: 0.034 },
        { filter: 'bandpass', hz: 1500, q: 0.5, gain: 0.022, swing: 0.018 },
      ],
    },
  } satisfies Record<string, NoiseVoice>,

  /** The ice-cream cart's tune. Each note has its pitch in Hz, and its start and length in seconds. */
  melody: {
    everyS: 7.2,
    notes: [
      [659, 0, 0.22],
      [784, 0.25, 0.22],
      [988, 0.5, 0.34],
      [784, 0.88, 0.22],
      [698, 1.14, 0.22],
      [880, 1.4, 0.34],
      [587, 1.84, 0.22],
      [698, 2.1, 0.22],
      [880, 2.36, 0.22],
      [784, 2.62, 0.42],
    ] satisfies [number, number, number][],
  },

  /** The music at the fair. The bass plays two notes a beat, and begins every second bar in the middle of its line. */
  dj: { beatS: 60 / 128, bassHz: [55, 55, 82.4, 55, 65.4, 55, 73.4, 82.4] },
}

/** "combo" climbs with the streak. "menu_ok" stays silent until the publisher's content gives it a recipe. */
export type SoundName = keyof typeof soundConfig.recipes | 'combo' | 'menu_ok'

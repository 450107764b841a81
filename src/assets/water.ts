// The sea's movements and colours in each weather. Lengths are in world px, speeds in px per second.
import type { Weather } from './weathers.ts'

interface Swell {
  /** The distance from crest to crest. */
  len: number
  amp: number
  speed: number
  /** The opacity of the lit face, of the soft band around it, of the shadow behind it and of the whitecaps. */
  crest: number
  sheen: number
  trough: number
  caps: number
  /** Seconds from one wash up the beach to the next. */
  run: number
}

type WaterColor = 'waterTop' | 'waterBot' | 'sand' | 'white' | 'black'
export type SeaInk = 'crest' | 'sheen' | 'cap' | 'trough' | 'wet' | 'ripple'

export const water = {
  swell: {
    sunny: { len: 78, amp: 3.2, speed: 15, crest: 0.085, sheen: 0.05, trough: 0.055, caps: 0, run: 4.6 },
    sunset: { len: 84, amp: 3, speed: 13, crest: 0.1, sheen: 0.055, trough: 0.065, caps: 0, run: 4.9 },
    night: { len: 74, amp: 2.6, speed: 12, crest: 0.042, sheen: 0.085, trough: 0.08, caps: 0, run: 5.2 },
    storm: { len: 52, amp: 6.2, speed: 27, crest: 0.15, sheen: 0.07, trough: 0.12, caps: 0.62, run: 3 },
  } satisfies Record<Weather, Swell> as Record<Weather, Swell>,

  /** Each ink of the sea is a mixture: `k` is the share of the colour `toward`. */
  derive: {
    crest: { from: 'waterTop', toward: 'white', k: 0.6 },
    sheen: { from: 'waterTop', toward: 'white', k: 0.34 },
    cap: { from: 'waterTop', toward: 'white', k: 0.92 },
    trough: { from: 'waterBot', toward: 'black', k: 0.4 },
    wet: { from: 'sand', toward: 'waterBot', k: 0.42 },
    ripple: { from: 'waterTop', toward: 'white', k: 0.72 },
  } satisfies Record<SeaInk, { from: WaterColor; toward: WaterColor; k: number }>,

  /** The main swell travels north-east; a smaller one crosses it. */
  direction: { swellTurns: 0.125, crossOffsetRad: 0.46 },

  inland: {
    shimmer: {
      color: 'rgba(255,255,255,0.14)',
      lineWidth: 1,
      /** Radians per millisecond. */
      timeScale: 0.0006,
      rowGap: 22,
      sampleStep: 18,
      xFrequency: 0.05,
      yFrequency: 0.04,
      amplitude: 1.8,
    },
    bank: { color: 'rgba(226,240,238,0.35)', lineWidth: 2.5 },
  },
}

// The one sound object. Nothing sounds before the first gesture has opened the audio graph.

export interface Sound {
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

export const SoundEngine: Sound = {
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

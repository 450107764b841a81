// The heights of the whole world in decimetres: a lattice with one sample for the centre of every 80-px square.
import { nearestOnPolyline } from '../../../src/world/nearestOnPolyline.ts'
import type { TileNumbers } from '../atlas/numbers.ts'
import type { HeightStep } from '../atlas/read.ts'
import { TILE_COLS, TILE_ROWS, WORLD_H, WORLD_W } from '../frame.ts'
import { eachSpanOn } from './raster.ts'

export const SAMPLES = 25
const PITCH = 80
const COLS = TILE_COLS * SAMPLES
const ROWS = TILE_ROWS * SAMPLES
const HIGHEST_DM = 4000
/** The steepest step between neighbouring samples: 7 m on 32 m of ground. */
const STEEPEST_DM = 70
const EASING_PASSES = 60
const SPANNING_PASSES = 200
/** Above 1, so that a sample moves beyond the mean of its neighbours: slopes are then even after fewer passes. */
const HASTE = 1.8

/** Calls back for every sample in the step's shape, with distance 0, and for those around it that its ramp reaches. */
function eachReached({ kind, ramp, pts }: HeightStep, reached: (at: number, distance: number) => void) {
  const inside = new Set<number>()
  const closed = kind !== 'ridge'
  if (closed) {
    eachSpanOn([pts], PITCH, COLS, ROWS, (row, from, to) => {
      for (let col = from; col < to; col++) inside.add(row * COLS + col)
    })
  }
  const xs = pts.filter((_, i) => i % 2 === 0)
  const ys = pts.filter((_, i) => i % 2 === 1)
  const lastRow = Math.floor(Math.min(ROWS * PITCH - 1, Math.max(...ys) + ramp) / PITCH)
  const lastCol = Math.floor(Math.min(COLS * PITCH - 1, Math.max(...xs) + ramp) / PITCH)
  for (let row = Math.floor(Math.max(0, Math.min(...ys) - ramp) / PITCH); row <= lastRow; row++) {
    for (let col = Math.floor(Math.max(0, Math.min(...xs) - ramp) / PITCH); col <= lastCol; col++) {
      const at = row * COLS + col
      const distance = inside.has(at) ? 0 : nearestOnPolyline(pts, (col + 0.5) * PITCH, (row + 0.5) * PITCH, closed).d
      if (distance < ramp || !distance) reached(at, distance)
    }
  }
}

function apply(z: Float32Array, step: HeightStep) {
  const dm = step.m[0] * 10
  eachReached(step, (at, distance) => {
    z[at] = dm + ((z[at] - dm) * distance) / (step.ramp || 1)
  })
}

const firstSample = ({ pts }: HeightStep) => Math.floor(pts[1] / PITCH) * COLS + Math.floor(pts[0] / PITCH)

/** Sets a row of samples, and lets the ground north and south of them slope toward them. */
function layRow(z: Float32Array, step: HeightStep) {
  const reach = Math.floor(step.ramp / PITCH)
  for (const [i, m] of step.m.entries()) {
    const middle = firstSample(step) + i
    const rise = m * 10 - z[middle]
    for (let j = -reach; j <= reach; j++) {
      const at = middle + j * COLS
      if (at >= 0 && at < z.length) z[at] += rise * (1 - Math.abs(j) / (reach + 1))
    }
  }
}

/** The profile of a bank, steep at its foot and level at its top: its height after each sixteenth of the way, as a share. */
const BANK = [0, 0.162, 0.31, 0.458, 0.576, 0.692, 0.77, 0.848, 0.892, 0.936, 0.956, 0.978, 0.986, 0.994, 0.996, 0.998, 1]

function upBank(part: number): number {
  const step = Math.min(BANK.length - 2, Math.floor(part * (BANK.length - 1)))
  return BANK[step] + (BANK[step + 1] - BANK[step]) * (part * (BANK.length - 1) - step)
}

/** Lays plains and banks, whose samples become fixed too. The plains' ramps become even slopes between fixed samples. */
function layPlains(z: Float32Array, steps: HeightStep[], fixed: Set<number>) {
  const rows = new Set(fixed)
  const slopes = new Set<number>()
  for (const step of steps) {
    const dm = step.m[0] * 10
    eachReached(step, (at, distance) => {
      if (rows.has(at)) return
      if (distance && step.kind === 'plain') {
        slopes.add(at)
        fixed.delete(at)
      } else {
        z[at] = distance ? dm + (z[at] - dm) * upBank(distance / step.ramp) : dm
        slopes.delete(at)
        fixed.add(at)
      }
    })
  }
  for (let pass = 0; pass < SPANNING_PASSES; pass++) {
    for (const at of slopes) {
      const west = at % COLS ? at - 1 : at
      const east = at % COLS < COLS - 1 ? at + 1 : at
      const north = at >= COLS ? at - COLS : at
      const south = at + COLS < z.length ? at + COLS : at
      z[at] += ((z[west] + z[east] + z[north] + z[south]) / 4 - z[at]) * HASTE
    }
  }
}

/** Smooths cliffs, which arise where fixed heights meet at a tile's edge: neighbouring samples are pulled together. */
function easeCliffs(z: Float32Array, lowest: Float32Array, highest: Float32Array) {
  const ease = (a: number, b: number) => {
    const step = z[b] - z[a]
    if (Math.abs(step) <= STEEPEST_DM) return
    const part = ((Math.abs(step) - STEEPEST_DM) / 2) * Math.sign(step)
    z[a] = Math.min(highest[a], Math.max(lowest[a], z[a] + part))
    z[b] = Math.min(highest[b], Math.max(lowest[b], z[b] - part))
  }
  for (let pass = 0; pass < EASING_PASSES; pass++) {
    // Passes go forward and back in turn, so that slopes grow equally to both sides.
    for (let i = 0; i < z.length; i++) {
      const at = pass % 2 ? z.length - 1 - i : i
      if (at % COLS < COLS - 1) ease(at, at + 1)
      if (at + COLS < z.length) ease(at, at + COLS)
    }
  }
}

/** The greatest height that each sample can have without a cliff to the limits around it; with `side` -1 the least height. */
function reachable(limits: Float32Array, side: 1 | -1): Float32Array {
  const z = limits.map((limit) => limit * side)
  const from = (at: number, other: number) => {
    if (z[other] + STEEPEST_DM < z[at]) z[at] = z[other] + STEEPEST_DM
  }
  for (let at = 0; at < z.length; at++) {
    if (at % COLS) from(at, at - 1)
    if (at >= COLS) from(at, at - COLS)
  }
  for (let at = z.length - 1; at >= 0; at--) {
    if (at % COLS < COLS - 1) from(at, at + 1)
    if (at + COLS < z.length) from(at, at + COLS)
  }
  return z.map((height) => height * side)
}

/** The steepest step on a hill or in a hollow, from one sample to the next. */
const HILL_DM = 30
const SMALLEST_HILL = 4

/** Shapes a hill or a hollow, so that the sample `middle` gets the height `dm`. */
function heap(z: Float32Array, middle: number, dm: number) {
  const rise = dm - z[middle]
  if (!rise) return
  const radius = Math.max(SMALLEST_HILL, Math.ceil((Math.abs(rise) / HILL_DM) * 1.6))
  const [row, col] = [Math.floor(middle / COLS), middle % COLS]
  for (let j = Math.max(0, row - radius); j <= Math.min(ROWS - 1, row + radius); j++) {
    for (let i = Math.max(0, col - radius); i <= Math.min(COLS - 1, col + radius); i++) {
      const away = Math.hypot(i - col, j - row) / radius
      if (away >= 1) continue
      const at = j * COLS + i
      const moved = z[at] + rise * Math.cos((away * Math.PI) / 2) ** 2
      // Ground that is already higher than the summit, or lower than the hollow's bottom, stays.
      z[at] = rise > 0 ? Math.max(z[at], Math.min(dm, moved)) : Math.min(z[at], Math.max(dm, moved))
    }
  }
  z[middle] = dm
}

const stepsBetween = (a: number, b: number) => Math.abs((a % COLS) - (b % COLS)) + Math.abs(Math.floor(a / COLS) - Math.floor(b / COLS))

/** A sample's distance from the middle of its tile. On level ground the most central one becomes a hill, away from other tiles. */
const fromMiddle = (at: number) => Math.hypot((at % SAMPLES) - (SAMPLES - 1) / 2, (Math.floor(at / COLS) % SAMPLES) - (SAMPLES - 1) / 2)

/** Makes the ground. The result holds 625 samples for each tile, or null for tiles without heights. */
export function raiseGround(steps: HeightStep[], numbers: TileNumbers[]): (Uint16Array | null)[] {
  const z = new Float32Array(COLS * ROWS)
  const rows = steps.filter(({ kind }) => kind === 'row')
  const plains = steps.filter(({ kind }) => kind === 'plain' || kind === 'bank')
  for (const step of steps) if (step.kind === 'level' || step.kind === 'ridge') apply(z, step)
  // Rows come after these shapes, since the atlas gives their samples exactly.
  for (const step of rows) layRow(z, step)
  const fixed = new Set(rows.flatMap((step) => step.m.map((_, i) => firstSample(step) + i)))
  layPlains(z, plains, fixed)

  // A tile without heights lies at 0 m.
  const range = (limit: (tile: TileNumbers) => number) =>
    z.map((_, i) => limit(numbers[Math.floor(i / COLS / SAMPLES) * TILE_COLS + Math.floor((i % COLS) / SAMPLES)]))
  const lowest = range(({ zMin = 0 }) => zMin)
  const highest = range(({ heights, zMax = HIGHEST_DM }) => (heights ? zMax : 0))
  for (let i = 0; i < z.length; i++) z[i] = Math.min(highest[i], Math.max(lowest[i], z[i]))

  const samplesOf = (tile: number) => {
    const first = Math.floor(tile / TILE_COLS) * SAMPLES * COLS + (tile % TILE_COLS) * SAMPLES
    return Array.from({ length: SAMPLES * SAMPLES }, (_, i) => first + Math.floor(i / SAMPLES) * COLS + (i % SAMPLES))
  }
  const inWorld = (at: number) => (at % COLS) * PITCH < WORLD_W && Math.floor(at / COLS) * PITCH < WORLD_H
  // One sample of each tile gets the tile's highest height, and one its lowest. The best choice can slope to the limits of the
  // neighbouring tiles, and is already near that height.
  const pins = new Map([...fixed].map((at) => [at, Math.round(z[at])]))
  const tilePins = new Map<number, { at: number; dm: number }>()
  for (const [side, limits] of [
    [1, highest],
    [-1, lowest],
  ] as const) {
    const room = reachable(limits, side)
    for (const [tile, { heights, zMin, zMax }] of numbers.entries()) {
      const limit = side > 0 ? zMax : zMin
      if (!heights || limit === undefined) continue
      const other = tilePins.get(tile)
      // The tile's highest and lowest sample have to be far enough apart for a slope between them.
      const cliff = (at: number) => (other ? Math.max(0, Math.abs(limit - other.dm) - STEEPEST_DM * stepsBetween(at, other.at)) : 0)
      const score = (at: number) => (Math.min(0, (room[at] - limit) * side) - cliff(at)) * 1000 + z[at] * side - fromMiddle(at)
      const samples = samplesOf(tile).filter(inWorld)
      const free = samples.filter((at) => !pins.has(at))
      const spots = free.length ? free : samples
      const met = samples.find((at) => pins.get(at) === limit)
      const best = met ?? spots.reduce((a, b) => (score(b) > score(a) ? b : a))
      pins.set(best, limit)
      tilePins.set(tile, { at: best, dm: limit })
      heap(z, best, limit)
    }
  }
  for (let i = 0; i < z.length; i++) z[i] = Math.min(highest[i], Math.max(lowest[i], z[i]))
  for (const [at, dm] of pins) z[at] = lowest[at] = highest[at] = dm
  easeCliffs(z, lowest, highest)

  return numbers.map(({ heights }, tile) =>
    // Samples beyond the world's edge stay 0.
    heights ? Uint16Array.from(samplesOf(tile), (at) => (inWorld(at) ? Math.round(z[at]) : 0)) : null,
  )
}

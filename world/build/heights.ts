// Heights of the whole world: one lattice, a sample for the centre of every 80-px square, in decimetres.
import { TILE_COLS, TILE_ROWS, WORLD_H, WORLD_W } from './frame.ts'
import type { TileInventory } from './inventory.ts'
import { nearestOnLine } from './lines.ts'
import { eachSpanOn } from './raster.ts'
import type { HeightStep } from './read.ts'

export const SAMPLES = 25
const PITCH = 80
const COLS = TILE_COLS * SAMPLES
const ROWS = TILE_ROWS * SAMPLES
const HIGHEST_DM = 4000
/** Between neighbouring samples: 7 m on 32 m of ground. */
const STEEPEST_DM = 70
const EASING_PASSES = 60

function apply(z: Float32Array, { kind, m, ramp, pts }: HeightStep) {
  const dm = m * 10
  if (kind === 'sample') {
    z[Math.floor(pts[1] / PITCH) * COLS + Math.floor(pts[0] / PITCH)] = dm
    return
  }
  const inside = new Set<number>()
  if (kind === 'level') {
    eachSpanOn([pts], PITCH, COLS, ROWS, (row, from, to) => {
      for (let col = from; col < to; col++) inside.add(row * COLS + col)
    })
  }
  const xs = pts.filter((_, i) => i % 2 === 0)
  const ys = pts.filter((_, i) => i % 2 === 1)
  const lastRow = Math.min(ROWS - 1, Math.floor((Math.max(...ys) + ramp) / PITCH))
  const lastCol = Math.min(COLS - 1, Math.floor((Math.max(...xs) + ramp) / PITCH))
  for (let row = Math.max(0, Math.floor((Math.min(...ys) - ramp) / PITCH)); row <= lastRow; row++) {
    for (let col = Math.max(0, Math.floor((Math.min(...xs) - ramp) / PITCH)); col <= lastCol; col++) {
      const at = row * COLS + col
      const distance = inside.has(at) ? 0 : nearestOnLine(pts, (col + 0.5) * PITCH, (row + 0.5) * PITCH, kind === 'level').distance
      if (distance < ramp || !distance) z[at] = dm + ((z[at] - dm) * distance) / (ramp || 1)
    }
  }
}

/** Where known heights meet across a tile's edge the ground would jump: pulls such neighbours together until it only slopes. */
function easeCliffs(z: Float32Array, lowest: Float32Array, highest: Float32Array) {
  const ease = (a: number, b: number) => {
    const step = z[b] - z[a]
    if (Math.abs(step) <= STEEPEST_DM) return
    const part = ((Math.abs(step) - STEEPEST_DM) / 2) * Math.sign(step)
    z[a] = Math.min(highest[a], Math.max(lowest[a], z[a] + part))
    z[b] = Math.min(highest[b], Math.max(lowest[b], z[b] - part))
  }
  for (let pass = 0; pass < EASING_PASSES; pass++) {
    // There and back, so that a slope grows to both sides alike.
    for (let i = 0; i < z.length; i++) {
      const at = pass % 2 ? z.length - 1 - i : i
      if (at % COLS < COLS - 1) ease(at, at + 1)
      if (at + COLS < z.length) ease(at, at + COLS)
    }
  }
}

/** The 625 samples of every tile that has a lattice, by tile number. */
export function raiseGround(steps: HeightStep[], inventory: TileInventory[]): (Uint16Array | null)[] {
  const z = new Float32Array(COLS * ROWS)
  for (const step of steps) apply(z, step)

  // A tile without a lattice lies at 0 m.
  const range = (limit: (tile: TileInventory) => number) =>
    z.map((_, i) => limit(inventory[Math.floor(i / COLS / SAMPLES) * TILE_COLS + Math.floor((i % COLS) / SAMPLES)]))
  const lowest = range(({ zMin = 0 }) => zMin)
  const highest = range(({ heights, zMax = HIGHEST_DM }) => (heights ? zMax : 0))
  for (let i = 0; i < z.length; i++) z[i] = Math.min(highest[i], Math.max(lowest[i], z[i]))
  easeCliffs(z, lowest, highest)

  return inventory.map(({ heights, zMin, zMax }, tile) => {
    if (!heights) return null
    const first = { col: (tile % TILE_COLS) * SAMPLES, row: Math.floor(tile / TILE_COLS) * SAMPLES }
    const samples = new Uint16Array(SAMPLES * SAMPLES)
    const inWorld: number[] = []
    for (let i = 0; i < samples.length; i++) {
      const col = first.col + (i % SAMPLES)
      const row = first.row + Math.floor(i / SAMPLES)
      // What lies beyond the world's edge stays 0.
      if (col * PITCH >= WORLD_W || row * PITCH >= WORLD_H) continue
      inWorld.push(i)
      samples[i] = Math.round(z[row * COLS + col])
    }
    // Where the lowest and the highest ground of a tile are known, some sample reaches them.
    const byHeight = inWorld.sort((a, b) => samples[a] - samples[b] || a - b)
    if (zMin !== undefined) samples[byHeight[0]] = zMin
    if (zMax !== undefined) samples[byHeight[byHeight.length - 1]] = zMax
    return samples
  })
}

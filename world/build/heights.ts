// Heights of the whole world: one lattice, a sample for the centre of every 80-px square, in decimetres.
import { TILE_COLS, TILE_ROWS, WORLD_H, WORLD_W } from './frame.ts'
import type { TileInventory } from './inventory.ts'
import { eachSpanOn } from './raster.ts'
import type { HeightStep } from './read.ts'

export const SAMPLES = 25
const PITCH = 80
const COLS = TILE_COLS * SAMPLES
const ROWS = TILE_ROWS * SAMPLES
/** Tiles without a lattice lie at 0 m; their neighbours come down to them over this many samples. */
const SHORE_SAMPLES = 8

function distanceToEdges(pts: number[], x: number, y: number, closed: boolean): number {
  let best = pts.length === 2 ? Math.hypot(x - pts[0], y - pts[1]) : Infinity
  for (let i = closed ? 0 : 2, j = closed ? pts.length - 2 : 0; i < pts.length; j = i, i += 2) {
    const dx = pts[i] - pts[j]
    const dy = pts[i + 1] - pts[j + 1]
    const t = Math.min(1, Math.max(0, ((x - pts[j]) * dx + (y - pts[j + 1]) * dy) / (dx * dx + dy * dy)))
    best = Math.min(best, Math.hypot(x - pts[j] - t * dx, y - pts[j + 1] - t * dy))
  }
  return best
}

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
      const distance = inside.has(at) ? 0 : distanceToEdges(pts, (col + 0.5) * PITCH, (row + 0.5) * PITCH, kind === 'level')
      if (distance < ramp || !distance) z[at] = dm + ((z[at] - dm) * distance) / (ramp || 1)
    }
  }
}

/** The 625 samples of every tile that has a lattice, by tile number. */
export function raiseGround(steps: HeightStep[], inventory: TileInventory[]): (Uint16Array | null)[] {
  const z = new Float32Array(COLS * ROWS)
  for (const step of steps) apply(z, step)

  // How many samples it is to the nearest tile without a lattice; the world goes on beyond its edges.
  const bare = (col: number, row: number) => {
    const tc = Math.floor(col / SAMPLES)
    const tr = Math.floor(row / SAMPLES)
    return tc >= 0 && tr >= 0 && tc < TILE_COLS && tr < TILE_ROWS && !inventory[tr * TILE_COLS + tc].heights
  }
  const shore = (col: number, row: number) => {
    for (let d = 1; d < SHORE_SAMPLES; d++) {
      for (const [dx, dy] of [
        [d, 0],
        [-d, 0],
        [0, d],
        [0, -d],
        [d, d],
        [d, -d],
        [-d, d],
        [-d, -d],
      ]) {
        if (bare(col + dx, row + dy)) return d / SHORE_SAMPLES
      }
    }
    return 1
  }

  return inventory.map(({ heights, zMin, zMax }, tile) => {
    if (!heights) return null
    const first = { col: (tile % TILE_COLS) * SAMPLES, row: Math.floor(tile / TILE_COLS) * SAMPLES }
    const samples = new Uint16Array(SAMPLES * SAMPLES)
    const inWorld: number[] = []
    for (let i = 0; i < samples.length; i++) {
      const col = first.col + (i % SAMPLES)
      const row = first.row + Math.floor(i / SAMPLES)
      if (col * PITCH >= WORLD_W || row * PITCH >= WORLD_H) continue
      inWorld.push(i)
      samples[i] = Math.min(zMax ?? 65535, Math.max(zMin ?? 0, Math.round(z[row * COLS + col] * shore(col, row))))
    }
    // Where the lowest and the highest ground of a tile are known, some sample reaches them.
    const byHeight = inWorld.sort((a, b) => samples[a] - samples[b] || a - b)
    if (zMin !== undefined) samples[byHeight[0]] = zMin
    if (zMax !== undefined) samples[byHeight[byHeight.length - 1]] = zMax
    return samples
  })
}

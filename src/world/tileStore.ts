// The tiles around the camera: near ones are loaded, far ones dropped. No query waits for a tile; where one is missing, there
// is open sea.
import type { WorldMeta } from './manifestTypes.ts'
import { decodeTile } from './tileFormat.ts'
import type { Lamp, TileIndex, TileRecord } from './tileTypes.ts'
import type { World } from './world.ts'

const LOAD_RADIUS = 3
const KEEP_RADIUS = 5
const UPDATES_PER_REQUEST = 3
/** One at most, since a phone takes 8 to 10 ms for a dense tile. */
const DECODES_PER_FRAME = 1
const FIRST_RETRY_MS = 2000
const LAST_RETRY_MS = 60_000
/** The longest wait before the tile under the camera is asked for again: without it the game stands still. */
const OWN_RETRY_MS = 4000

/** The 7 × 7 tiles around the camera, nearest first: a run can start as soon as the tile under the camera is there. */
const SURROUNDINGS = Array.from({ length: (2 * LOAD_RADIUS + 1) ** 2 }, (_, n) => ({
  dc: (n % (2 * LOAD_RADIUS + 1)) - LOAD_RADIUS,
  dr: Math.floor(n / (2 * LOAD_RADIUS + 1)) - LOAD_RADIUS,
})).sort((a, b) => a.dc ** 2 + a.dr ** 2 - (b.dc ** 2 + b.dr ** 2))

const NO_TILES: readonly TileRecord[] = Object.freeze([])

/** The loaded tiles from column c0 to c1 and row r0 to r1. */
interface Block {
  c0: number
  r0: number
  c1: number
  r1: number
  tiles: readonly TileRecord[]
}

export interface TileStore
  extends Pick<
    World,
    | 'ready'
    | 'update'
    | 'retryTiles'
    | 'ensureView'
    | 'visibleTiles'
    | 'loadTile'
    | 'tileResident'
    | 'groundKnown'
    | 'groundFailed'
    | 'lampsIn'
  > {
  /** The decoded tiles by tile number, row × columns + column. */
  readonly residents: readonly (TileRecord | null)[]
  /** How many tiles have arrived or gone so far. */
  changes: number
  /** How many tiles have been asked for so far. */
  requests: number
  /** Whether there is a file for the tile; false outside the grid. */
  exists(tc: number, tr: number): boolean
  residentTileAt(tc: number, tr: number): TileRecord | null
}

export function createTileStore(meta: WorldMeta, index: TileIndex): TileStore {
  const { tilePx, tileCols, tileRows } = meta
  const residents: (TileRecord | null)[] = new Array(tileCols * tileRows).fill(null)
  const pending = new Map<number, Promise<TileRecord | undefined>>()
  const failures = new Map<number, { waitMs: number; at: number }>()
  const views = new Map<number, Block>()
  const decoding = decodingTurns()
  let updates = 0

  const inGrid = (tc: number, tr: number) => tc >= 0 && tr >= 0 && tc < tileCols && tr < tileRows

  function put(number: number, tile: TileRecord | null) {
    residents[number] = tile
    const tc = number % tileCols
    const tr = Math.floor(number / tileCols)
    for (const [key, { c0, r0, c1, r1 }] of views) {
      if (tc >= c0 && tc <= c1 && tr >= r0 && tr <= r1) views.delete(key)
    }
    store.changes++
  }

  async function load(tc: number, tr: number, number: number): Promise<TileRecord | undefined> {
    try {
      const file = await index.load(tc, tr)
      if (typeof file?.rle !== 'string' || !(file.cols > 0 && file.rows > 0)) throw new Error('the answer is not a tile')
      await decoding.wait(tc, tr)
      const tile = decodeTile(tc, tr, file, meta.elevSamplesPerTile)
      put(number, tile)
      failures.delete(number)
      return tile
    } catch (error) {
      const failed = failures.get(number)
      if (!failed) console.warn(`[world2d] tile ${tc}_${tr} failed`, error)
      const waitMs = failed ? Math.min(LAST_RETRY_MS, 2 * failed.waitMs) : FIRST_RETRY_MS
      failures.set(number, { waitMs, at: performance.now() })
    }
  }

  const store: TileStore = {
    residents,
    changes: 0,
    requests: 0,
    exists: (tc, tr) => inGrid(tc, tr) && index.has(tc, tr),
    residentTileAt: (tc, tr) => (inGrid(tc, tr) ? residents[tr * tileCols + tc] : null),

    loadTile(tc, tr) {
      if (!inGrid(tc, tr)) return null
      const number = tr * tileCols + tc
      const known = residents[number] ?? pending.get(number)
      if (known) return known
      if (!index.has(tc, tr)) return null
      store.requests++
      const loading = load(tc, tr, number).finally(() => pending.delete(number))
      pending.set(number, loading)
      return loading
    },

    update(x, y) {
      updates++
      const c = Math.trunc(x / tilePx)
      const r = Math.trunc(y / tilePx)
      decoding.moveTo(c, r)
      for (const { dc, dr } of SURROUNDINGS) {
        const tc = c + dc
        const tr = r + dr
        if (!inGrid(tc, tr)) continue
        const number = tr * tileCols + tc
        if (residents[number] || pending.has(number) || !index.has(tc, tr)) continue
        const failed = failures.get(number)
        const longestWaitMs = dc || dr ? LAST_RETRY_MS : OWN_RETRY_MS
        if (failed && performance.now() < failed.at + Math.min(failed.waitMs, longestWaitMs)) continue
        // Each request takes a little of the frame's time, and seven tiles come near at once. Only neighbours are urgent.
        const urgent = Math.max(Math.abs(dc), Math.abs(dr)) <= 1
        if (!urgent && updates % UPDATES_PER_REQUEST) break
        store.loadTile(tc, tr)
        if (!urgent) break
      }
      for (let number = 0; number < residents.length; number++) {
        const tile = residents[number]
        if (tile && (Math.abs(tile.tc - c) > KEEP_RADIUS || Math.abs(tile.tr - r) > KEEP_RADIUS)) put(number, null)
      }
    },

    retryTiles() {
      for (const failed of failures.values()) Object.assign(failed, { waitMs: FIRST_RETRY_MS, at: Number.NEGATIVE_INFINITY })
    },

    ensureView(x0, y0, x1, y1, margin = 1) {
      const places: { tc: number; tr: number; far: number }[] = []
      const c = (x0 + x1) / 2 / tilePx - 0.5
      const r = (y0 + y1) / 2 / tilePx - 0.5
      const lastCol = Math.min(tileCols - 1, Math.trunc(x1 / tilePx) + margin)
      const lastRow = Math.min(tileRows - 1, Math.trunc(y1 / tilePx) + margin)
      for (let tr = Math.max(0, Math.trunc(y0 / tilePx) - margin); tr <= lastRow; tr++) {
        for (let tc = Math.max(0, Math.trunc(x0 / tilePx) - margin); tc <= lastCol; tc++) {
          places.push({ tc, tr, far: Math.hypot(tc - c, tr - r) })
        }
      }
      places.sort((a, b) => a.far - b.far)
      return Promise.all(places.map(({ tc, tr }) => store.loadTile(tc, tr)).filter((tile) => tile instanceof Promise))
    },

    ready: (x, y, w = 2000, h = 2000) => store.ensureView(x - w / 2, y - h / 2, x + w / 2, y + h / 2, 1),

    visibleTiles(x0, y0, x1, y1) {
      const c0 = Math.max(0, Math.trunc(x0 / tilePx))
      const r0 = Math.max(0, Math.trunc(y0 / tilePx))
      const c1 = Math.min(tileCols - 1, Math.trunc(x1 / tilePx))
      const r1 = Math.min(tileRows - 1, Math.trunc(y1 / tilePx))
      if (!(c0 <= c1 && r0 <= r1)) return NO_TILES
      const key = ((r0 * tileCols + c0) * tileRows + r1) * tileCols + c1
      let block = views.get(key)
      if (!block) {
        const tiles: TileRecord[] = []
        for (let tr = r0; tr <= r1; tr++) {
          for (let tc = c0; tc <= c1; tc++) {
            const tile = residents[tr * tileCols + tc]
            if (tile) tiles.push(tile)
          }
        }
        block = { c0, r0, c1, r1, tiles }
        views.set(key, block)
      }
      return block.tiles
    },

    tileResident: (x, y) => x < meta.W && y < meta.H && store.residentTileAt(Math.floor(x / tilePx), Math.floor(y / tilePx)) !== null,
    groundKnown: (x, y) =>
      store.tileResident(x, y) || x >= meta.W || y >= meta.H || !store.exists(Math.floor(x / tilePx), Math.floor(y / tilePx)),

    groundFailed: (x, y) => (failures.get(Math.floor(y / tilePx) * tileCols + Math.floor(x / tilePx))?.waitMs ?? 0) > 2 * FIRST_RETRY_MS,

    lampsIn(rect, pad = 0) {
      const x0 = rect.x0 - pad
      const y0 = rect.y0 - pad
      const x1 = rect.x1 + pad
      const y1 = rect.y1 + pad
      const found: Lamp[] = []
      for (const tile of store.visibleTiles(x0, y0, x1, y1)) {
        for (const lamp of tile.lamps) {
          if (lamp.x >= x0 && lamp.x <= x1 && lamp.y >= y0 && lamp.y <= y1) found.push(lamp)
        }
      }
      return found
    },
  }
  return store
}

/**
 * Has one tile decoded per frame, the nearest to the camera first, so that many arrivals at once don't hold up the
 * picture. Without a page there are no frames to wait for.
 */
function decodingTurns() {
  const waiting: { tc: number; tr: number; go: () => void }[] = []
  let c = 0
  let r = 0
  const farness = (tile: { tc: number; tr: number }) => (tile.tc - c) ** 2 + (tile.tr - r) ** 2
  const nextFrame = (run: () => void) => {
    if (typeof requestAnimationFrame === 'function') requestAnimationFrame(run)
    else queueMicrotask(run)
  }

  function callNearest() {
    waiting.sort((a, b) => farness(a) - farness(b))
    for (const { go } of waiting.splice(0, DECODES_PER_FRAME)) go()
    if (waiting.length) nextFrame(callNearest)
  }

  return {
    moveTo(tc: number, tr: number) {
      c = tc
      r = tr
    },
    wait: (tc: number, tr: number) =>
      new Promise<void>((go) => {
        if (waiting.push({ tc, tr, go }) === 1) nextFrame(callNearest)
      }),
  }
}

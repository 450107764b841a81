// Draws a map of the built world, or of a part: the ground that vehicles feel, and everything that stands on it.
import { mkdirSync } from 'node:fs'
import { dirname, resolve } from 'node:path'
import { parseArgs } from 'node:util'
import { pointAlong } from '../../src/basics/route.ts'
import { Surface } from '../../src/world/enums.ts'
import type { Box, FlatPoints, TileRecord } from '../../src/world/tileTypes.ts'
import { boxOfRegion } from './atlas/regions.ts'
import { CELL, TILE_COLS, TILE_PX, TILE_ROWS, WORLD_H, WORLD_W } from './frame.ts'
import { readBuiltManifest, readBuiltTile } from './output.ts'

const groundInk: Record<Surface, readonly [red: number, green: number, blue: number]> = {
  [Surface.WATER]: [120, 180, 214],
  [Surface.LAND]: [190, 206, 160],
  [Surface.BEACH]: [240, 220, 160],
  [Surface.ROAD]: [96, 98, 108],
  [Surface.PASEO]: [205, 150, 170],
  [Surface.BRIDGE]: [150, 90, 60],
  [Surface.ACERA]: [214, 210, 204],
  [Surface.BOULEVARD]: [226, 170, 120],
  [Surface.BARRO]: [160, 116, 76],
  [Surface.GRAVEL]: [150, 146, 130],
  [Surface.MALECON]: [230, 190, 200],
}
const [black, white, red, blue, green, violet] = ['#14141a', '#fff', '#d01e28', '#1e3cc8', '#1e7832', '#9628a0']
const signInk: Record<string, string> = { alto: red, bus: blue, banca: '#6e3c14' }

const SAMPLE_CELLS = 20
const HIGHEST_DM = 2500
/** The brightness of a height. Higher ground is lighter, and every 10 m there is a dark line. */
const lightAt = (dm: number) => (0.35 + 0.65 * Math.min(1, Math.sqrt(dm / HIGHEST_DM))) * (dm > 8 && dm % 100 < 8 ? 0.8 : 1)

interface MapOptions {
  box: Box
  width: number
  out: string
  heights: boolean
}

const TALLEST_PX = 4000

export function readMapOptions(args: string[]): MapOptions {
  const { region, width, out, heights } = parseArgs({
    args,
    options: {
      /** The part to draw: a region's name, tiles such as 31_10 or 30_9-31_10, or the corners x0,y0,x1,y1. */
      region: { type: 'string', default: `0,0,${WORLD_W},${WORLD_H}` },
      width: { type: 'string', default: '1600' },
      out: { type: 'string', default: '.cache/world/map.png' },
      heights: { type: 'boolean', default: false },
    },
  }).values
  const corners = region.split(',').map(Number)
  const given = corners.length === 4 ? { x0: corners[0], y0: corners[1], x1: corners[2], y1: corners[3] } : boxOfRegion(region)
  const box = {
    x0: Math.max(0, given.x0),
    y0: Math.max(0, given.y0),
    x1: Math.min(WORLD_W, given.x1),
    y1: Math.min(WORLD_H, given.y1),
  }
  if (!(box.x0 < box.x1 && box.y0 < box.y1)) throw new Error('--region takes four numbers, x0,y0,x1,y1, the north-west corner first')
  return { box, width: Math.min(Number(width), Math.round((TALLEST_PX * (box.x1 - box.x0)) / (box.y1 - box.y0))), out, heights }
}

/** Paints the ground. The result has three bytes per px. */
function paintGround(tiles: TileRecord[], { x0, y0 }: Box, scale: number, width: number, height: number, heights: boolean): Uint8Array {
  const pixels = new Uint8Array(width * height * 3)
  const first = (px: number, from: number) => Math.max(0, Math.ceil((px - from) * scale - 0.5))
  for (const { x: left, y: top, cols, rows, grid, z, zCols } of tiles) {
    for (let y = first(top, y0); y < Math.min(height, first(top + rows * CELL, y0)); y++) {
      const row = Math.floor((y0 + (y + 0.5) / scale - top) / CELL)
      for (let x = first(left, x0); x < Math.min(width, first(left + cols * CELL, x0)); x++) {
        const col = Math.floor((x0 + (x + 0.5) / scale - left) / CELL)
        const light = heights ? lightAt(z?.[Math.floor(row / SAMPLE_CELLS) * zCols + Math.floor(col / SAMPLE_CELLS)] ?? 0) : 1
        const ink = groundInk[grid[row * cols + col] as Surface]
        for (let i = 0; i < 3; i++) pixels[(y * width + x) * 3 + i] = ink[i] * light
      }
    }
  }
  return pixels
}

const escaped = (text: string) => text.replace(/[&<]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** Draws everything on the ground, as SVG elements. */
function drawThings(tiles: TileRecord[], { x0: west, y0: north }: Box, scale: number): string {
  const drawn: string[] = []
  const px = (x: number) => Math.round((x - west) * scale * 10) / 10
  const py = (y: number) => Math.round((y - north) * scale * 10) / 10
  const path = (pts: FlatPoints) => pts.map((value, i) => (i % 2 ? py(value) : px(value))).join(' ')
  const trace = (pts: FlatPoints, ink: string, dash = 0) =>
    drawn.push(`<polyline points="${path(pts)}" stroke="${ink}" stroke-dasharray="${dash || 'none'}"/>`)
  const ring = (pts: FlatPoints, ink: string, fill = 'none') =>
    drawn.push(`<polygon points="${path(pts)}" stroke="${ink}" fill="${fill}"/>`)
  const disc = (x: number, y: number, r: number, ink: string, opacity = 1) =>
    drawn.push(`<circle cx="${px(x)}" cy="${py(y)}" r="${r}" fill="${ink}" opacity="${opacity}"/>`)
  const write = (text: string, x: number, y: number, ink: string, where = '') =>
    drawn.push(`<text x="${px(x)}" y="${py(y)}" fill="${ink}" ${where}>${escaped(text)}</text>`)

  const manifest = readBuiltManifest()
  // Small things are left out of small maps, where they would look like dirt.
  const near = scale > 0.15
  const names = new Map<string, { x: number; y: number }[]>()
  for (const tile of tiles) {
    if (near) {
      for (const { pts, color } of tile.buildings) ring(pts, scale > 0.3 ? black : 'none', color)
      for (const { x, y, r } of tile.mangroves) disc(x, y, r * scale, '#3c825a', 0.7)
      for (const { x, y, s } of tile.trees) disc(x, y, 9 * s * scale, green, 0.8)
      for (const { x, y } of tile.palms) disc(x, y, Math.max(1, 5 * scale), '#5aaa3c')
      for (const { x, y } of tile.lamps) disc(x, y, Math.max(1, 3 * scale), '#ffdc3c')
    }
    for (const { pts } of tile.rails) trace(pts, black, 4)
    for (const { pts } of tile.medians) trace(pts, green)
    for (const road of tile.roads) {
      if (road.elev) trace(road.pts, red)
      else if (scale > 0.1) trace(road.pts, white, 6)
      else trace(road.pts, black)
      const text = road.name ?? road.ref
      if (scale < 0.1 || !text) continue
      // A name stands at the middle of each of its roads, but not again within 300 px on the map.
      const place = pointAlong(road, road.len / 2)
      const before = names.get(text) ?? []
      if (before.some(({ x, y }) => Math.hypot(place.x - x, place.y - y) * scale < 300)) continue
      names.set(text, [...before, place])
    }
  }

  // These are the outlines that the game draws. On the map one can see where they differ from the ground.
  for (const pts of manifest.landPolys ?? []) ring(pts, '#788250')
  for (const pts of manifest.waters ?? []) ring(pts, blue)
  for (const pts of manifest.beaches ?? []) ring(pts, '#be8c28')
  for (const { route } of manifest.ferries ?? []) trace(route, blue, 5)
  for (const { pts } of manifest.kioskPaths ?? []) trace(pts, red)
  for (const { x0, y0, y1, tone } of manifest.districts) trace([x0 + 4, y0, x0 + 4, y1], tone, 8)
  for (const { pts } of manifest.surfaceStyles ?? []) ring(pts, violet)
  if (near) {
    for (const { poly, x0, y0, id } of manifest.parcels ?? []) {
      ring(poly, green)
      if (scale > 0.8) write(id, x0, y0, green, 'dx="3" dy="12"')
    }
    for (const { x, y } of manifest.pois ?? []) disc(x, y, 2, violet)
    for (const { x, y, kind, ang } of manifest.signs ?? []) {
      disc(x, y, 3, signInk[kind] ?? black)
      // A line shows the sign's direction.
      trace([x, y, x + (9 / scale) * Math.cos(ang), y + (9 / scale) * Math.sin(ang)], signInk[kind] ?? black)
    }
  }
  for (const { x, y, r = 24 } of manifest.attractions ?? []) disc(x, y, r * scale, violet, 0.5)
  for (const [text, places] of names) for (const { x, y } of places) write(text, x, y, black, 'dy="4" text-anchor="middle"')
  for (const { x, y, id, ink } of [
    ...manifest.landmarks.map((landmark) => ({ ...landmark, ink: landmark.type === 'kiosk' ? red : violet })),
    ...manifest.customers.map((customer) => ({ ...customer, ink: blue })),
  ]) {
    disc(x, y, 4, ink)
    write(id, x, y, ink, 'dx="7" dy="4"')
  }
  for (const { x, y, tc, tr } of tiles) {
    trace([x, y + TILE_PX, x, y, x + TILE_PX, y], black, 2)
    // Small maps only have the tiles' numbers along their edges.
    const text = TILE_PX * scale > 90 ? `${tc}_${tr}` : tr === 0 ? `${tc}` : tc === 0 ? `${tr}` : ''
    if (text) write(text, x, y, black, 'dx="4" dy="14"')
  }
  return drawn.join('')
}

/** Draws the map in the browser that the setting CHROMIUM names. */
export async function drawMap({ box, width, out, heights }: MapOptions) {
  const scale = width / (box.x1 - box.x0)
  const height = Math.round((box.y1 - box.y0) * scale)
  const tiles: TileRecord[] = []
  for (let tr = Math.floor(box.y0 / TILE_PX); tr < TILE_ROWS && tr * TILE_PX < box.y1; tr++) {
    for (let tc = Math.floor(box.x0 / TILE_PX); tc < TILE_COLS && tc * TILE_PX < box.x1; tc++) tiles.push(readBuiltTile(tc, tr))
  }
  const { chromium } = await import('playwright-core')
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  const page = await browser.newPage({ viewport: { width, height } })
  await page.setContent(`<style>
      body { margin: 0 } canvas, svg { position: absolute }
      svg { fill: none } text { font: 12px sans-serif; stroke: #fff; stroke-width: 3px; paint-order: stroke }
    </style>
    <canvas width="${width}" height="${height}"></canvas>
    <svg width="${width}" height="${height}">${drawThings(tiles, box, scale)}</svg>`)
  const ground = Buffer.from(paintGround(tiles, box, scale, width, height, heights)).toString('base64')
  await page.evaluate((colours) => {
    const canvas = document.querySelector('canvas')!
    const image = new ImageData(canvas.width, canvas.height)
    const bytes = atob(colours)
    for (let i = 0; i < image.data.length; i++) image.data[i] = i % 4 < 3 ? bytes.charCodeAt(Math.floor(i / 4) * 3 + (i % 4)) : 255
    canvas.getContext('2d')!.putImageData(image, 0, 0)
  }, ground)
  mkdirSync(dirname(resolve(out)), { recursive: true })
  await page.screenshot({ path: out })
  await browser.close()
  console.log(`${resolve(out)}: ${width} × ${height}, 1 px is ${(1 / scale).toFixed(1)} px of the world.`)
}

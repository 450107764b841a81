// Draws the built world, or a part of it, as it is felt: the class grid with everything that stands on it.
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname, resolve } from 'node:path'
import { Surface } from '../../src/world/enums.ts'
import type { FlatPoints, TileRecord } from '../../src/world/tileTypes.ts'
import { CELL, TILE_COLS, TILE_PX, TILE_ROWS, WORLD_H, WORLD_W } from './frame.ts'
import { readBuiltManifest, readBuiltTile } from './output.ts'
import { disc, encodePng, type Ink, line, makePicture, polygon, textWidth, write } from './picture.ts'
import { boxOfRegion } from './regions.ts'

const groundInk: Record<Surface, Ink> = {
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
const black: Ink = [20, 20, 26]
const white: Ink = [255, 255, 255]
const red: Ink = [208, 30, 40]
const blue: Ink = [30, 60, 200]
const green: Ink = [30, 120, 50]
const violet: Ink = [150, 40, 160]
const signInk: Record<string, Ink> = { alto: red, bus: blue, banca: [110, 60, 20] }

const SAMPLE_CELLS = 20
const HIGHEST_DM = 2500
const shade = (ink: Ink, dm: number): number[] => {
  const light = 0.35 + 0.65 * Math.min(1, Math.sqrt(dm / HIGHEST_DM))
  return ink.map((value) => value * (dm > 8 && dm % 100 < 8 ? light * 0.8 : light))
}

const inkOf = (colour: string): Ink => [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16)) as unknown as Ink

interface MapOptions {
  region: [x0: number, y0: number, x1: number, y1: number]
  width: number
  out: string
  /** Shades the ground by its height, lighter upwards, with a line every 10 m. */
  heights: boolean
}

const TALLEST_PX = 4000

function cornersOf(region: string): MapOptions['region'] {
  const { x0, y0, x1, y1 } = boxOfRegion(region)
  return [x0, y0, x1, y1]
}

export function readMapOptions(args: string[]): MapOptions {
  const options: MapOptions = { region: [0, 0, WORLD_W, WORLD_H], width: 1600, out: '.cache/world/map.png', heights: false }
  const rest = args.filter((arg) => arg !== '--heights')
  options.heights = rest.length < args.length
  for (let i = 0; i < rest.length; i += 2) {
    const [name, value] = rest.slice(i, i + 2)
    if (name === '--region')
      options.region = /^[\d,.-]+$/.test(value) ? (value.split(',').map(Number) as MapOptions['region']) : cornersOf(value)
    else if (name === '--width') options.width = Number(value)
    else if (name === '--out') options.out = value
    else
      throw new Error(
        `"${name}" is not an option of the map: --region x0,y0,x1,y1 (or a region's name) --width pixels --out file.png --heights`,
      )
  }
  const [x0, y0, x1, y1] = options.region
  options.region = [Math.max(0, x0), Math.max(0, y0), Math.min(WORLD_W, x1), Math.min(WORLD_H, y1)]
  options.width = Math.min(options.width, Math.round((TALLEST_PX * (x1 - x0)) / (y1 - y0)))
  if (!(x0 < x1 && y0 < y1)) throw new Error('--region takes four numbers, x0,y0,x1,y1, the north-west corner first')
  return options
}

export function drawMap({ region: [x0, y0, x1, y1], width, out, heights }: MapOptions) {
  const scale = width / (x1 - x0)
  const picture = makePicture(width, Math.round((y1 - y0) * scale))
  const px = (x: number) => (x - x0) * scale
  const py = (y: number) => (y - y0) * scale
  const onMap = (pts: FlatPoints) => pts.map((value, i) => (i % 2 ? py(value) : px(value)))
  const trace = (pts: FlatPoints, ink: Ink, dash = 0, closed = false) => {
    const p = onMap(pts)
    for (let i = 2; i < p.length; i += 2) line(picture, p[i - 2], p[i - 1], p[i], p[i + 1], ink, dash)
    if (closed) line(picture, p[p.length - 2], p[p.length - 1], p[0], p[1], ink, dash)
  }

  const tiles: TileRecord[] = []
  for (let tr = Math.max(0, Math.floor(y0 / TILE_PX)); tr < TILE_ROWS && tr * TILE_PX < y1; tr++) {
    for (let tc = Math.max(0, Math.floor(x0 / TILE_PX)); tc < TILE_COLS && tc * TILE_PX < x1; tc++) tiles.push(readBuiltTile(tc, tr))
  }
  for (const tile of tiles) {
    const right = Math.min(px(tile.x + tile.cols * CELL), width)
    const bottom = Math.min(py(tile.y + tile.rows * CELL), picture.height)
    for (let y = Math.max(0, Math.ceil(py(tile.y) - 0.5)); y < bottom - 0.5; y++) {
      const row = Math.floor((y0 + (y + 0.5) / scale - tile.y) / CELL)
      for (let x = Math.max(0, Math.ceil(px(tile.x) - 0.5)); x < right - 0.5; x++) {
        const col = Math.floor((x0 + (x + 0.5) / scale - tile.x) / CELL)
        const ink = groundInk[tile.grid[row * tile.cols + col] as Surface]
        const dm = heights ? (tile.z?.[Math.floor(row / SAMPLE_CELLS) * tile.zCols + Math.floor(col / SAMPLE_CELLS)] ?? 0) : undefined
        picture.pixels.set(dm === undefined ? ink : shade(ink, dm), (y * width + x) * 3)
      }
    }
  }

  const manifest = readBuiltManifest()
  // Small things would only make a small map dirty.
  const near = scale > 0.15
  const names = new Map<string, { x: number; y: number }[]>()
  for (const tile of tiles) {
    if (near) {
      for (const { pts, color } of tile.buildings) {
        polygon(picture, onMap(pts), inkOf(color))
        if (scale > 0.3) trace(pts, black, 0, true)
      }
      for (const { x, y, r } of tile.mangroves) disc(picture, px(x), py(y), r * scale, [60, 130, 90], 0.7)
      for (const { x, y, s } of tile.trees) disc(picture, px(x), py(y), 9 * s * scale, green, 0.8)
      for (const { x, y } of tile.palms) disc(picture, px(x), py(y), Math.max(1, 5 * scale), [90, 170, 60])
      for (const { x, y } of tile.lamps) disc(picture, px(x), py(y), Math.max(1, 3 * scale), [255, 220, 60])
    }
    for (const { pts } of tile.rails) trace(pts, black, 4)
    for (const { pts } of tile.medians) trace(pts, green)
    for (const road of tile.roads) {
      if (road.elev) trace(road.pts, red)
      else if (scale > 0.1) trace(road.pts, white, 6)
      else trace(road.pts, black)
      if (scale < 0.1 || !(road.name || road.ref)) continue
      // Halfway along, and once for each stretch of a name.
      const half = road.cum.findIndex((s) => s >= road.len / 2)
      const t = (road.len / 2 - road.cum[half - 1]) / (road.cum[half] - road.cum[half - 1])
      const x = px(road.pts[half * 2 - 2] + t * (road.pts[half * 2] - road.pts[half * 2 - 2]))
      const y = py(road.pts[half * 2 - 1] + t * (road.pts[half * 2 + 1] - road.pts[half * 2 - 1]))
      const text = road.name ?? road.ref ?? ''
      const before = names.get(text) ?? []
      if (before.some((place) => Math.hypot(place.x - x, place.y - y) < 300)) continue
      names.set(text, [...before, { x, y }])
      write(picture, text, Math.round(x - textWidth(text) / 2), Math.round(y - 5), black, white)
    }
  }

  // The shapes that the game draws, so that the eye finds where they leave the ground.
  for (const pts of manifest.landPolys ?? []) trace(pts, [120, 130, 90], 0, true)
  for (const pts of manifest.waters ?? []) trace(pts, blue, 0, true)
  for (const pts of manifest.beaches ?? []) trace(pts, [190, 140, 40], 0, true)
  for (const { route } of manifest.ferries ?? []) trace(route, blue, 5)
  for (const { pts } of manifest.kioskPaths ?? []) trace(pts, red)
  for (const district of manifest.districts) trace([district.x0 + 4, district.y0, district.x0 + 4, district.y1], inkOf(district.tone), 8)

  for (const { pts } of manifest.surfaceStyles ?? []) trace(pts, violet, 0, true)
  for (const { poly, x0, y0, id } of near ? (manifest.parcels ?? []) : []) {
    trace(poly, green, 0, true)
    if (scale > 0.8) write(picture, id, Math.round(px(x0)) + 3, Math.round(py(y0)) + 3, green, white)
  }
  for (const { x, y } of near ? (manifest.pois ?? []) : []) disc(picture, px(x), py(y), 2, violet)
  for (const { x, y, kind, ang } of near ? (manifest.signs ?? []) : []) {
    const ink = signInk[kind] ?? black
    disc(picture, px(x), py(y), 3, ink)
    // Where it looks.
    line(picture, px(x), py(y), px(x) + 9 * Math.cos(ang), py(y) + 9 * Math.sin(ang), ink)
  }

  const label = (x: number, y: number, text: string, ink: Ink) => {
    disc(picture, px(x), py(y), 4, ink)
    write(picture, text, Math.round(px(x) + 7), Math.round(py(y) - 5), ink, white)
  }
  for (const { x, y, id, type } of manifest.landmarks) label(x, y, id, type === 'kiosk' ? red : violet)
  for (const { x, y, id } of manifest.customers) label(x, y, id, blue)
  for (const { x, y, r } of manifest.attractions ?? []) disc(picture, px(x), py(y), (r ?? 24) * scale, violet, 0.5)

  for (const tile of tiles) {
    trace([tile.x, tile.y + TILE_PX, tile.x, tile.y, tile.x + TILE_PX, tile.y], black, 2)
    // On a small map the numbers along the edges have to do.
    const roomy = TILE_PX * scale > 90
    const text = roomy ? `${tile.tc}_${tile.tr}` : tile.tr === 0 ? `${tile.tc}` : tile.tc === 0 ? `${tile.tr}` : ''
    write(picture, text, Math.round(px(tile.x)) + 4, Math.round(py(tile.y)) + 4, black)
  }

  mkdirSync(dirname(resolve(out)), { recursive: true })
  writeFileSync(out, encodePng(picture))
  console.log(`${resolve(out)}: ${width} × ${picture.height}, 1 px is ${(1 / scale).toFixed(1)} px of the world.`)
}

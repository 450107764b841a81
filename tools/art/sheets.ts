// Runs in the page of `npm run art`: draws all things of one kind beside a row of houses.
import type { Weather } from '../../src/assets/weathers.ts'
import { state } from '../../src/game/state.ts'
import { drawBuilding } from '../../src/render/c2d/buildings.ts'
import { type Ctx, drawing } from '../../src/render/c2d/drawing.ts'
import { blendWeatherPalette } from '../../src/render/c2d/palettes.ts'
import { createWorld } from '../../src/world/createWorld.ts'
import { setWorld } from '../../src/world/current.ts'
import { decodeManifest, type ManifestFile } from '../../src/world/manifestFormat.ts'
import manifestFile from '../../src/world/tiles/manifest.json'
import type { TileBuilding } from '../../src/world/tileTypes.ts'
import { type Kind, kindsOfThings, type Thing } from './things.ts'

const manifest = decodeManifest(manifestFile as unknown as ManifestFile)
const kinds = kindsOfThings(manifest.landmarks.filter(({ type, marine }) => marine || type === 'stadium' || type === 'lighthouse'))

const houses = [
  ['#e85d75', '#a4573c', 44],
  ['#6fbf99', '#2e7d44', 30],
  ['#f4e7b8', '#3a3540', 44],
  ['#8fc1e3', '#e07a2c', 16],
  ['#c084d6', '#a4573c', 30],
] as const

function drawHouses() {
  let x = 0
  for (const [color, roof, w] of houses) {
    const aabb = { x0: x, y0: 0, x1: x + w, y1: 40 }
    drawBuilding({ pts: [x, 0, x + w, 0, x + w, 40, x, 40], aabb, color, roof, wnd: 1 } as unknown as TileBuilding)
    x += w + 4
  }
}

/** Hides all texts, and the boxes under them: a name's painter first measures its text, then fills a box. */
function hideNames(ctx: Ctx) {
  let measured = false
  const { fill, measureText } = ctx
  ctx.fillText = () => {}
  ctx.measureText = (text) => {
    measured = true
    return measureText.call(ctx, text)
  }
  ctx.fill = (...args: unknown[]) => {
    if (!measured) fill.apply(ctx, args as [Path2D])
    measured = false
  }
}

/** Screen px per world px, as on a phone. Each thing is also shown at twice that size. */
const ZOOM = 2.2

const WIDTH = 1980
const HEIGHT = 1500

function sheets(kind: string, weather: Weather, named: boolean): string[] {
  const { w, h, things } = kinds[kind]
  const all = things()
  const columns = Math.floor(WIDTH / (3 * w * ZOOM))
  const onPage = columns * Math.floor(HEIGHT / (2 * h * ZOOM))
  return Array.from({ length: Math.ceil(all.length / onPage) }, (_, page) =>
    sheet(kinds[kind], columns, all.slice(page * onPage, (page + 1) * onPage), weather, named),
  )
}

function sheet({ w, h, below, ground }: Kind, columns: number, all: Thing[], weather: Weather, named: boolean): string {
  const canvas = document.createElement('canvas')
  const width = w * 3 * ZOOM
  const height = h * 2 * ZOOM
  const top = 50 * ZOOM
  canvas.width = Math.min(columns, all.length) * width
  canvas.height = Math.ceil(all.length / columns) * height + top
  const ctx = canvas.getContext('2d')!
  drawing.currentContext = ctx
  state.weather = weather
  ctx.fillStyle = ground
  ctx.fillRect(0, 0, canvas.width, canvas.height)
  ctx.setTransform(ZOOM, 0, 0, ZOOM, 5, 5)
  drawHouses()
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  const { fillText } = ctx
  if (!named) hideNames(ctx)
  for (const [i, { name, draw }] of all.entries()) {
    const x = (i % columns) * width
    const y = Math.floor(i / columns) * height + top
    for (const [scale, left] of [
      [ZOOM, 0],
      [2 * ZOOM, w],
    ]) {
      ctx.save()
      ctx.beginPath()
      ctx.rect(x + left * ZOOM, y, w * scale, height)
      ctx.clip()
      ctx.setTransform(scale, 0, 0, scale, x + left * ZOOM + (w * scale) / 2, y + height / 2 + below * scale)
      draw()
      ctx.restore()
    }
    ctx.strokeStyle = 'rgba(0,0,0,0.2)'
    ctx.lineWidth = 1
    ctx.strokeRect(x, y, width, height)
    ctx.fillStyle = '#000'
    ctx.font = '14px monospace'
    ctx.textAlign = 'left'
    fillText.call(ctx, named ? name : String(i + 1), x + 6, y + 18)
  }
  ctx.fillStyle = blendWeatherPalette().tint
  ctx.fillRect(0, 0, canvas.width, canvas.height)
  return canvas.toDataURL('image/png')
}

setWorld(createWorld(manifest, {} as Parameters<typeof createWorld>[1]))
Object.assign(globalThis, { artSheets: { kinds: Object.keys(kinds), sheets } })

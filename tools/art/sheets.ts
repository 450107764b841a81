// Runs in the page of `npm run art`: draws one kind of thing, all of it, beside a row of houses.
import { landmarks } from '../../src/assets/landmarks.ts'
import { state } from '../../src/game/state.ts'
import { drawBuilding } from '../../src/render/c2d/buildings.ts'
import { type Ctx, drawing } from '../../src/render/c2d/drawing.ts'
import { drawLandmark } from '../../src/render/c2d/landmarks/landmarks.ts'
import { blendWeatherPalette } from '../../src/render/c2d/palettes.ts'
import { createWorld } from '../../src/world/createWorld.ts'
import { setWorld } from '../../src/world/current.ts'
import type { Landmark } from '../../src/world/manifestTypes.ts'
import manifest from '../../src/world/tiles/manifest.json'
import type { TileBuilding } from '../../src/world/tileTypes.ts'

/** Draws at (0, 0), in world px. */
interface Thing {
  name: string
  draw: () => void
}

interface Kind {
  /** Room for each thing, in world px, and how far below its middle the thing's point lies. */
  w: number
  h: number
  below: number
  ground: string
  things: () => Thing[]
}

const sand = '#cfb27c'

const kinds: Record<string, Kind> = {
  landmarks: {
    w: 100,
    h: 110,
    below: 6,
    ground: sand,
    things: () =>
      Object.keys(landmarks).map((name) => ({
        name,
        draw: () => drawLandmark({ id: name, name: 'Hotel Las Brisas', x: 0, y: 0, type: name, district: '' } as Landmark),
      })),
  },
}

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

/** Pills shrink to nothing around texts that aren't written. */
function hideNames(ctx: Ctx) {
  ctx.fillText = () => {}
  ctx.measureText = () => ({ width: -Number(/(\d+(\.\d+)?)px/.exec(ctx.font)?.[1]) }) as TextMetrics
}

/** Screen px for one world px on a phone; each thing also stands there at twice the size. */
const ZOOM = 2.2

function sheet(kind: string, weather: string, named: boolean): string {
  const { w, h, below, ground, things } = kinds[kind]
  const all = things()
  const columns = Math.max(1, Math.floor(1800 / (w * ZOOM * 3)))
  const rows = Math.ceil(all.length / columns)
  const canvas = document.createElement('canvas')
  canvas.width = columns * w * 3 * ZOOM
  canvas.height = (rows * h * 2 + 50) * ZOOM
  const ctx = canvas.getContext('2d')!
  drawing.currentContext = ctx
  state.weather = weather
  ctx.fillStyle = ground
  ctx.fillRect(0, 0, canvas.width, canvas.height)
  ctx.setTransform(ZOOM, 0, 0, ZOOM, 5, 5)
  drawHouses()
  if (!named) hideNames(ctx)
  for (const [i, { name, draw }] of all.entries()) {
    const x = (i % columns) * w * 3 * ZOOM
    const y = (Math.floor(i / columns) * h * 2 + 50) * ZOOM
    for (const [scale, left] of [
      [ZOOM, 0],
      [2 * ZOOM, w],
    ]) {
      ctx.setTransform(scale, 0, 0, scale, x + left * ZOOM + (w * scale) / 2, y + h * ZOOM + below * scale)
      ctx.save()
      draw()
      ctx.restore()
    }
    ctx.setTransform(1, 0, 0, 1, 0, 0)
    ctx.strokeStyle = 'rgba(0,0,0,0.2)'
    ctx.lineWidth = 1
    ctx.strokeRect(x, y, w * 3 * ZOOM, h * 2 * ZOOM)
    ctx.fillStyle = '#000'
    ctx.font = '14px monospace'
    ctx.textAlign = 'left'
    if (named) ctx.fillText(name, x + 6, y + 18)
  }
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  ctx.fillStyle = blendWeatherPalette().tint
  ctx.fillRect(0, 0, canvas.width, canvas.height)
  return canvas.toDataURL('image/png')
}

setWorld(createWorld(manifest as unknown as Parameters<typeof createWorld>[0], {} as Parameters<typeof createWorld>[1]))
Object.assign(globalThis, { artSheets: { kinds: Object.keys(kinds), sheet } })

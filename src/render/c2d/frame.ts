// One frame, from the sea up to the glass. What stands later in these lists lies over what stands before; nothing else
// decides about depth.
import {
  animals,
  beachGames,
  boats,
  gullFlocks,
  gulls,
  pedestrians,
  placedVehicles,
  schools,
  state,
  traffic,
  trains,
  vendors,
} from '../../game/state.ts'
import { RemoteContent } from '../../services/content.ts'
import { world } from '../../world/current.ts'
import { type CameraView, type Ctx, drawing, setRenderClock, type ViewRect } from './drawing.ts'
import { beginUpright } from './labels.ts'
import { blendWeatherPalette } from './palettes.ts'
import { viewMatrix } from './view.ts'
import { drawWorldLayers } from './worldLayers.ts'

interface Place {
  x: number
  y: number
}

/** A row without a painter waits for its art. */
type WorldLayer = { name: string; when?: () => boolean } & (
  | { each?: undefined; paint?: (view: ViewRect, t: number) => void }
  | {
      each: () => readonly Place[]
      /** How far outside the view, in world px, a thing's point may lie while some of it still shows. */
      margin: number
      /** In place of the margin, for things that know their own size. */
      inView?(thing: Place, view: ViewRect): boolean
      only?(thing: Place): boolean
      paint?(thing: Place, t: number): void
      /** The profile also tells how many were culled by x and by y. */
      counted?: string
    }
)

const playing = () => !state.attract

/** In sections, whose time `__prof` adds up under their names. */
export const worldLayers = {
  world: [
    { name: 'sea', paint: paintPlainSea },
    { name: 'boats at sea', each: () => boats, margin: 80, only: (boat: (typeof boats)[number]) => !boat.balneario },
    { name: 'fish schools', each: () => schools, margin: 240 },
    { name: 'ground, streets, buildings, plants', when: () => !!world, paint: drawWorldLayers },
    { name: 'district outlines', when: () => state.debug },
    { name: 'place names' },
  ],
  setpieces: [
    { name: 'mangroves' },
    { name: 'channel buoys' },
    { name: 'raised piers' },
    { name: 'bridge' },
    { name: 'ferries' },
    { name: 'crossing hazards' },
    { name: 'district barriers' },
    { name: 'road signs' },
    { name: 'grandstands, entrances, lights' },
    { name: 'parcel props' },
  ],
  landmarks: [
    { name: 'flood' },
    { name: 'road splashes' },
    { name: 'fair rides' },
    { name: 'landmarks' },
    { name: 'content lots', each: () => RemoteContent.current.lotes as Place[], margin: 60 },
  ],
  entities: [
    { name: 'boats of the bathing area', each: () => boats, margin: 80, only: (boat: (typeof boats)[number]) => !!boat.balneario },
    { name: 'pedestrians', each: () => pedestrians, margin: 20, counted: 'ped' },
    {
      name: 'beach games',
      each: () => beachGames.map((game) => game.ball),
      margin: 20,
    },
    { name: 'placed vehicles', each: () => placedVehicles, margin: 20 },
    { name: 'vendors', each: () => vendors, margin: 20 },
    { name: 'animals', each: () => animals, margin: 20 },
    { name: 'traffic', each: () => traffic, margin: 20, counted: 'traffic' },
    { name: 'trains', each: () => trains, margin: 140 },
    { name: 'coins', when: playing, each: () => state.arcadeCoins, margin: 20 },
    { name: 'particles', paint: paintParticles },
    { name: 'waiting customer', when: playing },
    { name: 'player', when: playing },
    { name: 'roofs' },
    { name: 'gulls', each: () => gulls, margin: 30 },
    { name: 'gull flocks', each: () => gullFlocks, margin: 0 },
    { name: 'floating texts', paint: paintFloats },
    { name: 'tornado' },
    { name: 'debug grid', when: () => state.debug },
    { name: 'debug place labels', when: () => state.debug },
  ],
} satisfies Record<string, WorldLayer[]>

interface ScreenLayer {
  name: string
  when?: () => boolean
  paint?: (width: number, height: number, t: number, view: CameraView) => void
}

/** On the glass, in CSS px. */
export const screenLayers: ScreenLayer[] = [{ name: 'tint', paint: fillScreen(() => blendWeatherPalette().tint) }]

/** `t` is the frame's time in seconds. */
export function render(t: number, view: CameraView) {
  const ctx = drawing.currentContext
  if (!ctx) return
  const { dpr } = drawing
  const { viewportWidth: width, viewportHeight: height } = view
  setRenderClock(t * 1000)
  ctx.setTransform(dpr, 0, 0, dpr, 0, 0)
  ctx.clearRect(0, 0, width, height)
  ctx.setTransform(...viewMatrix(view, dpr))
  for (const layers of Object.values<WorldLayer[]>(worldLayers)) for (const layer of layers) paintLayer(layer, view.view, t)
  ctx.setTransform(dpr, 0, 0, dpr, 0, 0)
  for (const { when, paint } of screenLayers) if (!when || when()) paint?.(width, height, t, view)
}

function paintLayer(layer: WorldLayer, view: ViewRect, t: number) {
  if (!layer.paint || (layer.when && !layer.when())) return
  if (!layer.each) return layer.paint(view, t)
  const { margin } = layer
  for (const thing of layer.each()) {
    if (thing.x < view.x0 - margin || thing.x > view.x1 + margin) continue
    if (thing.y < view.y0 - margin || thing.y > view.y1 + margin) continue
    if (!layer.only || layer.only(thing)) layer.paint(thing, t)
  }
}

function fillScreen(ink: () => string) {
  return (width: number, height: number) => {
    const ctx = drawing.currentContext as Ctx
    ctx.fillStyle = ink()
    ctx.fillRect(0, 0, width, height)
  }
}

function paintPlainSea({ x0, y0, x1, y1 }: ViewRect) {
  const ctx = drawing.currentContext as Ctx
  ctx.fillStyle = blendWeatherPalette().waterTop
  ctx.fillRect(x0, y0, x1 - x0, y1 - y0)
}

function paintParticles() {
  const ctx = drawing.currentContext as Ctx
  for (const { x, y, r, c, life } of state.particles) {
    ctx.globalAlpha = Math.max(0, life)
    ctx.fillStyle = c
    ctx.beginPath()
    ctx.arc(x, y, r, 0, Math.PI * 2)
    ctx.fill()
  }
  ctx.globalAlpha = 1
}

function paintFloats() {
  if (!state.floats.length) return
  const ctx = drawing.currentContext as Ctx
  ctx.font = "bold 12px 'Space Grotesk', sans-serif"
  ctx.textAlign = 'center'
  for (const { x, y, text, color, t, ttl } of state.floats) {
    ctx.globalAlpha = Math.max(0, 1 - t / ttl)
    ctx.fillStyle = color
    const turned = beginUpright(ctx, x, y)
    ctx.fillText(text, turned ? 0 : x, turned ? 0 : y)
    if (turned) ctx.restore()
  }
  ctx.globalAlpha = 1
}

// The names of shops, bars and offices over the ground, at one size on every screen.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { playerSettings } from '../../../game/data/playerSettings.ts'
import { world } from '../../../world/current.ts'
import type { Poi } from '../../../world/manifestTypes.ts'
import { townLines } from '../../../world/townLines.ts'
import { type Ctx, drawing, type ViewRect } from '../drawing.ts'
import { canvasRotation } from '../labels.ts'
import { addPlate, meetsPlate, type PlateMap, pillPlate } from '../names/plates.ts'
import { streetNames } from '../names/streetNames.ts'
import { fillDisc, pointInBox } from '../shapes.ts'
import { tilesIn } from '../tilesIn.ts'

const { poi } = overlayTheme.palette
const FAMILY = "'JetBrains Mono', monospace"

/**
 * Screen px around the point, level whichever way the map is turned. Letters are drawn at their real size: in a font of
 * two enlarged px, some browsers round every letter's width.
 */
function enterLabel(ctx: Ctx, x: number, y: number, rotation: number) {
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(-rotation)
  ctx.scale(1 / drawing.baseZoom, 1 / drawing.baseZoom)
}

const TAG_PX = 11
/** Above the place itself, in screen px. */
const TAG_RISE = 8

interface Shown {
  pois: readonly Poi[]
  streets: PlateMap
  zoom: number
}

let shown: Shown | undefined

/** Those whose names lie under no other. */
function poisAround(view: ViewRect): readonly Poi[] {
  const zoom = drawing.baseZoom
  const { plates: streets, around } = streetNames(townLines(tilesIn(view)).roads)
  if (shown?.streets !== streets || shown.zoom !== zoom) {
    const tags: PlateMap = new Map()
    const pois = world.POIS.filter(({ x, y, name }) => {
      const tag = pillPlate(x, y, name, TAG_PX / zoom, -TAG_RISE / zoom)
      if (meetsPlate(around, tag) || meetsPlate(streets, tag) || meetsPlate(tags, tag)) return false
      addPlate(tags, tag)
      return true
    })
    shown = { pois, streets, zoom }
  }
  return shown.pois
}

export function drawPoiNames(view: ViewRect) {
  if (!playerSettings.poiNames) return
  const ctx = drawing.currentContext
  const rotation = canvasRotation(ctx)
  ctx.font = `${TAG_PX}px ${FAMILY}`
  ctx.textAlign = 'center'
  ctx.lineWidth = 2.6
  ctx.lineJoin = 'round'
  ctx.strokeStyle = poi.tagStroke
  ctx.fillStyle = poi.tagFill
  for (const { x, y, name } of poisAround(view)) {
    if (!pointInBox(x, y, view, 0)) continue
    enterLabel(ctx, x, y, rotation)
    ctx.strokeText(name, 0, -TAG_RISE)
    ctx.fillText(name, 0, -TAG_RISE)
    ctx.restore()
  }
}

export function drawPoiDebugLabels(view: ViewRect) {
  const ctx = drawing.currentContext
  const rotation = canvasRotation(ctx)
  ctx.font = `8px ${FAMILY}`
  ctx.textAlign = 'center'
  for (const { x, y, name, cat } of world.POIS) {
    if (!pointInBox(x, y, view, 40)) continue
    const ink = overlayTheme.poiTags[cat.split('=')[0]] ?? poi.nameFallback
    enterLabel(ctx, x, y, rotation)
    ctx.fillStyle = ink
    fillDisc(ctx, 0, 0, 3)
    const width = ctx.measureText(name).width + 6
    ctx.fillStyle = poi.nameBg
    ctx.fillRect(-width / 2, -15, width, 11)
    ctx.fillStyle = ink
    ctx.fillText(name, 0, -7)
    ctx.restore()
  }
}

/** The world's grid squares, every tenth line with its place. */
export function drawDebugGrid({ x0, y0, x1, y1 }: ViewRect) {
  const ctx = drawing.currentContext
  const rotation = canvasRotation(ctx)
  const { fine, coarse, text } = overlayTheme.palette.debugGrid
  const coarseStep = 10 * world.CUAD
  ctx.lineWidth = 1 / drawing.baseZoom
  for (const [ink, step] of [
    [fine, world.CUAD],
    [coarse, coarseStep],
  ] as const) {
    ctx.strokeStyle = ink
    ctx.beginPath()
    for (let x = Math.ceil(x0 / step) * step; x <= x1; x += step) {
      ctx.moveTo(x, y0)
      ctx.lineTo(x, y1)
    }
    for (let y = Math.ceil(y0 / step) * step; y <= y1; y += step) {
      ctx.moveTo(x0, y)
      ctx.lineTo(x1, y)
    }
    ctx.stroke()
  }
  ctx.font = `9px ${FAMILY}`
  ctx.textAlign = 'left'
  ctx.fillStyle = text
  for (let x = Math.ceil(x0 / coarseStep) * coarseStep; x <= x1; x += coarseStep) {
    for (let y = Math.ceil(y0 / coarseStep) * coarseStep; y <= y1; y += coarseStep) {
      enterLabel(ctx, x, y, rotation)
      ctx.fillText(`${x},${y}`, 2, -2)
      ctx.restore()
    }
  }
}

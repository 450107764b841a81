// Draws the names of shops, bars and offices. They have the same size on every screen.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { oncePer } from '../../../basics/oncePer.ts'
import { playerSettings } from '../../../game/data/playerSettings.ts'
import { world } from '../../../world/current.ts'
import { type Ctx, drawing, type ViewRect } from '../drawing.ts'
import { canvasRotation } from '../labels.ts'
import { standingPlates } from '../names/lotNames.ts'
import { makeWay } from '../names/makeWay.ts'
import { addPlate, meetsPlate, type Plate, type PlateMap, pillPlate } from '../names/plates.ts'
import { type StreetNames, streetNames } from '../names/streetNames.ts'
import { fillDisc, pointInBox } from '../shapes.ts'

const { poi } = overlayTheme.palette
const FAMILY = "'JetBrains Mono', monospace"

/**
 * Changes the context to screen px around the point, level even on a turned map. So letters are drawn at their real size: if a
 * font of two px were enlarged, some browsers would round every letter's width.
 */
function enterLabel(ctx: Ctx, x: number, y: number, rotation: number) {
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(-rotation)
  ctx.scale(1 / drawing.baseZoom, 1 / drawing.baseZoom)
}

const TAG_PX = 11
/** The distance from the place up to its tag, in screen px. */
const TAG_RISE = 8

interface Tag extends Plate {
  x: number
  y: number
  name: string
}

/** The places whose tags don't cover one another or anything that stands there. */
const tagsAround = oncePer(
  (around: PlateMap) => {
    const zoom = drawing.baseZoom
    const tags: PlateMap = new Map()
    return world.POIS.flatMap(({ x, y, name }): Tag[] => {
      const tag = { x, y, name, ...pillPlate(x, y, name, TAG_PX / zoom, -TAG_RISE / zoom) }
      if (meetsPlate(around, tag) || meetsPlate(tags, tag)) return []
      addPlate(tags, tag)
      return [tag]
    })
  },
  () => drawing.baseZoom,
)

/** The places around the view whose tags don't cover street names either. */
const tagsBeside = oncePer(
  ({ tiles, plates }: StreetNames) =>
    tagsAround(standingPlates()).filter((tag) => {
      const [tile] = world.visibleTiles(tag.x, tag.y, tag.x, tag.y)
      return tiles.includes(tile) && !meetsPlate(plates, tag)
    }),
  () => drawing.baseZoom,
)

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
  for (const tag of tagsBeside(streetNames(view))) {
    const { x, y, name, hw } = tag
    if (!pointInBox(x, y, view, hw)) continue
    enterLabel(ctx, x, y, rotation)
    ctx.globalAlpha = makeWay(tag)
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

/** Draws the world's grid. Every tenth line has its coordinate. */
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

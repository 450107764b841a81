// Draws the map editor's additions to the town: grandstands, entrances, lights, and roofs that vehicles drive under.
import { clamp } from '../../basics/clamp.ts'
import { oncePer } from '../../basics/oncePer.ts'
import { state } from '../../game/state.ts'
import { world } from '../../world/current.ts'
import { amountOr, radiansOf } from '../../world/editorSettings.ts'
import type { EditorFeature, XY } from '../../world/manifestTypes.ts'
import { drawing, type ViewRect } from './drawing.ts'
import { lightFromFeature } from './lamps.ts'
import { materials } from './palettes.ts'
import { boundsOfPoints, boxesOverlap, pointInBox, polylinePath, strokePath } from './shapes.ts'

const { grandstand, entrance, roof } = materials.editorFeature

export const pointInView = ([x, y]: XY, view: ViewRect, margin = 60) => pointInBox(x, y, view, margin)

type Outlined = EditorFeature & { _editorPath?: Path2D }

export const editorFeaturePath = (feature: Outlined): Path2D =>
  (feature._editorPath ??= polylinePath((feature.geometry.points ?? []).flat(), true))

const boxOf = oncePer(({ geometry }: EditorFeature) => boundsOfPoints((geometry.points ?? []).flat()))

/** Whether a part of the feature may be in view. All corners of a long roof may lie outside while its middle is on the screen. */
const outlineInView = (feature: EditorFeature, view: ViewRect, margin = 60) => boxesOverlap(boxOf(feature), view, margin)

const inkOr = (setting: unknown, otherwise: string) => (typeof setting === 'string' && setting ? setting : otherwise)

const passes = {
  elements(view: ViewRect) {
    for (const feature of world.EDITOR_FEATURES) {
      const { type, geometry, properties } = feature
      if (type === 'grandstand' && !properties?.roof && outlineInView(feature, view)) drawGrandstand(feature)
      else if (type === 'entrance' && geometry.point && pointInView(geometry.point, view)) drawEntrance(feature)
    }
    for (const light of world.LIGHTS) {
      if (light.geometry.point && pointInView(light.geometry.point, view, 260)) lightFromFeature(light)
    }
  },
  roofs(view: ViewRect) {
    for (const feature of world.ROOFS) if (outlineInView(feature, view, 120)) drawEditorRoof(feature)
  },
  districts() {
    const ctx = drawing.currentContext
    ctx.lineWidth = 2
    ctx.setLineDash([10, 8])
    for (const { editorPoly, tone } of world.DISTRICTS) {
      if (!editorPoly) continue
      ctx.strokeStyle = tone
      ctx.stroke(polylinePath(editorPoly.flat(), true))
    }
    ctx.setLineDash([])
  },
}

export function drawEditorFeatures(view: ViewRect, pass: keyof typeof passes) {
  passes[pass](view)
}

export function drawGrandstand(feature: EditorFeature) {
  const ctx = drawing.currentContext
  const path = editorFeaturePath(feature)
  ctx.fillStyle = inkOr(feature.style?.color, grandstand.fill)
  ctx.fill(path)
  ctx.save()
  ctx.clip(path)
  const rows = clamp(amountOr(feature.properties?.rows, grandstand.defaultRows), 1, grandstand.maxRows)
  const { x0, y0, x1, y1 } = boxOf(feature)
  ctx.strokeStyle = grandstand.row
  ctx.lineWidth = grandstand.rowWidth
  ctx.beginPath()
  for (let i = 1; i < rows; i++) {
    const y = y0 + ((y1 - y0) * i) / rows
    ctx.moveTo(x0, y)
    ctx.lineTo(x1, y)
  }
  ctx.stroke()
  ctx.restore()
  strokePath(ctx, path, grandstand.edge, grandstand.edgeWidth)
}

export function drawEntrance({ geometry, properties, style }: EditorFeature) {
  if (!geometry.point) return
  const ctx = drawing.currentContext
  const { halfWidth, halfHeight } = entrance
  ctx.save()
  ctx.translate(geometry.point[0], geometry.point[1])
  ctx.rotate(radiansOf(properties?.angle))
  ctx.strokeStyle = inkOr(style?.color, entrance.stroke)
  ctx.lineWidth = entrance.width
  ctx.beginPath()
  for (const x of [-halfWidth, halfWidth]) {
    ctx.moveTo(x, -halfHeight)
    ctx.lineTo(x, halfHeight)
  }
  ctx.stroke()
  ctx.restore()
}

export function drawEditorRoof(feature: EditorFeature) {
  const ctx = drawing.currentContext
  const { properties = {}, style } = feature
  const path = editorFeaturePath(feature)
  ctx.save()
  ctx.globalAlpha = state.weather === 'night' ? roof.nightAlpha : roof.dayAlpha
  ctx.fillStyle = inkOr(style?.color, inkOr(properties.roofColor, roof.fill))
  ctx.fill(path)
  ctx.globalAlpha = 1
  if (properties.driveUnder) strokePath(ctx, path, roof.driveUnder, roof.driveUnderWidth)
  else strokePath(ctx, path, roof.edge, roof.edgeWidth)
  ctx.restore()
}

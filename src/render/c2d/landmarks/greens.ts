// Draws parks with their fountain, and the marine park with its pools.
import { assetCatalogue } from '../../../assets/assetCatalogue.ts'
import { flora } from '../../../assets/flora.ts'
import type { Landmark } from '../../../world/manifestTypes.ts'
import { drawing } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { drawAreaLabel } from '../labels.ts'
import { resolveValues } from '../parts/formula.ts'
import { TAU } from '../parts/paths.ts'
import { type Planted, paintTree, solarFrame } from '../plants/plants.ts'
import { drawScene } from '../scenes/drawScene.ts'
import { cameraRotation, fromBackToFront } from '../view.ts'

const { greenSpace, marinePark } = assetCatalogue.scenes

/** Draws a scene whose origin is the point. */
export function paintSceneAt(name: string, x: number, y: number, vars: Record<string, unknown> = {}, turned = 0, scale = 1) {
  const ctx = drawing.currentContext
  ctx.save()
  ctx.translate(x, y)
  if (turned) ctx.rotate(turned)
  if (scale !== 1) ctx.scale(scale, scale)
  drawScene(ctx, assetCatalogue, name, { vars, timeMs: drawing.renderClockMs })
  ctx.restore()
}

/** The fountain is turned with the screen, so that its jet always rises up it. */
export const drawFountain = (x: number, y: number) => paintSceneAt('fountain', x, y, {}, 0 - cameraRotation())

export function drawPool(x: number, y: number, ang: number, scale = 1, palms = true) {
  paintSceneAt('pool', x, y, { palms, flora, solar: solarFrame() }, ang, scale)
}

interface GreenSpace {
  /** False if the painters of the ground have already drawn the lawn. */
  ground?: boolean
  pitch?: boolean
  fountain?: boolean
}

export function drawGreenSpace({ x, y }: Landmark, w: number, h: number, { ground, pitch, fountain }: GreenSpace) {
  if (ground === false) {
    const centre: Planted = { x, y }
    for (const thing of fromBackToFront([centre, ...parkTrees(x, y, w, h)])) {
      if (thing !== centre) paintTree(thing)
      else if (fountain) drawFountain(x, y)
    }
  } else {
    const sizes = { hw: w / 2, hh: h / 2, pitch: !!pitch, timeMs: drawing.renderClockMs }
    paintSceneAt('greenSpace', x, y, resolveValues(greenSpace.values, sizes))
    plantRing(x, y, w, h)
    if (fountain) drawFountain(x, y)
  }
}

function parkTrees(x: number, y: number, w: number, h: number): Planted[] {
  const { parkInset, parkMinRx, parkMinRy, parkTreesPer, parkTreesMin } = greenSpace.params
  const { parkJitter, parkRadiusVar, parkRadiusBase, treeScaleBase, treeScaleVar } = greenSpace.params
  const rx = Math.max(parkMinRx, w / 2 - parkInset)
  const ry = Math.max(parkMinRy, h / 2 - parkInset)
  const n = Math.max(parkTreesMin, Math.round((w + h) / parkTreesPer))
  return Array.from({ length: n }, (_, k) => {
    const chance = hash01(k + x)
    const angle = (k / n) * TAU + chance * parkJitter
    const f = parkRadiusBase + hash01(k * 5 + y) * parkRadiusVar
    return { x: x + Math.cos(angle) * rx * f, y: y + Math.sin(angle) * ry * f, s: treeScaleBase + chance * treeScaleVar }
  })
}

function plantRing(x: number, y: number, w: number, h: number) {
  const { ringTreesPer, ringInset, ringJitter, ringScaleVar, treeScaleBase } = greenSpace.params
  const n = Math.round((w + h) / ringTreesPer)
  for (let k = 0; k < n; k++) {
    const angle = (k / n) * TAU
    const rx = w / 2 - ringInset - hash01(k * 3 + x) * ringJitter
    const ry = h / 2 - ringInset - hash01(k * 7 + y) * ringJitter
    paintTree({ x: x + Math.cos(angle) * rx, y: y + Math.sin(angle) * ry, s: treeScaleBase + hash01(k + x) * ringScaleVar })
  }
}

export function drawMarinePark({ x, y, w = 240, h = 120, pools = [], poolScale }: Landmark) {
  for (const [k, [px, py]] of pools.entries()) drawPool(px, py, k % 2 ? 0.18 : -0.14, poolScale || 0.32, false)
  const { pillFg, pillBg } = marinePark.palette
  drawAreaLabel(drawing.currentContext, x - w / 2, y - h / 2, x + w / 2, y + h / 2, 'PARQUE MARINO', pillFg, pillBg)
}

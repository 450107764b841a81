// Turns a record of the engine into the options for drawing a figure.
import type { ActorArt } from '../../../assets/actorTypes.ts'
import { ArtRegistry } from '../../../assets/artRegistry.ts'
import { drawing } from '../drawing.ts'
import { renderLook } from '../renderLook.ts'
import { shadowForHeight } from '../shadows.ts'
import { cameraRotation } from '../view.ts'
import { type ActorOptions, resolveActor } from './drawActor.ts'

/** The fields of a figure that painters know. Poses may read further ones, by the names in the art. */
export interface Figure {
  x?: number
  y?: number
  ph?: number
  hue?: number
  color?: string
  scale?: number
  /** How a person on foot moves. */
  moves?: string
  /** The direction in which a fisher on a pier faces. */
  nx?: number
  ny?: number
}

const fieldOf = (figure: Figure, field: string) => (figure as Record<string, unknown>)[field]

/** The art has its own words for figures that don't move. */
const states: Readonly<Record<string, Readonly<Record<string, unknown>>>> = { stand: { stationary: true }, wait: { phase: 'wait' } }

export const statePose = (actor: ActorArt, { moves = '' }: Figure): string | undefined =>
  actor.statePoses?.find(({ field, equals }) => states[moves]?.[field] === equals)?.pose

export function actorOptions(name: string, figure: Figure, clockMs = drawing.renderClockMs, extra?: ActorOptions): ActorOptions {
  const actor = resolveActor(ArtRegistry, name)
  const pose = extra?.pose ?? statePose(actor, figure)
  const turnedBy = pose === undefined ? undefined : actor.poseRotation?.[pose]
  // Standing figures stay upright on a turned map.
  const rotation = turnedBy === undefined ? 0 - cameraRotation() : Number(fieldOf(figure, turnedBy) ?? 0)
  const shadow = shadowForHeight(actor.heightM ?? renderLook.sunShadow.figureHeightM, rotation)
  const c = Math.cos(rotation)
  const s = Math.sin(rotation)
  const ny = figure.ny ?? 0
  const nx = figure.nx || (ny ? 0 : 1)
  return {
    x: figure.x ?? 0,
    y: figure.y ?? 0,
    phase: figure.ph ?? 0,
    timeMs: clockMs,
    hue: Number.isFinite(figure.hue) ? figure.hue : 200,
    color: figure.color,
    nx: nx * c + ny * s,
    ny: ny * c - nx * s,
    pose,
    rotation,
    scale: figure.scale || 1,
    shadowDx: shadow.dx,
    shadowDy: shadow.dy,
    shadowAlpha: shadow.alpha,
    ...extra,
  }
}

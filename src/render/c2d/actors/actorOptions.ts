// How an entity of the engine becomes a figure of the picture.
import type { ActorArt } from '../../../assets/actorTypes.ts'
import { ArtRegistry } from '../../../assets/artRegistry.ts'
import { drawing } from '../drawing.ts'
import { renderLook } from '../renderLook.ts'
import { shadowForHeight } from '../shadows.ts'
import { cameraRotation } from '../view.ts'
import { type ActorOptions, resolveActor } from './drawActor.ts'

/** What a figure may tell about itself; poses read further fields by the names that the art gives. */
export interface Figure {
  x?: number
  y?: number
  ph?: number
  hue?: number
  color?: string
  scale?: number
  /** Of somebody on foot. */
  moves?: string
  /** Where a fisherman on a pier faces. */
  nx?: number
  ny?: number
}

const fieldOf = (figure: Figure, field: string) => (figure as Record<string, unknown>)[field]

/** The art has words of its own for who doesn't move. */
const states: Readonly<Record<string, Readonly<Record<string, unknown>>>> = { stand: { stationary: true }, wait: { phase: 'wait' } }

export const statePose = (actor: ActorArt, { moves = '' }: Figure): string | undefined =>
  actor.statePoses?.find(({ field, equals }) => states[moves]?.[field] === equals)?.pose

export function actorOptions(name: string, figure: Figure, clockMs = drawing.renderClockMs, extra?: ActorOptions): ActorOptions {
  const actor = resolveActor(ArtRegistry, name)
  const pose = extra?.pose ?? statePose(actor, figure)
  const turnedBy = pose === undefined ? undefined : actor.poseRotation?.[pose]
  const shadow = shadowForHeight(actor.heightM ?? renderLook.sunShadow.figureHeightM)
  // Whoever stands stays upright on a turned map, so the ground's directions are turned in the figure's own frame.
  const upright = turnedBy === undefined ? cameraRotation() : 0
  const c = Math.cos(upright)
  const s = Math.sin(upright)
  const ny = figure.ny ?? 0
  const nx = figure.nx || (ny ? 0 : 1)
  return {
    x: figure.x ?? 0,
    y: figure.y ?? 0,
    phase: figure.ph ?? 0,
    timeMs: clockMs,
    hue: Number.isFinite(figure.hue) ? figure.hue : 200,
    color: figure.color,
    nx: nx * c - ny * s,
    ny: nx * s + ny * c,
    pose,
    rotation: turnedBy === undefined ? 0 - upright : Number(fieldOf(figure, turnedBy) ?? 0),
    scale: figure.scale || 1,
    shadowDx: shadow.dx * c - shadow.dy * s,
    shadowDy: shadow.dx * s + shadow.dy * c,
    shadowAlpha: shadow.alpha,
    ...extra,
  }
}

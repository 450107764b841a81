// Fans and mascots on the sports fields.
import { chance } from '../../basics/chance.ts'
import type { Point } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import type { SportsField } from '../../world/manifestTypes.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import { pointInFlatRing } from '../../world/polygon.ts'
import type { FlatPoints } from '../../world/tileTypes.ts'
import { fieldCrowd, npcCount, npcSpeed } from '../data/npcTypes.ts'
import { type Pedestrian, pedestrians } from '../figures.ts'
import { newPerson } from './person.ts'
import { wholeBoxNear } from './surroundings.ts'

const FANS: NonNullable<SportsField['crowd']> = [{ type: 'fan' }]
/** The least distances from the field's edge and between fans. The smaller ones are only used when the field is full. */
const insets = [fieldCrowd.inset, fieldCrowd.inset / 2, 0]
const gaps = [fieldCrowd.gap, fieldCrowd.gap * 0.6, 0]
const TRIES = 40

const insideWithClearance = (x: number, y: number, pts: FlatPoints, clearance: number) =>
  pointInFlatRing(x, y, pts) && (clearance <= 0 || nearestOnPolyline(pts, x, y, true).d >= clearance)

const cheersAt = (person: Pedestrian, field: SportsField) => person.moves === 'cheer' && person.where.field === field

export function fillFields() {
  for (const field of world.FIELDS) {
    if (field.footprint.length < 6 || !wholeBoxNear(field)) continue
    for (const { type, count } of field.crowd ?? FANS) {
      const wanted = count || npcCount(type, (field.x1 - field.x0) * (field.y1 - field.y0))
      let there = 0
      for (const person of pedestrians) if (cheersAt(person, field) && person.kind === type) there++
      for (; there < wanted; there++) joinCrowd(field, type)
    }
  }
}

function joinCrowd(field: SportsField, kind: string) {
  const spot = fieldSpot(field)
  const room = nearestOnPolyline(field.footprint, spot.x, spot.y, true).d
  pedestrians.push(newPerson('cheer', { field, inset: Math.min(fieldCrowd.inset, room) }, { ...spot, v: npcSpeed(kind), kind }))
}

function fieldSpot(field: SportsField): Point {
  const { x0, y0, x1, y1, cx, cy, footprint } = field
  const crowded = (x: number, y: number, gap: number) =>
    pedestrians.some((person) => cheersAt(person, field) && Math.hypot(person.x - x, person.y - y) < gap)
  for (const inset of insets) {
    for (const gap of gaps) {
      for (let tries = 0; tries < TRIES; tries++) {
        const x = x0 + Math.random() * (x1 - x0)
        const y = y0 + Math.random() * (y1 - y0)
        if (insideWithClearance(x, y, footprint, inset) && !crowded(x, y, gap)) return { x, y }
      }
    }
  }
  return { x: cx, y: cy }
}

/** Moves the fan to a place, if that is on the field and far enough from its edge. */
function stepTo(fan: Pedestrian<'cheer'>, x: number, y: number): boolean {
  if (!insideWithClearance(x, y, fan.where.field.footprint, fan.where.inset)) return false
  fan.x = x
  fan.y = y
  return true
}

export function stepFieldCrowd(fan: Pedestrian<'cheer'>, dt: number) {
  fan.ph += 6 * dt
  const step = fan.v * dt
  if (!stepTo(fan, fan.x + Math.cos(fan.ang) * step, fan.y + Math.sin(fan.ang) * step)) {
    fan.ang += Math.PI * (0.6 + Math.random() * 0.8)
  }
  if (chance(0.02, dt)) fan.ang += (Math.random() - 0.5) * 0.9
  keepApart(fan, dt)
}

/** Fans make room for each other at most at this speed, in px/s. On a small field they would hop about otherwise. */
const MAKES_ROOM = 20

function keepApart(fan: Pedestrian<'cheer'>, dt: number) {
  const { gap } = fieldCrowd
  for (const other of pedestrians) {
    if (!cheersAt(other, fan.where.field) || other === fan) continue
    const dx = fan.x - other.x
    const dy = fan.y - other.y
    const squared = dx * dx + dy * dy
    if (squared >= gap * gap || squared < 1e-6) continue
    const distance = Math.sqrt(squared)
    const share = Math.min((gap - distance) / 2, MAKES_ROOM * dt) / distance
    if (!stepTo(fan, fan.x + dx * share, fan.y + dy * share)) fan.ang = Math.atan2(-dy, -dx)
  }
}

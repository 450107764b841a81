// Vehicles and people that the map editor has placed.
import { own } from '../../basics/own.ts'
import { world } from '../../world/current.ts'
import { amountOr, radiansOf, textOr } from '../../world/editorSettings.ts'
import type { EditorFeature, XY } from '../../world/manifestTypes.ts'
import { npcHostCheck, npcHostClasses, npcSpeed, npcType } from '../data/npcTypes.ts'
import { usualVehicle, VEHICLES } from '../data/vehicles.ts'
import { animals, type DrawnRoute, type PlacedVehicle, pedestrians, placedVehicles, traffic, vendors } from '../figures.ts'
import { newPerson } from './person.ts'

/** Characters whose ground isn't loaded yet, so that it isn't known whether they may stand there. */
let expected: EditorFeature[] = []

export function placeEditorEntities() {
  placedVehicles.length = 0
  vendors.length = 0
  animals.length = 0
  for (const feature of world.EDITOR_FEATURES) {
    if (feature.type === 'placed-vehicle' && feature.geometry.point) placeVehicle(feature, feature.geometry.point)
  }
  expected = world.NPCS
  placeExpectedCharacters()
}

export function placeExpectedCharacters() {
  if (!expected.length) return
  const arrived = ({ geometry: { point } }: EditorFeature) => !point || world.groundKnown(...point)
  for (const feature of expected.filter(arrived)) placeCharacter(feature)
  expected = expected.filter((feature) => !arrived(feature))
}

/** The line that a figure follows from its start. */
function routeOf({ routeId, routeLoop }: Record<string, unknown>): DrawnRoute | undefined {
  const route = world.EDITOR_FEATURES.find((feature) => feature.type === 'route' && feature.id === routeId)
  const points = route?.geometry.kind === 'line' ? route.geometry.points : undefined
  return points && points.length > 1 ? { points, next: 1, loops: routeLoop !== false } : undefined
}

function placeVehicle({ id, properties = {}, style }: EditorFeature, [x, y]: XY) {
  const wished = textOr(properties.vehicleKey, usualVehicle.land)
  const vehicleKey = own(VEHICLES, wished) ? wished : usualVehicle.land
  const { color, roof, w, h, kind, top } = VEHICLES[vehicleKey]
  const ang = radiansOf(properties.angle)
  const vehicle: PlacedVehicle = { editorId: id, persistent: true, x, y, ang, color: style?.color || color, roof, w, h, kind, vehicleKey }
  const route = properties.vehicleBehavior === 'traffic' ? routeOf(properties) : undefined
  if (route) traffic.push({ ...vehicle, ...startOf(route), route, v: amountOr(properties.speed, Math.min(top, 90)) })
  else placedVehicles.push(vehicle)
}

const startOf = ({ points: [[x, y]] }: DrawnRoute) => ({ x, y })

function placeCharacter({ id, geometry, properties = {}, style }: EditorFeature) {
  const [x, y] = geometry.point!
  const type = npcType(textOr(properties.npcType, 'resident'))
  const host = properties.host as Parameters<typeof npcHostCheck>[2]
  if (!npcHostCheck(type.id, world.surfaceAt(x, y), host).ok) return
  const movement = textOr(properties.npcMovement, type.movement)
  const traits = {
    x,
    y,
    editorId: id,
    persistent: true,
    ang: radiansOf(properties.angle),
    hue: amountOr(properties.hue, 28),
    drawStyle: textOr(properties.drawStyle, type.art),
    color: style?.color || textOr(properties.color, '#e85d75'),
    scale: amountOr(properties.scale, 1),
  }
  if (movement === 'stationary') {
    pedestrians.push(newPerson('stand', undefined, traits))
    return
  }
  const v = amountOr(properties.speed, npcSpeed(type.id))
  const route = movement === 'route' ? routeOf(properties) : undefined
  const ground = Array.isArray(properties.surfaceClasses) ? properties.surfaceClasses : npcHostClasses(type.id)
  pedestrians.push(route ? newPerson('follow', route, { ...traits, ...startOf(route), v }) : newPerson('stroll', ground, { ...traits, v }))
}

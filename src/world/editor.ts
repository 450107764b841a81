// Features that a map editor has placed in the world. Some become districts, customers, stages and signs like the
// manifest's own, the others are handed out by type. The shipped manifest has none.
import { warnOnce } from '../basics/warnOnce.ts'
import { amountOr, radiansOf, recordsOf, textOr, weatherOr } from './editorSettings.ts'
import { GeometryKind } from './enums.ts'
import type { Customer, District, EditorFeature, Sign, Stage, XY } from './manifestTypes.ts'
import { flatBounds } from './tileFormat.ts'

/** A stage needs no place. */
function hasPlace({ type, geometry }: EditorFeature): boolean {
  if (type === 'stage') return true
  if (geometry?.kind === GeometryKind.POINT) return Array.isArray(geometry.point)
  return (geometry?.points?.length ?? 0) >= (geometry?.kind === GeometryKind.LINE ? 2 : 3)
}

/** The features that can be used. The editor's file may have nulls in place of properties, as map formats do. */
export function usableFeatures(given?: EditorFeature[]): EditorFeature[] {
  const features = recordsOf(given, 'editorFeatures')
  for (const feature of features)
    if (!hasPlace(feature)) warnOnce(`[editor] the ${feature.type} "${feature.id}" has no place and is left out`)
  return features.filter(hasPlace).map((feature) => (feature.properties === null ? { ...feature, properties: {} } : feature))
}

const texts = (setting: unknown, otherwise: string[]) => (Array.isArray(setting) ? setting.map(String) : otherwise)

function districtOf({ id: editorId, name, geometry, properties = {}, style }: EditorFeature): District {
  const points = geometry.points ?? []
  const poly = points.flat()
  const id = textOr(properties.districtId, editorId)
  return {
    id,
    name: name || id,
    short: textOr(properties.short, name || id),
    tone: style?.color || textOr(properties.tone, '#f3c969'),
    ...flatBounds(poly),
    poly,
    editorPoly: points,
    editorId,
  }
}

function customerOf({ id: editorId, name, geometry, properties = {} }: EditorFeature): Customer {
  const [x, y] = pointOf(geometry)
  const id = textOr(properties.customerId, editorId)
  return { id, name: name || id, x, y, district: textOr(properties.district, 'paseo'), line: textOr(properties.deliveryLine, ''), editorId }
}

function stageOf({ id: editorId, name, properties = {} }: EditorFeature, num: number, customers: Customer[]): Stage {
  const id = textOr(properties.stageId, editorId)
  return {
    id,
    num: amountOr(properties.stageNumber, num),
    name: name || id,
    district: textOr(properties.district, 'paseo'),
    weather: weatherOr(properties.weather, 'sunny'),
    targetDeliveries: amountOr(properties.targetDeliveries, 1),
    timeLimit: amountOr(properties.timeLimit, 180),
    unlock: textOr(properties.unlock, '') || null,
    kiosks: texts(properties.kioskIds, ['kios_paseo1']),
    customers: texts(
      properties.customerIds,
      customers.map((customer) => customer.id),
    ),
    editorId,
  }
}

function signOf({ id, type, name, geometry, properties = {} }: EditorFeature): Sign {
  const [x, y] = pointOf(geometry)
  const signalStyle = textOr(properties.signalStyle, 'roadside')
  let kind = textOr(properties.signKind, 'alto')
  if (type === 'traffic-light') kind = signalStyle === 'roadside' ? 'semaforo' : `semaforo_${signalStyle}`
  if (type === 'road-marking') kind = textOr(properties.markingKind, 'speed_limit')
  return {
    id,
    name,
    x,
    y,
    kind,
    ang: radiansOf(properties.angle),
    value: textOr(properties.speedLimit || properties.value || properties.actionValue, ''),
    signalStyle,
    editorId: id,
  }
}

const pointOf = ({ kind, point }: EditorFeature['geometry']): XY => (kind === GeometryKind.POINT && point) || [0, 0]

export function editorAdditions(features: EditorFeature[], stages: number) {
  const { POINT, POLYGON } = GeometryKind
  const placed = (types: string[], ...kinds: GeometryKind[]) =>
    features.filter(({ type, geometry }) => types.includes(type) && kinds.includes(geometry.kind))

  const customers = features.filter(({ type }) => type === 'delivery').map(customerOf)
  return {
    districts: placed(['district'], POLYGON).map(districtOf),
    customers,
    stages: features.filter(({ type }) => type === 'stage').map((feature, k) => stageOf(feature, stages + k + 1, customers)),
    signs: placed(['sign', 'traffic-sign', 'traffic-light', 'road-marking'], POINT).map(signOf),
    lights: placed(['light', 'street-light'], POINT),
    roofs: placed(['roof', 'covered-lane', 'grandstand'], POLYGON).filter(({ properties }) => properties?.roof),
    npcs: placed(['npc'], POINT),
    coinSpawns: placed(['coin-spawn'], POINT, POLYGON),
    weatherZones: placed(['weather-zone'], POLYGON),
  }
}

// Areas from the map editor. Weather zones have their own weather; triggers do something when the player drives in.
import type { Weather } from '../../assets/weathers.ts'
import { own } from '../../basics/own.ts'
import { world } from '../../world/current.ts'
import { amountOr, weatherOr } from '../../world/editorSettings.ts'
import type { EditorFeature } from '../../world/manifestTypes.ts'
import { insidePolygon } from '../../world/polygon.ts'
import { placeBody } from '../drive/placeBody.ts'
import { dayWeather, isDaySky } from '../sky/sky.ts'
import { floatOverPlayer, state } from '../state.ts'

/** For each run: the triggers that the player is in, those that have fired, and the current zone. */
const memory = {
  inside: new Set<string>(),
  fired: new Set<string>(),
  zone: undefined as EditorFeature | undefined,
  /** The weather outside of zones; undefined if it's the running day's, which goes on meanwhile. */
  weather: undefined as Weather | undefined,
}

const holdsPlayer = ({ geometry }: EditorFeature) => insidePolygon(geometry.points ?? [], state.p.x, state.p.y)

export function resetTriggers() {
  memory.inside.clear()
  memory.fired.clear()
  memory.zone = undefined
  state.weatherIntensity = 1
}

function recordCheckpoint({ id }: EditorFeature) {
  state.checkpoint = { x: state.p.x, y: state.p.y, id }
}

const actions: Record<string, (trigger: EditorFeature, value: unknown) => void> = {
  checkpoint: recordCheckpoint,
  weather(trigger, value) {
    if (value) state.weather = weatherOr(value, state.weather)
    else recordCheckpoint(trigger)
  },
  score(_trigger, value) {
    const points = amountOr(value, 100)
    state.score += points
    floatOverPlayer(`+${points}`, '#f4d77a')
  },
  teleport({ properties }, value) {
    const wanted = properties?.targetId || value
    const places = world.EDITOR_FEATURES.filter(({ id, type }) => id === wanted && (type === 'spawn' || type === 'player'))
    const point = places.find(({ geometry }) => geometry.point)?.geometry.point
    if (point) placeBody(state.p, ...point)
  },
  message({ id, name, style }, value) {
    state.districtToast = { id, name: String(value || name || 'Trigger'), tone: style?.color || '#f4d77a', t: 0 }
  },
}

export function fireTrigger(trigger: EditorFeature) {
  const action = String(trigger.properties?.triggerAction)
  const act = own(actions, action) ?? recordCheckpoint
  act(trigger, trigger.properties?.actionValue)
}

function enterZone(zone: EditorFeature | undefined) {
  if (zone?.id === memory.zone?.id) return
  if (!memory.zone) memory.weather = isDaySky() ? undefined : state.weather
  memory.zone = zone
  state.weather = zone ? weatherOr(zone.properties?.weather, 'sunny') : (memory.weather ?? dayWeather())
  state.weatherIntensity = Math.max(0, amountOr(zone?.properties?.weatherIntensity, 1))
}

export function updateZonesAndTriggers() {
  enterZone(world.WEATHER_ZONES.find(holdsPlayer))
  for (const trigger of world.EDITOR_FEATURES) {
    if (trigger.type !== 'trigger' || trigger.geometry.kind !== 'polygon') continue
    const { id, properties } = trigger
    const wasInside = memory.inside.has(id)
    if (!holdsPlayer(trigger)) {
      memory.inside.delete(id)
      continue
    }
    memory.inside.add(id)
    if (wasInside || (properties?.oneShot !== false && memory.fired.has(id))) continue
    memory.fired.add(id)
    fireTrigger(trigger)
  }
}

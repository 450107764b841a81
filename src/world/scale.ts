// Real sizes that engine and picture share, in metres, and the same in pixels.
import worldDistances from '../assets/worldDistances.json' with { type: 'json' }

export const PX_PER_M = 2.5

export const worldScale = {
  camera: { viewWidthM: 160, minScreenPxPerM: 5.5 },
  channel: { pitchM: 16, tangentSpanM: 24 },
  vessels: { ferry: { deckLengthM: 49.6, deckWidthM: 18.4, dockOffsetM: 11.2 } },
  world: worldDistances,
} as const

export const toPx = (metres: number) => Math.round(metres * PX_PER_M)

export const VIEW_WIDTH_PX = toPx(worldScale.camera.viewWidthM)
/** The least zoom before the player's own factor, in screen px per world px. It's a ratio, so it isn't rounded as lengths are. */
export const MIN_ZOOM = worldScale.camera.minScreenPxPerM / PX_PER_M
export const CHANNEL_PITCH_PX = toPx(worldScale.channel.pitchM)
export const CHANNEL_TANGENT_SPAN_PX = toPx(worldScale.channel.tangentSpanM)
export const FERRY_DECK_LENGTH_PX = toPx(worldScale.vessels.ferry.deckLengthM)
export const FERRY_DECK_WIDTH_PX = toPx(worldScale.vessels.ferry.deckWidthM)
export const FERRY_DOCK_OFFSET_PX = toPx(worldScale.vessels.ferry.dockOffsetM)
export const LAMP_POOL_RADIUS_PX = toPx(worldScale.world.lighting.poolRadiusM)

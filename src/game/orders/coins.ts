// Coins: on the streets around the camera, in a silver rain over sports fields with fans, and where the map editor has
// placed some. Driving over a coin takes it.
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { anyAngle } from '../../basics/chance.ts'
import { clamp } from '../../basics/clamp.ts'
import { world } from '../../world/current.ts'
import { amountOr } from '../../world/editorSettings.ts'
import { Surface } from '../../world/enums.ts'
import type { EditorFeature, SportsField, XY } from '../../world/manifestTypes.ts'
import { insidePolygon, pointInFlatRing } from '../../world/polygon.ts'
import { economy } from '../data/economy.ts'
import { handlings } from '../drive/handling.ts'
import { pedestrians } from '../figures.ts'
import { wallet } from '../garage/wallet.ts'
import { addFloat, type StreetCoin, state } from '../state.ts'

const COINS_AROUND = 18
const TRIES_PER_FRAME = 5 * COINS_AROUND
const NEAREST = 130
const FARTHEST = 1100
const KEEP_RADIUS = 1500
/** Street coins lie at least this many px apart. Otherwise all of them would crowd on a pier if it's the only street near. */
const APART = 60
const TAKE_RADIUS = 22

const RAIN = { purse: 300, scatter: 34, seconds: 11, pause: 31, fieldReach: 60, fromPlayer: 60 }

/** Coins lie only on streets that vehicles may enter, so not on the promenade. */
const coinStreets: ReadonlySet<number> = new Set([Surface.ROAD, Surface.BRIDGE, Surface.BOULEVARD])

/** A random age for a new coin, so that the coins don't all turn together. */
const anyAge = () => Math.random() * 6
const toPlayer = (x: number, y: number) => Math.hypot(x - state.p.x, y - state.p.y)
const toCamera = (x: number, y: number) => Math.hypot(x - state.cam.x, y - state.cam.y)

function take(coin: StreetCoin) {
  const value = coin.v ?? economy.earn.perPickup
  wallet.addCoins(value)
  state.runCoins += value
  addFloat(coin.x, coin.y - 12, `+₡${value}`, coin.silver ? '#dfe6ef' : '#f3c969')
  SoundEngine.play('coin')
  if (coin.editorSpawnId) state.editorCoinCooldown[coin.editorSpawnId] = coin.respawn ?? 5
}

/** Makes the coin `dt` seconds older, and tells whether it stays. */
function stepCoin(coin: StreetCoin, dt: number): boolean {
  coin.t += dt
  if (coin.rain !== undefined && (coin.rain -= dt) <= 0) return false
  if (toPlayer(coin.x, coin.y) < TAKE_RADIUS) {
    take(coin)
    return false
  }
  return coin.persistent || toCamera(coin.x, coin.y) <= KEEP_RADIUS
}

export function featureCentre({ geometry: { point, points = [] } }: EditorFeature): XY {
  if (point) return point
  const sum = points.reduce(([sx, sy], [x, y]): XY => [sx + x, sy + y], [0, 0])
  return [sum[0] / points.length, sum[1] / points.length]
}

export function randomPointInFeature(feature: EditorFeature, radius: number): XY {
  const { point, points = [] } = feature.geometry
  if (point) {
    const angle = anyAngle()
    const distance = Math.sqrt(Math.random()) * radius
    return [point[0] + Math.cos(angle) * distance, point[1] + Math.sin(angle) * distance]
  }
  const xs = points.map(([x]) => x)
  const ys = points.map(([, y]) => y)
  const between = (values: number[]) => Math.min(...values) + Math.random() * (Math.max(...values) - Math.min(...values))
  for (let tries = 0; tries < 40; tries++) {
    const x = between(xs)
    const y = between(ys)
    if (insidePolygon(points, x, y)) return [x, y]
  }
  return featureCentre(feature)
}

export function refillEditorCoins() {
  for (const spawn of world.COIN_SPAWNS) {
    if (toCamera(...featureCentre(spawn)) > KEEP_RADIUS || state.editorCoinCooldown[spawn.id] > 0) continue
    const { count, spawnRadius, coinValue, coinType, respawnSeconds } = spawn.properties ?? {}
    const wanted = clamp(amountOr(count, 1), 1, 100)
    let there = 0
    for (const coin of state.arcadeCoins) if (coin.editorSpawnId === spawn.id) there++
    for (; there < wanted; there++) {
      const [x, y] = randomPointInFeature(spawn, amountOr(spawnRadius, 24))
      state.arcadeCoins.push({
        x,
        y,
        t: anyAge(),
        v: Math.max(1, amountOr(coinValue, economy.earn.perPickup)),
        coinType: coinType ? String(coinType) : 'gold',
        editorSpawnId: spawn.id,
        respawn: Math.max(0.25, amountOr(respawnSeconds, 5)),
        persistent: true,
      })
    }
  }
}

export const fieldNear = (x: number, y: number): SportsField | undefined =>
  world.FIELDS.find(({ x0, x1, y0, y1 }) => {
    const reach = RAIN.fieldReach
    return x >= x0 - reach && x <= x1 + reach && y >= y0 - reach && y <= y1 + reach
  })

export const insideFootprint = (x: number, y: number, { footprint }: Pick<SportsField, 'footprint'>) =>
  !footprint?.length || pointInFlatRing(x, y, footprint)

function rainOnField() {
  if (state.rainWait > 0) return
  const field = fieldNear(state.cam.x, state.cam.y)
  if (!field || state.arcadeCoins.some(({ rain }) => rain !== undefined)) return
  const fans = pedestrians.filter(({ moves, where }) => moves === 'cheer' && where.field === field)
  const v = Math.max(10, Math.round(RAIN.purse / Math.max(1, fans.length)))
  for (const fan of fans) {
    const angle = anyAngle()
    const distance = Math.random() * RAIN.scatter
    const x = fan.x + Math.cos(angle) * distance
    const y = fan.y + Math.sin(angle) * distance
    // Some pitches lie behind a kerb, where vehicles can't take coins.
    if (!insideFootprint(x, y, field) || toPlayer(x, y) < RAIN.fromPlayer || handlings.land.blocked[world.surfaceAt(x, y)]) continue
    state.arcadeCoins.push({ x, y, t: anyAge(), rain: RAIN.seconds, v, silver: true })
    state.rainWait = RAIN.pause
  }
}

function scatterOnStreets() {
  const { arcadeCoins, cam } = state
  for (let tries = 0; tries < TRIES_PER_FRAME && arcadeCoins.length < COINS_AROUND; tries++) {
    const angle = anyAngle()
    const distance = NEAREST + Math.sqrt(Math.random()) * (FARTHEST - NEAREST)
    const x = cam.x + Math.cos(angle) * distance
    const y = cam.y + Math.sin(angle) * distance
    if (!coinStreets.has(world.surfaceAt(x, y)) || toPlayer(x, y) < NEAREST) continue
    if (!arcadeCoins.some((coin) => Math.hypot(coin.x - x, coin.y - y) < APART)) arcadeCoins.push({ x, y, t: anyAge() })
  }
}

export function stepCoins(dt: number) {
  const { arcadeCoins, editorCoinCooldown } = state
  for (const id in editorCoinCooldown) editorCoinCooldown[id] = Math.max(0, editorCoinCooldown[id] - dt)
  for (let i = arcadeCoins.length - 1; i >= 0; i--) if (!stepCoin(arcadeCoins[i], dt)) arcadeCoins.splice(i, 1)
  refillEditorCoins()
  state.rainWait = Math.max(0, state.rainWait - dt)
  rainOnField()
  scatterOnStreets()
}

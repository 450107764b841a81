// Ball games on the sand: a ring of players who run after one ball.
import { anyAngle, chance, randomIn } from '../../basics/chance.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { npcCount, npcSpeed } from '../data/npcTypes.ts'
import { worldTuning } from '../data/worldTuning.ts'
import { type BeachGame, beachGames, type Pedestrian, pedestrians } from '../figures.ts'
import { newPerson } from './person.ts'
import { isFar, randomPointOnClasses, spawnMin, spawnRadius } from './surroundings.ts'

const { wanted, radiusPx } = worldTuning.beachGames
const SAND = [Surface.BEACH]
const KICK_REACH = 14

const isSand = (x: number, y: number) => world.surfaceAt(x, y) === Surface.BEACH
const hasRoom = (x: number, y: number, r: number) => isSand(x - r, y) && isSand(x + r, y) && isSand(x, y - r) && isSand(x, y + r)

/** Adds and removes games. The players leave together with their game. */
export function refreshBeachGames() {
  for (let i = beachGames.length - 1; i >= 0; i--) {
    if (!isFar(beachGames[i])) continue
    beachGames[i].dead = true
    beachGames.splice(i, 1)
  }
  if (beachGames.length >= wanted) return
  const place = randomPointOnClasses(SAND, spawnMin, spawnRadius)
  if (place && hasRoom(place.x, place.y, radiusPx)) beginGame(place.x, place.y)
}

function beginGame(x: number, y: number) {
  const game: BeachGame = { x, y, r: radiusPx, ball: { x, y, vx: 0, vy: 0, ph: 0 } }
  beachGames.push(game)
  const players = npcCount('jugador', Math.PI * radiusPx ** 2)
  for (let n = 0; n < players; n++) {
    const angle = (n / players) * 2 * Math.PI
    const distance = radiusPx * randomIn([0.35, 0.85])
    pedestrians.push(
      newPerson('play', game, {
        x: x + Math.cos(angle) * distance,
        y: y + Math.sin(angle) * distance,
        ang: angle + Math.PI,
        v: npcSpeed('jugador'),
        kind: 'jugador',
        persistent: true,
      }),
    )
  }
}

export function stepBeachPlayer(player: Pedestrian<'play'>, dt: number) {
  const { where: game } = player
  if (game.dead) {
    player.dead = true
    return
  }
  const { ball } = game
  player.ph += 8 * dt
  player.ang = Math.atan2(ball.y - player.y, ball.x - player.x)
  if (Math.hypot(ball.x - player.x, ball.y - player.y) > KICK_REACH) {
    const x = player.x + Math.cos(player.ang) * player.v * dt
    const y = player.y + Math.sin(player.ang) * player.v * dt
    if (Math.hypot(x - game.x, y - game.y) > game.r) return
    player.x = x
    player.y = y
  } else if (chance(0.3, dt)) {
    const angle = anyAngle()
    const speed = randomIn([90, 160])
    ball.vx = Math.cos(angle) * speed
    ball.vy = Math.sin(angle) * speed
  }
}

export function stepBeachBall({ x, y, r, ball }: BeachGame, dt: number) {
  ball.x += ball.vx * dt
  ball.y += ball.vy * dt
  const slower = Math.max(0, 1 - 2.2 * dt)
  ball.vx *= slower
  ball.vy *= slower
  const away = Math.hypot(ball.x - x, ball.y - y)
  const edge = 0.9 * r
  if (away > edge) {
    ball.x = x + ((ball.x - x) / away) * edge
    ball.y = y + ((ball.y - y) / away) * edge
    ball.vx *= -0.6
    ball.vy *= -0.6
  }
  ball.ph += Math.hypot(ball.vx, ball.vy) * dt * 0.06
}

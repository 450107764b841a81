// Raindrops that burst on the streets around the player.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { state } from '../../../game/state.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { pointInBox } from '../shapes.ts'
import { onRoadLike } from './roadLike.ts'

const { roadSplash } = overlayTheme.weather
const MOST_SPLASHES = Math.round(roadSplash.count + 1.5 * roadSplash.countPerIntensity)
/** For each splash the number of its current life, and the place where that began. The place is NaN if there is no street. */
const born = new Float64Array(MOST_SPLASHES).fill(-1)
const placeX = new Float64Array(MOST_SPLASHES)
const placeY = new Float64Array(MOST_SPLASHES)

/** Each splash begins at a random place around the player and stays there, however fast the player drives on. */
export function drawRoadSplashes(view: ViewRect, t: number, rainIntensity: number) {
  if (!(rainIntensity > 0)) return
  const { count, countPerIntensity, life, reach, rMin, rMax, rgb, alpha, width } = roadSplash
  const splashes = Math.round(count + countPerIntensity * Math.min(1.5, rainIntensity))
  const ctx = drawing.currentContext
  ctx.strokeStyle = `rgb(${rgb})`
  ctx.lineWidth = width
  for (let i = 0; i < splashes; i++) {
    const seed = 3.117 * i
    const lives = t / life + hash01(seed)
    const turn = Math.floor(lives)
    if (born[i] !== turn) {
      born[i] = turn
      const distance = Math.sqrt(hash01(seed + 7.31 * turn)) * reach
      const angle = 2 * Math.PI * hash01(seed + 2.11 * turn)
      const x = state.p.x + distance * Math.cos(angle)
      placeY[i] = state.p.y + distance * Math.sin(angle)
      placeX[i] = onRoadLike(x, placeY[i]) ? x : Number.NaN
    }
    const x = placeX[i]
    const y = placeY[i]
    if (Number.isNaN(x) || !pointInBox(x, y, view, 0)) continue
    const age = lives - turn
    const r = rMin + (rMax - rMin) * age
    ctx.globalAlpha = alpha * (1 - age) ** 2 * Math.min(1, rainIntensity)
    ctx.beginPath()
    ctx.ellipse(x, y, r, 0.55 * r, 0, 0, 2 * Math.PI)
    ctx.stroke()
  }
  ctx.globalAlpha = 1
}

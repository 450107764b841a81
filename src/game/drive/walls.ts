// The effect of walls and banks on the velocity. A wall's normal points away from it.
import type { RunVehicle } from '../data/vehicles.ts'
import type { PlayerBody } from '../state.ts'
import { boatHandling } from './boatHandling.ts'

/** Lets a land vehicle slide along the wall. Returns the speed of the impact, or 0 if it was moving away. */
export function loseSpeedInto(body: PlayerBody, nx: number, ny: number): number {
  const into = body.vx * nx + body.vy * ny
  if (into >= 0) return 0
  const impact = Math.hypot(body.vx, body.vy)
  body.vx -= into * nx
  body.vy -= into * ny
  return impact
}

/** Lets a boat bounce off and turn along the wall. Returns its speed before the hit, even if it was moving away. */
export function glanceOffWall(body: PlayerBody, nx: number, ny: number, dt: number): number {
  const speed = Math.hypot(body.vx, body.vy)
  const into = body.vx * nx + body.vy * ny
  if (into >= 0) return speed
  const along = -body.vx * ny + body.vy * nx
  const kept = along * boatHandling.glanceKeep
  const bounced = -into * boatHandling.glanceBounce
  body.vx = -ny * kept + nx * bounced
  body.vy = nx * kept + ny * bounced
  body.a += (along < 0 ? -1 : 1) * boatHandling.glanceYaw * dt
  return speed
}

/** Takes away the boat's speed toward near banks. Banks never push a boat away. */
export function pushOffBanks(body: PlayerBody, veh: Pick<RunVehicle, 'w' | 'h'>, dt: number, isWater: (x: number, y: number) => boolean) {
  const { bankFeel, bankPush } = boatHandling
  const reach = 0.9 * Math.max(veh.w, veh.h)
  let px = 0
  let py = 0
  for (let probe = 0; probe < 16; probe++) {
    const distance = probe < 8 ? reach / 2 : reach
    const angle = (probe % 8) * (Math.PI / 4)
    const dx = Math.cos(angle)
    const dy = Math.sin(angle)
    if (distance >= bankFeel || isWater(body.x + dx * distance, body.y + dy * distance)) continue
    px -= dx * (1 - distance / bankFeel)
    py -= dy * (1 - distance / bankFeel)
  }
  const push = Math.hypot(px, py)
  // Banks on opposite sides cancel each other, except for rounding.
  if (push < 1e-9) return
  const away = (body.vx * px + body.vy * py) / push
  if (away >= 0) return
  const gain = Math.min(-away, bankPush * Math.min(1, push) * dt)
  body.vx += (px / push) * gain
  body.vy += (py / push) * gain
}

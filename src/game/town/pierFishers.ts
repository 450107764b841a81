// Fishers, who stand along both sides of a pier as long as the pier is near.
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import type { Pier } from '../../world/manifestTypes.ts'
import { pedestrians } from '../figures.ts'
import { newPerson } from './person.ts'
import { spawnRadius, toAnchor } from './surroundings.ts'

const FISHING_PIER_STYLES = ['concrete', 'timber']
const PIER_FISHER_SPACING = 46
/** The first px of a pier have no fishers, nor has its far end, where they would be in the vehicles' way. */
const FIRST_SEAT = 90
const LAST_SEAT = 40
/** The px between a fisher and the rail. */
const RAIL_GAP = 7
const PIER_RADIUS = spawnRadius + 700

export function refreshPierFishers() {
  for (const pier of world.PIERS) {
    if (!FISHING_PIER_STYLES.includes(pier.style)) continue
    const { pts } = pier
    const near = toAnchor({ x: (pts[0] + pts[pts.length - 2]) / 2, y: (pts[1] + pts[pts.length - 1]) / 2 }) <= PIER_RADIUS
    let taken = false
    for (const person of pedestrians) {
      if (person.moves !== 'fish' || person.where !== pier.id) continue
      taken = true
      if (!near) person.dead = true
    }
    if (near && !taken && hasArrived(pier)) seatPierFishers(pier)
  }
}

function hasArrived({ pts }: Pier) {
  for (let i = 0; i < pts.length; i += 2) if (!world.groundKnown(pts[i], pts[i + 1])) return false
  return true
}

function seatPierFishers({ id, pts, w }: Pier) {
  let side = 1
  for (let i = 2; i < pts.length; i += 2) {
    const dx = pts[i] - pts[i - 2]
    const dy = pts[i + 1] - pts[i - 1]
    const length = Math.hypot(dx, dy)
    for (let along = FIRST_SEAT; along < length - LAST_SEAT; along += PIER_FISHER_SPACING) {
      side = -side
      const nx = (-dy / length) * side
      const ny = (dx / length) * side
      const x = pts[i - 2] + (dx / length) * along + nx * (w / 2 - RAIL_GAP)
      const y = pts[i - 1] + (dy / length) * along + ny * (w / 2 - RAIL_GAP)
      if (world.surfaceAt(x, y) !== Surface.BRIDGE) continue
      pedestrians.push(
        newPerson('fish', id, {
          x,
          y,
          ang: 0,
          hue: 20 + ((along * 7) % 40),
          ph: (along * 0.13) % (2 * Math.PI),
          kind: 'muellero',
          persistent: true,
          nx,
          ny,
        }),
      )
    }
  }
}

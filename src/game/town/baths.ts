// The sea baths: bathers, and a panga that shuttles between them.
import { chance, eitherWay, randomIn } from '../../basics/chance.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import type { BalnearioArea } from '../../world/manifestTypes.ts'
import { balnearioSwimmers, npcSpeed } from '../data/npcTypes.ts'
import { boats, type Pedestrian, pedestrians, type SeaBoat } from '../figures.ts'
import { newPerson } from './person.ts'
import { wholeBoxNear } from './surroundings.ts'

const EDGE = 8
/** The panga turns this many px before the shore or the baths' edge. */
const PANGA_EDGE = 24

/** Whether people can bathe there. Ground that isn't loaded reads as water, but doesn't count. */
const isWater = (x: number, y: number) => world.surfaceAt(x, y) === Surface.WATER && world.groundKnown(x, y)

function swimClear(x: number, y: number) {
  const r = balnearioSwimmers.radius
  return isWater(x, y) && isWater(x + r, y) && isWater(x - r, y) && isWater(x, y + r) && isWater(x, y - r)
}

export function fillBalneario() {
  const baths = world.BALNEARIO
  if (!baths || !wholeBoxNear(baths)) return
  let there = 0
  for (const { moves } of pedestrians) if (moves === 'swim') there++
  for (let tries = 8 * balnearioSwimmers.count; tries > 0 && there < balnearioSwimmers.count; tries--) {
    const x = randomIn([baths.x0 + EDGE, baths.x1 - EDGE])
    const y = randomIn([baths.y0 + EDGE, baths.y1 - EDGE])
    if (!swimClear(x, y)) continue
    there++
    pedestrians.push(newPerson('swim', undefined, { x, y, v: npcSpeed('swimmer'), kind: 'swimmer' }))
  }
  if (!boats.some(({ balneario }) => balneario) && isWater(baths.cx, baths.cy)) launchPanga(baths)
}

function launchPanga(baths: BalnearioArea) {
  const vx = eitherWay() * randomIn([6, 10])
  boats.push({ x: baths.cx, y: baths.cy, vx, vy: 0, kind: 'panga', wake: 0, balneario: baths, s: 0.7 })
}

export function shuttle(panga: SeaBoat, { x0, x1 }: BalnearioArea, dt: number) {
  panga.x += panga.vx * dt
  const ahead = panga.x + Math.sign(panga.vx) * PANGA_EDGE
  if (ahead < x0 || ahead > x1 || !isWater(ahead, panga.y)) panga.vx = -panga.vx
}

export function stepSwimmer(swimmer: Pedestrian, dt: number) {
  swimmer.ph += 4 * dt
  const x = swimmer.x + Math.cos(swimmer.ang) * swimmer.v * dt
  const y = swimmer.y + Math.sin(swimmer.ang) * swimmer.v * dt
  if (swimClear(x, y)) {
    swimmer.x = x
    swimmer.y = y
  } else swimmer.ang += Math.PI * (0.6 + Math.random() * 0.8)
  if (chance(0.02, dt)) swimmer.ang += (Math.random() - 0.5) * 0.8
}

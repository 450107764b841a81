// Which district a point belongs to, and where a vehicle can be met near it.
import type { Customer, District, Landmark } from './manifestTypes.ts'
import { insidePolygon } from './polygon.ts'
import type { World } from './world.ts'

/**
 * A point belongs to the district whose landmarks and customers are nearest on average. The districts' rectangles
 * have no say: they only bound the barriers of closed districts.
 */
export function createDistrictAt(districts: District[], landmarks: Landmark[], customers: Customer[], worldHeight: number) {
  const drawn = districts.filter((district) => district.editorPoly).reverse()
  const centres = districts.map((district) => {
    const members = [...landmarks, ...customers].filter((place) => place.district === district.id)
    if (!members.length) return { district, x: (district.x0 + district.x1) / 2, y: worldHeight / 2 }
    return {
      district,
      x: members.reduce((sum, place) => sum + place.x, 0) / members.length,
      y: members.reduce((sum, place) => sum + place.y, 0) / members.length,
    }
  })

  return (x: number, y: number): District => {
    for (const district of drawn) if (insidePolygon(district.editorPoly!, x, y)) return district
    let nearest = districts[0]
    let best = Infinity
    for (const centre of centres) {
      const distance = (x - centre.x) ** 2 + (y - centre.y) ** 2
      if (distance < best) {
        best = distance
        nearest = centre.district
      }
    }
    return nearest
  }
}

const SAMPLES = 220
const RING_STEP_PX = 24
const LAST_RING_PX = 2000
const RING_POINTS = 30

/**
 * Finds a random point on a road within `radius`, or else the nearest one that a search around the place finds. If `accept`
 * refuses them all, it is ignored. Without any road around, the answer is the point itself.
 */
export function createReachablePointNear(onRoad: World['onRoad']): World['reachablePointNear'] {
  const reachablePointNear: World['reachablePointNear'] = (x, y, radius = 480, accept) => {
    const found: { x: number; y: number }[] = []
    const qualifies = (px: number, py: number) => onRoad(px, py) && (!accept || accept(px, py))

    for (let n = 0; n < SAMPLES; n++) {
      const angle = 2 * Math.PI * Math.random()
      const distance = radius * Math.sqrt(Math.random())
      const px = x + Math.cos(angle) * distance
      const py = y + Math.sin(angle) * distance
      if (qualifies(px, py)) found.push({ x: px, y: py })
    }
    if (found.length) return found[Math.floor(Math.random() * found.length)]

    for (let ring = RING_STEP_PX; ring <= LAST_RING_PX; ring += RING_STEP_PX) {
      for (let n = 0; n < RING_POINTS; n++) {
        const angle = (2 * Math.PI * n) / RING_POINTS
        const px = x + Math.cos(angle) * ring
        const py = y + Math.sin(angle) * ring
        if (qualifies(px, py)) return { x: px, y: py }
      }
    }
    return accept ? reachablePointNear(x, y, radius) : { x, y }
  }
  return reachablePointNear
}

// Finds the right lane of a street, where a driver doesn't meet the traffic head-on.
import type { Point } from '../../basics/route.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import { isDrivable, laneOf, roadsAround } from '../town/streets.ts'

/** The cosine of the greatest angle between a driver's course and the street that they follow. Others only cross it. */
const ALONG = 0.8

/** The middle of the right lane beside a place, for drivers on this course. Null if no street leads that way there. */
export function rightLaneAt({ x, y }: Point, course: number): Point | null {
  let lane: Point | null = null
  let nearest = Number.POSITIVE_INFINITY
  for (const road of roadsAround({ x, y }, 0)) {
    const { pts, aabb } = road
    const reach = Math.min(nearest, road.w / 2)
    if (x < aabb.x0 - reach || x > aabb.x1 + reach || y < aabb.y0 - reach || y > aabb.y1 + reach || !isDrivable(road)) continue
    const middle = nearestOnPolyline(pts, x, y)
    if (middle.d > reach) continue
    const dx = pts[middle.i + 2] - pts[middle.i]
    const dy = pts[middle.i + 3] - pts[middle.i + 1]
    const length = Math.hypot(dx, dy)
    const along = (dx * Math.cos(course) + dy * Math.sin(course)) / length
    if (!(Math.abs(along) > ALONG)) continue
    const aside = (laneOf(road) * Math.sign(along)) / length
    nearest = middle.d
    lane = { x: middle.x - dy * aside, y: middle.y + dx * aside }
  }
  return lane
}

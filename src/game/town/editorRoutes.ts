// Vehicles and people that the map editor sends along a drawn route.
import type { DrawnRoute, Pedestrian, TrafficCar } from '../figures.ts'

export function followRoute(follower: TrafficCar | Pedestrian, route: DrawnRoute, dt: number) {
  const { points, loops } = route
  const step = follower.v * dt
  const [x, y] = points[route.next]
  if (Math.hypot(x - follower.x, y - follower.y) <= Math.max(1, step)) {
    follower.x = x
    follower.y = y
    if (route.next < points.length - 1) route.next++
    else if (loops) route.next = 0
  }
  const dx = points[route.next][0] - follower.x
  const dy = points[route.next][1] - follower.y
  const distance = Math.hypot(dx, dy)
  if (!distance) return
  follower.ang = Math.atan2(dy, dx)
  const share = Math.min(1, step / distance)
  follower.x += dx * share
  follower.y += dy * share
}

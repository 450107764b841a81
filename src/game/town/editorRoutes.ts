// Vehicles and people that the map editor sends along a drawn route.
import type { TrafficCar } from '../figures.ts'

type Follower = Pick<TrafficCar, 'x' | 'y' | 'ang' | 'v' | 'editorRoute' | 'routeIndex' | 'routeLoop'>

export function followRoute(follower: Follower, dt: number) {
  const { editorRoute: route = [], routeLoop = true } = follower
  if (route.length < 2) return
  const step = follower.v * dt
  let index = follower.routeIndex ?? 1
  const [x, y] = route[index]
  if (Math.hypot(x - follower.x, y - follower.y) <= Math.max(1, step)) {
    follower.x = x
    follower.y = y
    if (++index === route.length) index = routeLoop ? 0 : index - 1
    follower.routeIndex = index
  }
  const dx = route[index][0] - follower.x
  const dy = route[index][1] - follower.y
  const distance = Math.hypot(dx, dy)
  if (!distance) return
  follower.ang = Math.atan2(dy, dx)
  const share = Math.min(1, step / distance)
  follower.x += dx * share
  follower.y += dy * share
}

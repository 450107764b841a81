import type { driveKeys } from '../../src/assets/keys.ts'

type Control = keyof typeof driveKeys

declare global {
  interface Window {
    /** Drives to the place, until `there` returns true. Returns the time that it took, in seconds of the game. */
    rideTo(x: number, y: number, there: () => boolean): Promise<number>
    /** Steers a boat along the middle of the channel's lane, until `there` returns true. Obstacles are ignored. */
    sail(there: () => boolean): Promise<void>
  }
}

/** A courier who finds the way by asking the world, but only uses the steering keys. This runs in the page. */
export function installPilot(keys: typeof driveKeys) {
  const GRID = 16
  const FRAMES = 20
  const LONGEST_RIDE = 90
  const LONGEST_CROSSING = 240
  const { WORLD2D: world, Game } = window
  const { state } = Game
  // The surface codes of water, blocks, sidewalks and the promenade.
  const walls: number[] = [0, 1, 6, 10]
  const isOpen = (x: number, y: number) => !walls.includes(world.surfaceAt(x, y))

  interface Spot {
    x: number
    y: number
    from: Spot | null
  }

  /** Finds the best way over open ground. Places near kerbs cost more. */
  function findWay(x: number, y: number) {
    const start: Spot = { x: state.p.x, y: state.p.y, from: null }
    const rings: Spot[][] = [[start]]
    const seen = new Set<string>()
    for (let cost = 0; cost < rings.length; cost++) {
      for (const spot of rings[cost] ?? []) {
        const key = `${Math.round((spot.x - start.x) / GRID)},${Math.round((spot.y - start.y) / GRID)}`
        if (seen.has(key)) continue
        seen.add(key)
        if (Math.hypot(x - spot.x, y - spot.y) < 30) {
          const way = []
          for (let at: Spot | null = spot; at; at = at.from) way.unshift(at)
          return way
        }
        for (let dx = -1; dx <= 1; dx++) {
          for (let dy = -1; dy <= 1; dy++) {
            const next = { x: spot.x + dx * GRID, y: spot.y + dy * GRID, from: spot }
            if (!isOpen(next.x, next.y)) continue
            const tight = [-2, 2].some((k) => !isOpen(next.x + k * GRID, next.y) || !isOpen(next.x, next.y + k * GRID))
            const reached = cost + (dx && dy ? 7 : 5) + (tight ? 12 : 0)
            rings[reached] ??= []
            rings[reached].push(next)
          }
        }
      }
    }
    throw new Error(`no street leads from ${Math.round(start.x)}, ${Math.round(start.y)} to ${Math.round(x)}, ${Math.round(y)}`)
  }

  const held = new Set<Control>()
  function hold(controls: Control[]) {
    for (const control of [...held, ...controls]) {
      const down = controls.includes(control)
      if (down === held.has(control)) continue
      window.dispatchEvent(new KeyboardEvent(down ? 'keydown' : 'keyup', { key: keys[control][0] }))
      if (down) held.add(control)
      else held.delete(control)
    }
  }

  /** The angle by which the vehicle has to turn to face the point, in radians. */
  function turnTo({ x, y }: { x: number; y: number }) {
    const off = Math.atan2(y - state.p.y, x - state.p.x) - state.p.a
    return Math.atan2(Math.sin(off), Math.cos(off))
  }

  const wheel = (turn: number): Control[] => (Math.abs(turn) > 0.08 ? [turn < 0 ? 'left' : 'right'] : [])

  /** The courier passes cars that would be met within FORESIGHT seconds, at a distance of BERTH px. */
  const FORESIGHT = 0.7
  const BERTH = 28

  /** The place at which to pass the next car in the way. There is none if the street is too narrow. */
  function passNextCar(): { place?: { x: number; y: number } } | undefined {
    const { p } = state
    const [c, s] = [Math.cos(p.a), Math.sin(p.a)]
    const pace = Math.max(p.speed, 60)
    let next = { soon: FORESIGHT, off: 0 }
    for (const { x, y, ang, v } of Game.pools().traffic) {
      // The car as the courier sees it: its place in px ahead and to the right, and how fast it comes nearer and drifts aside.
      const [far, right] = [(x - p.x) * c + (y - p.y) * s, (y - p.y) * c - (x - p.x) * s]
      const [closing, drift] = [pace - v * Math.cos(ang - p.a), v * Math.sin(ang - p.a)]
      const soon = Math.max(0, (far * closing - right * drift) / (closing ** 2 + drift ** 2))
      const off = right + drift * soon
      if (far > 0 && soon < next.soon && Math.hypot(far - closing * soon, off) < BERTH - 4) next = { soon, off }
    }
    if (next.soon === FORESIGHT) return
    const { soon, off } = next
    const at = (side: number) => {
      const far = Math.max(40, pace * soon)
      return { x: p.x + c * far - s * side, y: p.y + s * far + c * side }
    }
    const sides = off > 0 ? [off - BERTH, off + BERTH] : [off + BERTH, off - BERTH]
    const room = sides.find((side) => [-10, 0, 10].every((k) => isOpen(at(side + k).x, at(side + k).y)))
    return { place: room === undefined ? undefined : at(room) }
  }

  window.rideTo = async (x, y, there) => {
    let way = findWay(x, y)
    let at = 0
    let frames = 0
    let stuck = 0
    for (; !there(); frames++) {
      if (frames > LONGEST_RIDE * FRAMES) throw new Error(`still at ${Math.round(state.p.x)}, ${Math.round(state.p.y)}`)
      const { p } = state
      while (at < way.length - 1 && Math.hypot(way[at].x - p.x, way[at].y - p.y) < 40) at++
      const rest = (way.length - at) * GRID
      const car = passNextCar()
      const turn = turnTo(car?.place ?? way[at])
      const bend = Math.abs(turnTo(way[Math.min(way.length - 1, at + 8)]))
      const pace = Math.min(rest < 60 ? 45 : 60 + rest, bend > 0.4 ? 90 : 400, car && !car.place ? 70 : 400)
      const pedal: Control[] = p.speed > pace + 20 ? ['brake'] : p.speed < pace ? ['up'] : []

      stuck = p.speed < 15 ? stuck + 1 : 0
      if (stuck > FRAMES) {
        // At a wall the courier backs off, and looks for a new way.
        hold(['down'])
        await window.testClock.advance(0.7, FRAMES)
        way = findWay(x, y)
        at = stuck = 0
      }
      hold([...wheel(turn), ...pedal])
      await window.testClock.advance(1 / FRAMES, FRAMES)
    }
    hold([])
    return frames / FRAMES
  }

  window.sail = async (there) => {
    for (let frames = 0; !there(); frames++) {
      const { crossing } = state
      if (frames > LONGEST_CROSSING * FRAMES) throw new Error(`still ${Math.round(crossing.s)} px along the route`)
      const turn = turnTo(Game.crossingLaneAt(crossing.ferry!, crossing.s + 130)!)
      hold(['up', ...wheel(turn)])
      await window.testClock.advance(1 / FRAMES, FRAMES)
    }
    hold([])
  }
}

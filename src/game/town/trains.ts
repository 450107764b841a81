// Trains, which run to and fro on the railway.
import { anyOf, eitherWay, randomIn } from '../../basics/chance.ts'
import { clamp01 } from '../../basics/clamp.ts'
import { lengthsAlong, type Point, pointAlong } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import type { FlatPoints, Rail } from '../../world/tileTypes.ts'
import { type Train, trains } from '../figures.ts'
import { linesAround, spawnRadius, toAnchor } from './surroundings.ts'

const trainSpeed = [52, 68] as const
const SHORTEST_RAIL = 500
/** The size of a wagon, including its coupling. */
export const WAGON = { w: 40, h: 14 }
const CARS = 3
const TRAIN_LENGTH = (CARS - 1) * WAGON.w

/** A rail with its lengths, which the tiles don't have. */
function railLengths({ pts }: Rail): Train['rail'] {
  const cum = lengthsAlong(pts)
  return { pts, cum, len: cum[cum.length - 1] }
}

const longRails = linesAround(({ rails }) => rails.map(railLengths).filter(({ len }) => len > SHORTEST_RAIL))

/** The least distance from the middle of a track to anybody who lets a train pass. */
export const CLEAR_PX = 10

/** Whether the line comes nearer than `berth`. Every walker asks in every step, and most have no railway near. */
function passesNear(pts: FlatPoints, x: number, y: number, berth: number): boolean {
  for (let i = 2; i < pts.length; i += 2) {
    const fromX = pts[i - 2]
    const fromY = pts[i - 1]
    const toX = pts[i]
    const toY = pts[i + 1]
    if (x < Math.min(fromX, toX) - berth || x > Math.max(fromX, toX) + berth) continue
    if (y < Math.min(fromY, toY) - berth || y > Math.max(fromY, toY) + berth) continue
    const dx = toX - fromX
    const dy = toY - fromY
    const share = clamp01(((x - fromX) * dx + (y - fromY) * dy) / (dx * dx + dy * dy || 1))
    if ((fromX + dx * share - x) ** 2 + (fromY + dy * share - y) ** 2 < berth * berth) return true
  }
  return false
}

export function isOnTrack(x: number, y: number, berth = CLEAR_PX): boolean {
  for (const { pts } of longRails()) if (passesNear(pts, x, y, berth)) return true
  return false
}

/** People and cars wait for a train from this many seconds before it comes by. */
const COMING_SECONDS = 3
const TRAIN_SIGHT = 300

export function isTrainNear({ x, y }: Point): boolean {
  for (const train of trains) if (Math.abs(train.x - x) < TRAIN_SIGHT && Math.abs(train.y - y) < TRAIN_SIGHT) return true
  return false
}

/** The distance to the middle of the nearest track on which a train is, or will be soon. */
export function distanceToTrain(x: number, y: number): number {
  let nearest = Number.POSITIVE_INFINITY
  for (const { taken } of trains) nearest = Math.min(nearest, nearestOnPolyline(taken, x, y).d)
  return nearest
}

export function isTrainComing(x: number, y: number, berth: number): boolean {
  for (const { taken } of trains) if (passesNear(taken, x, y, berth)) return true
  return false
}

/** Points of the track from the train's end to the place that it will reach soon. At the rail's end the train comes back. */
function trackTaken({ rail, s, dir, v }: Train): FlatPoints {
  const taken: number[] = []
  const reach = v * COMING_SECONDS + WAGON.w
  const back = Math.max(0, reach - (dir > 0 ? rail.len - s : s))
  for (let far = -TRAIN_LENGTH - WAGON.w / 2 - back; far <= reach; far += WAGON.w / 2) {
    const { x, y } = pointAlong(rail, s + far * dir)
    taken.push(x, y)
  }
  return taken
}

export function newTrain(rail: Train['rail'], s: number, dir: Train['dir'], v: number): Train {
  const cars = Array.from({ length: CARS }, () => ({ x: 0, y: 0, ang: 0, ...WAGON }))
  const train: Train = { rail, s, dir, v, cars, taken: [], x: 0, y: 0 }
  layoutTrainCars(train)
  return train
}

export function spawnTrain(): Train | undefined {
  const rail = anyOf(longRails())
  if (!rail) return
  const train = newTrain(rail, randomIn([80, rail.len - 80]), eitherWay(), randomIn(trainSpeed))
  if (toAnchor(train) <= spawnRadius + 200 && world.groundKnown(train.x, train.y)) return train
}

/** The distance from the middle of a wagon to its wheels. */
const WHEELS = 12

/** Places the cars with their wheels on the rail, so that they turn softly in bends. */
function layoutTrainCars(train: Train) {
  const { rail, s, dir, cars } = train
  cars.forEach((car, n) => {
    const middle = s - dir * WAGON.w * n
    const front = pointAlong(rail, middle + dir * WHEELS)
    const back = pointAlong(rail, middle - dir * WHEELS)
    car.x = (front.x + back.x) / 2
    car.y = (front.y + back.y) / 2
    car.ang = Math.atan2(front.y - back.y, front.x - back.x)
  })
  train.x = cars[0].x
  train.y = cars[0].y
  train.taken = trackTaken(train)
}

/** Moves a train. At the rail's end the engine changes to the other end of the train, and pulls it back. */
export function stepTrain(train: Train, dt: number) {
  const { rail } = train
  train.s += train.v * dt * train.dir
  if (train.s >= rail.len) {
    train.dir = -1
    train.s = rail.len - TRAIN_LENGTH
  } else if (train.s <= 0) {
    train.dir = 1
    train.s = TRAIN_LENGTH
  }
  layoutTrainCars(train)
}

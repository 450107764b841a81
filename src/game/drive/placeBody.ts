import type { PlayerBody } from '../state.ts'

/** Puts the vehicle at a place, at rest. It forgets the walls and free places that it remembered. */
export function placeBody(body: PlayerBody, x: number, y: number, a = body.a) {
  Object.assign(body, { x, y, a, vx: 0, vy: 0, speed: 0, drift: 0, av: 0, ground: 'unseen', looksAround: false })
  body.waitedS = body.wallT = body.bumpT = body.wallNX = body.wallNY = 0
  body.freeX = body.freeY = body.freeA = body.prevX = body.prevY = undefined
}

export function restingBody(x: number, y: number, a: number): PlayerBody {
  const body = { x, y, a } as PlayerBody
  placeBody(body, x, y, a)
  return body
}

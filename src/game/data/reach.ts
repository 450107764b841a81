// How near the vehicle has to come to things, and how near it can, in px. The world's check proves with the same numbers that
// every place can be reached.
import type { Attraction } from '../../world/manifestTypes.ts'

/** The least distance between the vehicle's centre and a building or a fair ride. */
export const CLEARANCE = 9
/** The vehicle bumps into the inner part of a fair ride only. */
const radiusScale = 0.72
export const rideRadius = ({ r = 24 }: Pick<Attraction, 'r'>) => r * radiusScale
/** A closed district's wall holds the vehicle's centre this far off. */
export const BARRIER_CLEARANCE = 14

export const PICKUP_RADIUS = 38
export const DELIVERY_RADIUS = 36
/** The delivery point lies on a street at most this far from the customer's own place. */
export const ORDER_RADIUS = 480

// How near the vehicle comes to things, in px. The world's check asks by the same figures whether it gets there at all.
import type { Attraction } from '../../world/manifestTypes.ts'

/** Kept between the vehicle's centre and a building or a fair ride. */
export const CLEARANCE = 9
/** A ride is larger than what the vehicle bumps into. */
const radiusScale = 0.72
export const rideRadius = ({ r = 24 }: Pick<Attraction, 'r'>) => r * radiusScale

export const PICKUP_RADIUS = 38
export const DELIVERY_RADIUS = 36
/** How far from the customer's own place the delivery point may lie. */
export const ORDER_RADIUS = 480

/** How boats handle. Speeds are in px/s, distances in px; `pace` is the share of the top speed. */
export const boatHandling = {
  /** The factor on the turning rate. It depends on the pace. */
  turnAt: (pace: number) => 0.62 + 1.36 * pace - 0.83 * pace * pace,
  /** The share of the turning rate that is left without throttle. */
  turnThrottle: 0.35,
  /** Factor on the turning rate, and the grip, while braking. */
  driftTurn: 1.55,
  driftGrip: 0.35,
  /** The extra turning rate at rest. It fades until the speed is `pivotTop`. */
  pivot: 1.5,
  pivotTop: 60,
  /** Above this pace the boat planes, which makes it faster and lowers the drag. */
  planeAt: 0.55,
  planeTop: 1.1,
  planeDrag: 0.62,
  fricOn: 0.25,
  fricOff: 0.55,
  /** Banks within `bankFeel` px take away the speed toward them, at most `bankPush` px/s per second. */
  bankFeel: 46,
  bankPush: 520,
  /** The share of the speed along a wall that is kept after a hit, and the share of the speed into it that is thrown back. */
  glanceKeep: 0.72,
  glanceBounce: 0.3,
  /** The rate at which a hit turns the boat along the wall, in radians per second. */
  glanceYaw: 0.45,
  wallGrip: 0.5,
  probeF: 0.62,
}

/** What makes a boat a boat. Speeds in px/s, distances in px; `pace` is the share of the top speed. */
export const boatHandling = {
  /** The turning rate over the share of the top speed. */
  turnAt: (pace: number) => 0.62 + 1.36 * pace - 0.83 * pace * pace,
  /** The share of it that is left without throttle. */
  turnThrottle: 0.35,
  /** While braking. */
  driftTurn: 1.55,
  driftGrip: 0.35,
  /** Extra turning at rest, gone at `pivotTop`. */
  pivot: 1.5,
  pivotTop: 60,
  /** Above this share of the top speed the boat planes: faster, with less drag. */
  planeAt: 0.55,
  planeTop: 1.1,
  planeDrag: 0.62,
  fricOn: 0.25,
  fricOff: 0.55,
  /** Banks nearer than this take away speed toward them, at most so much per second. */
  bankFeel: 46,
  bankPush: 520,
  /** What a hit leaves of the speed along the wall, and gives back of the speed into it. */
  glanceKeep: 0.72,
  glanceBounce: 0.3,
  /** Radians per second that a hit turns the boat along the wall. */
  glanceYaw: 0.45,
  wallGrip: 0.5,
  probeF: 0.62,
}

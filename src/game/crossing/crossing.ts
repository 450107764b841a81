// The crossing of the estuary by boat. In the story it has gates, a clock and a hull that survives two knocks. In explore
// mode the player meets the same hazards, but nothing is at stake.
import { clamp01 } from '../../basics/clamp.ts'
import type { Point } from '../../basics/route.ts'
import { translate } from '../../i18n/text.ts'
import { CrossingOutcome } from '../../world/enums.ts'
import { shakeCamera } from '../camera.ts'
import { gainCrossingBoost } from '../drive/boostGauge.ts'
import type { Ferry } from '../drive/ferries.ts'
import { placeBody } from '../drive/placeBody.ts'
import { tideLevel } from '../sky/tide.ts'
import { addTime, type CrossingState, floatOverPlayer, newCrossing, state } from '../state.ts'
import { openDistricts, winStage } from '../story/districts.ts'
import { type ChannelGate, type CrossingChannel, channelOf, laneOffsetOf, projectOnRoute } from './channel.ts'
import { crossingThings, placeCrossingThings } from './hazards.ts'

/** The number of knocks that sink the boat. */
export const KNOCKS_TO_SWAMP = 3
const GATE_BONUS_SECONDS = 6
/** A gate counts as missed when the boat is this many px past it. */
const GATE_MISS_MARGIN = 90
/** The middle of a gate, as a share of its half width. */
const GATE_MIDDLE = 0.3
const LANDING_MARGIN = 120
const WRONG_WAY_SPEED = 40

export const crossingInk = { good: '#9fd7ef', bad: '#e85d75', caught: '#e8c07a', boost: '#ffd166' }

export function resetCrossing() {
  state.crossing = newCrossing()
  crossingThings.length = 0
}

export function startCrossing({ id }: Ferry, { level = false } = {}): boolean {
  const channel = channelOf(id)
  if (!channel) return false
  const { x, y, a } = state.p
  state.crossing = { ...newCrossing(), active: true, ferry: id, level, gates: channel.gates.length, checkpoint: { x, y, a } }
  findBoat(channel)
  for (const gate of channel.gates) gate.taken = gate.missed = false
  placeCrossingThings(channel)
  return true
}

/** Works out the boat's place along the route. */
function findBoat(channel: CrossingChannel) {
  const { crossing, p } = state
  const place = projectOnRoute(channel, p.x, p.y)
  crossing.s = place.s
  crossing.offset = place.offset
  crossing.progress = clamp01(place.s / channel.total)
  return place
}

export function stepCrossing(dt: number) {
  const { crossing, p } = state
  const channel = crossing.active && channelOf(crossing.ferry)
  if (!channel) return
  crossing.t += dt
  crossing.tide = tideLevel()
  crossing.streakT = Math.max(0, crossing.streakT - dt)
  if (!crossing.streakT) crossing.streak = 0

  const before = crossing.s
  const { ax, ay } = findBoat(channel)
  if (crossing.level) {
    warnOfWrongWay(crossing, crossing.s < before - WRONG_WAY_SPEED * dt)
    const from = { x: p.prevX ?? p.x, y: p.prevY ?? p.y }
    for (const gate of channel.gates) {
      if (gate.taken) continue
      if (segmentsCross(from, p, { x: gate.ax, y: gate.ay }, { x: gate.bx, y: gate.by })) {
        crossing.checkpoint = { x: ax, y: ay, a: p.a }
        takeGate(channel, gate)
      } else if (!gate.missed && crossing.s > gate.s + GATE_MISS_MARGIN) {
        gate.missed = true
        floatOverPlayer(translate('crossing.gateMissed'), crossingInk.bad)
      }
    }
  }
  p.prevX = p.x
  p.prevY = p.y
  if (crossing.s >= channel.total - LANDING_MARGIN) landCrossing()
}

/** The side of the line from a to b on which the point lies: -1 or 1, or 0 on the line. */
const sideOf = (a: Point, b: Point, { x, y }: Point) => Math.sign((b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x))

/** Whether the segments p and q cross or touch. A boat that didn't move crosses nothing. */
const segmentsCross = (p1: Point, p2: Point, q1: Point, q2: Point) =>
  sideOf(p1, p2, q1) !== sideOf(p1, p2, q2) && sideOf(q1, q2, p1) !== sideOf(q1, q2, p2)

function takeGate(channel: CrossingChannel, gate: ChannelGate) {
  const { crossing, p } = state
  gate.taken = true
  crossing.gateIndex = Math.max(crossing.gateIndex, gate.index + 1)
  addTime(state, GATE_BONUS_SECONDS)
  gainCrossingBoost(0.3)
  if (gate.boost && Math.abs(laneOffsetOf(channel, gate.s, p.x, p.y)) < GATE_MIDDLE * gate.hw) {
    crossing.boost = 1
    state.score += 80
    floatOverPlayer(translate('crossing.boostReady'), crossingInk.boost)
  }
  if (gate.index % 2) crossing.knocks = Math.max(0, crossing.knocks - 1)
  floatOverPlayer(translate('crossing.gateBonus', { s: GATE_BONUS_SECONDS }), crossingInk.good)
  state.storyTip = translate('crossing.checkpoint')
}

function warnOfWrongWay(crossing: CrossingState, wrongWay: boolean) {
  if (wrongWay) state.storyTip = translate('crossing.wrongWay')
  else if (crossing.wrongWay) state.storyTip = ''
  crossing.wrongWay = wrongWay
}

export const tellLanding = () => floatOverPlayer(translate('crossing.landed'), crossingInk.good)

/** The story's crossing is won. On a free trip `returnToLand` puts the player ashore and tells them. */
function landCrossing() {
  const { crossing, stage } = state
  crossing.done = CrossingOutcome.LANDED
  // The story's crossing stays on the screen while the landing is celebrated.
  crossing.active = crossing.level
  if (!crossing.level || !stage) return
  tellLanding()
  const { fish, near, bestStreak, gateIndex } = crossing
  state.score += Math.round((state.timeLeft ?? 0) * 10 + fish * 25 + near * 15 + bestStreak * 50 + gateIndex * 40)
  // This comes before `winStage`, which stores the progress.
  recordCrossingBests(stage.id, crossing)
  winStage()
  openDistricts()
}

function recordCrossingBests(stageId: string, { t, fish, bestStreak }: CrossingState) {
  const { progress } = state
  if (!progress) return
  progress.crossings ??= {}
  const record = (progress.crossings[stageId] ??= { runs: 0 })
  record.bestTime = Math.min(record.bestTime || Number.POSITIVE_INFINITY, Math.round(t * 10) / 10)
  record.bestFish = Math.max(record.bestFish ?? 0, fish)
  record.bestStreak = Math.max(record.bestStreak ?? 0, bestStreak)
}

export function knockHull(kind: 'panga' | 'roots' | 'yate' | 'banco') {
  const { crossing } = state
  crossing.knocks++
  floatOverPlayer(translate(`crossing.hit.${kind}`), crossingInk.bad)
  shakeCamera(3)
  if (crossing.level && crossing.knocks >= KNOCKS_TO_SWAMP) swampCrossing()
}

/** Puts the boat back to the last gate. The run and its clock go on. */
function swampCrossing() {
  const { crossing, p } = state
  crossing.knocks = 0
  const { x, y, a } = crossing.checkpoint ?? p
  placeBody(p, x, y, a)
  // Things that lay beside the boat when it sank don't count as passed.
  for (const thing of crossingThings) thing.pass = 'far'
  const channel = channelOf(crossing.ferry)
  if (channel) findBoat(channel)
  shakeCamera(4)
  floatOverPlayer(translate('crossing.swamped'), crossingInk.bad)
}

export function catchFish(count: number) {
  state.crossing.fish += count
  gainCrossingBoost(0.12)
  floatOverPlayer(`+${count} 🐟`, crossingInk.good)
}

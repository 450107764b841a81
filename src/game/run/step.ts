// One step of a run. New features of the step add a line to `stepRun`, where the order can be seen.
import { world } from '../../world/current.ts'
import { followCamera } from '../camera.ts'
import { boatOffer } from '../crossing/boatTrip.ts'
import { stepCrossing } from '../crossing/crossing.ts'
import { stepCrossingThings } from '../crossing/encounters.ts'
import { controls, letGo, readGamepad, readKeyboard, touchSteer } from '../drive/controls.ts'
import { feelBanks, feelSlope, grip, limitSpeed, pushForward, raiseDust, readDriver, slowDown, steer } from '../drive/drive.ts'
import { carryOnFerry, stepFerries } from '../drive/ferries.ts'
import { announceFerry, findFerry, findFooting, footing } from '../drive/footing.ts'
import { pushOutOfGround, settleBody, shapeHull } from '../drive/hull.ts'
import { armBoosts, tickEditorBoosts } from '../garage/boosts.ts'
import { stepCoins } from '../orders/coins.ts'
import { stepCombo, stepOrders } from '../orders/deliveries.ts'
import { stepDayCycle } from '../sky/sky.ts'
import { stepTide } from '../sky/tide.ts'
import { stepTornado } from '../sky/tornado.ts'
import { NO_CLOCK, state } from '../state.ts'
import { greetDistrict } from '../story/districtBanner.ts'
import { updateZonesAndTriggers } from '../story/triggers.ts'
import { stepTutorial } from '../story/tutorial.ts'
import { refillStopQueues } from '../town/passengers.ts'
import { setPopulationAnchor } from '../town/surroundings.ts'
import { refreshPopulation } from '../town/town.ts'
import { bumpCars } from './carContacts.ts'
import { bumpBuildings, bumpRides, holdAtBarriers, rumbleInWater, slowIfHeld, stayInWorld } from './contacts.ts'
import { stepWorldEntities } from './entities.ts'
import { lookAround } from './firstHeading.ts'
import { stepNeedle } from './needle.ts'
import { soundRun } from './sounds.ts'
import { bumpTrains } from './trainContacts.ts'

/** Moves of more px are made in equal parts, so that no wall is jumped over at a low frame rate. */
const LONGEST_MOVE = 6

const countDown = (seconds: number, dt: number) => Math.max(0, seconds - dt)

/** Ends the run: a lost one when the time is up, a won one when the last text over the vehicle is gone. */
function runClock(dt: number) {
  if (state.won) state.over = state.floats.length === 0
  else if (state.timeLeft !== NO_CLOCK) {
    state.timeLeft = countDown(state.timeLeft, dt)
    state.over = state.timeLeft === 0
  }
}

export function stepRun(dt: number) {
  const { p, cam, veh } = state
  if (state.paused || state.over) {
    // The picture is still drawn, and would tremble for as long as nobody steps the camera.
    cam.shake = 0
    return
  }
  if (p.ground === 'unseen' && !world.groundKnown(p.x, p.y)) {
    p.waitedS = (p.waitedS ?? 0) + dt
    followCamera(dt)
    world.update(cam.x, cam.y)
    return
  }
  if (state.armedBoosts) armBoosts()
  tickEditorBoosts(dt)
  if (state.won) letGo(footing.handling.feelsBanks)
  else {
    readKeyboard()
    readGamepad()
    touchSteer(cam, p)
  }

  findFerry()
  stepFerries(dt, footing.ferry)
  if (footing.ferry) carryOnFerry(footing.ferry, p, veh)
  announceFerry()
  state.gullBlind = countDown(state.gullBlind, dt)

  stepDayCycle(dt)
  stepTide(dt)
  stepTornado(dt)

  findFooting()
  state.hitT = countDown(state.hitT, dt)
  shapeHull(veh, footing.handling)
  if (p.ground === 'unseen') settleBody(p)
  controls.snapT = countDown(controls.snapT, dt)
  readDriver(dt)

  steer(dt)
  pushForward(dt)
  grip(dt)
  slowDown(dt)
  limitSpeed()
  feelBanks(dt)

  const { x: fromX, y: fromY } = p
  const parts = Math.max(1, Math.ceil((Math.hypot(p.vx, p.vy) * dt) / LONGEST_MOVE))
  for (let part = 0; part < parts; part++) {
    p.x += (p.vx * dt) / parts
    p.y += (p.vy * dt) / parts
    pushOutOfGround(p, dt / parts)
    p.speed = Math.hypot(p.vx, p.vy)
    stayInWorld(p)
    rumbleInWater(dt / parts)
    bumpBuildings(p, dt / parts)
    bumpRides(p, dt / parts)
    bumpCars(p)
    bumpTrains(p)
    holdAtBarriers(p)
  }
  slowIfHeld(p, fromX, fromY, dt)

  if (!state.won) {
    stepCrossing(dt)
    stepCrossingThings(dt)
    if (state.mode === 'explore') boatOffer()
    stepOrders(dt)
    updateZonesAndTriggers()
    stepTutorial(dt)
    stepCoins(dt)
    stepCombo(dt)
  }
  stepNeedle(dt)
  if (p.looksAround) lookAround()
  greetDistrict(dt)
  feelSlope(dt)
  raiseDust(dt)

  followCamera(dt)
  world.update(cam.x, cam.y)
  setPopulationAnchor(cam.x, cam.y)
  refreshPopulation()
  refillStopQueues(dt)

  stepWorldEntities(dt)
  soundRun()
  runClock(dt)
}

// The reactions of the town's figures when the player comes too near.
import { chance } from '../../basics/chance.ts'
import { catchFish } from '../crossing/crossing.ts'
import { vehicleMedium } from '../data/vehicles.ts'
import { footing } from '../drive/footing.ts'
import type { Gull, GullFlock, Pedestrian, TunaSchool } from '../figures.ts'
import { wallet } from '../garage/wallet.ts'
import { spoilOrder } from '../orders/deliveries.ts'
import { floatOverPlayer, state } from '../state.ts'
import { frighten } from './gulls.ts'
import { crossStreet } from './walkers.ts'

/** The effects of a contact per sixtieth of a second. */
const SPLINTERS = 6
const GULL_STEALS = 0.0015
const FLOCK_STEALS = 0.012

const STARTLING_SPEED = 40
const GULL_REACH = 70
const BLIND_SECONDS = 0.55
const TUNA_COINS = 40
/** The fish of a school, for crossings, where fish are counted. */
const TUNA_FISH = 6

const beside = (thing: { x: number; y: number }, reachX: number, reachY: number) =>
  Math.abs(thing.x - state.p.x) < reachX && Math.abs(thing.y - state.p.y) < reachY

const within = (thing: { x: number; y: number }, reach: number) => Math.hypot(thing.x - state.p.x, thing.y - state.p.y) <= reach

/** White specks fly from people whom a moving vehicle nearly touches. Walkers also cross the street. */
export function startle(person: Pedestrian, dt: number) {
  if (state.p.speed <= STARTLING_SPEED || !beside(person, 14, 12)) return
  const { x, y } = person
  const anySpeed = () => (Math.random() - 0.5) * 180
  for (let n = Math.round(SPLINTERS * 60 * dt); n > 0; n--) {
    state.particles.push({ x, y, vx: anySpeed(), vy: anySpeed(), life: 0.7, r: 3, c: '#fff' })
  }
  if (person.moves === 'walk') crossStreet(person)
}

/** Gulls steal nothing from a player within this many px of the kiosk, who has to stop there and would lose order after order. */
const GULLS_KEEP_OFF = 100

function mayLoseOrder(risk: number, dt: number) {
  const { carrying, nextKiosk } = state
  // At sea orders don't spoil, and a ferry's rider couldn't get away from the gulls.
  if (!carrying || footing.afloat || (nextKiosk && within(nextKiosk, GULLS_KEEP_OFF))) return
  if (chance(risk, dt)) spoilOrder('gulls')
}

export function snatch(gull: Gull, dt: number) {
  if (within(gull, GULL_REACH)) mayLoseOrder(GULL_STEALS, dt)
}

export function driveIntoFlock(flock: GullFlock, dt: number) {
  frighten(flock, dt)
  if (!within(flock, flock.r)) return
  state.gullBlind = Math.max(state.gullBlind, BLIND_SECONDS)
  mayLoseOrder(FLOCK_STEALS, dt)
}

export function catchTuna(school: TunaSchool) {
  if (school.taken || vehicleMedium(state.vehicleKey) !== 'water' || !within(school, school.r)) return
  school.taken = true
  if (state.crossing.active) return catchFish(TUNA_FISH)
  wallet.addCoins(TUNA_COINS)
  state.runCoins += TUNA_COINS
  floatOverPlayer(`+${TUNA_COINS} 🐟`, '#9fd7ef')
}

// The course of an order: the player picks it up in passing, it spoils on the road, and its delivery pays points, coins and time.
import { skies } from '../../assets/weathers.ts'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import type { Point } from '../../basics/route.ts'
import { translate } from '../../i18n/text.ts'
import { analytics } from '../../services/analytics.ts'
import { world } from '../../world/current.ts'
import type { Landmark } from '../../world/manifestTypes.ts'
import { economy } from '../data/economy.ts'
import { playerSettings } from '../data/playerSettings.ts'
import { DELIVERY_RADIUS, PICKUP_RADIUS } from '../data/reach.ts'
import { footing } from '../drive/footing.ts'
import { activeEditorBoost } from '../garage/boosts.ts'
import { wallet } from '../garage/wallet.ts'
import { stormLevel } from '../sky/sky.ts'
import { sunPosition } from '../sky/sun.ts'
import { addTime, floatOverPlayer, type PendingOrder, state } from '../state.ts'
import { clearDeliveryStage } from '../story/districts.ts'
import { chooseKiosk, nearestKiosk, nextOrder, snapOrder } from './orders.ts'
import { currentProduct, customerLine, DEFAULT_PRODUCT, productById, type SpoilRule } from './products.ts'

const PICKUP = { radius: PICKUP_RADIUS, belowSpeed: 60 }
const DELIVERY = { radius: DELIVERY_RADIUS, belowSpeed: 80 }
/** An order's time budget: the straight way at this pace in px/s, and at least `SHORTEST_BUDGET` seconds. */
const BUDGET_PACE = 72
const SHORTEST_BUDGET = 28
/** Limits for the share of the budget that is used up: below PERFECT the delivery is perfect, below FRESH it raises the combo. */
const PERFECT = 0.25
const FRESH = 0.4
const HIGHEST_COMBO = 8
/** A combo lasts for the straight way back to a kiosk at `WAY_BACK_PACE` px/s, and this many seconds more. */
const COMBO_SECONDS = 7
const WAY_BACK_PACE = 150
const LONGEST_LINE = 26

/** How fast each kind of dish spoils. `heat` is 1 on a sunny day. */
const spoilModels = {
  melt: (onRoad, heat) => (onRoad ? 1 : 1.25) * heat,
  cool: (_onRoad, heat) => 0.78 * (0.55 + 0.45 * heat),
  sog: (onRoad) => 0.62 * (onRoad ? 1 : 1.5) * (1 + 1.4 * stormLevel()),
  sun: () => 0.25 + 1.15 * sunPosition().alt,
} satisfies Record<SpoilRule, (onRoad: boolean, heat: number) => number>

/** How fast the carried dish spoils: 1 uses up one second of its budget per second. */
export const spoilRate = (base: number, onRoad: boolean, heat: number) => base * spoilModels[currentProduct().spoil](onRoad, heat)

/** The player sets out from `from` with the customer's order. */
function setOut(from: Point, kioskId: string, product: string, customer: PendingOrder) {
  const way = Math.hypot(customer.x - from.x, customer.y - from.y)
  const total = Math.max(SHORTEST_BUDGET, way / (BUDGET_PACE * playerSettings.speed)) * productById(product).budgetMul
  state.carrying = { kioskId, product, customer, melt: 0, total }
  state.pendingOrder = null
  state.storyTip = translate('tip.deliverTo', { name: customer.name })
}

/** Gives the order to another customer, since no street leads to the first. The budget is counted anew from here. */
function passOn() {
  const { carrying, p } = state
  nextOrder()
  if (carrying && state.pendingOrder) setOut(p, carrying.kioskId, carrying.product, state.pendingOrder)
}

export function pickUpOrder(kiosk: Landmark) {
  if (!state.pendingOrder) nextOrder()
  const { pendingOrder: customer, mode } = state
  if (!customer) return
  const product = kiosk.product || DEFAULT_PRODUCT
  const { short } = productById(product)
  setOut(kiosk, kiosk.id, product, customer)
  floatOverPlayer(translate('float.pickup', { product: short }), '#fff')
  SoundEngine.play('pickup')
  analytics.track('pickup', { kiosk_id: kiosk.id, product, mode })
}

export function deliverOrder() {
  const { carrying: order, p, mode, stage } = state
  if (!order) return
  const { customer, product } = order
  const spoiled = order.melt / order.total
  const perfect = spoiled < PERFECT
  const fresh = spoiled < FRESH

  const { perDelivery, perfectBonus, points: pay, seconds } = economy.earn
  const points = (pay.delivery + Math.round(pay.speed * p.speed) + Math.round((1 - spoiled) * pay.freshness)) * state.combo
  state.score += points
  state.deliveries++
  state.stageDeliveries++
  if (perfect) state.perfect++
  if (fresh) state.combo = Math.min(HIGHEST_COMBO, state.combo + 1)
  state.maxCombo = Math.max(state.maxCombo, state.combo)
  state.comboTimer = COMBO_SECONDS + nearestKiosk(p).distance / (WAY_BACK_PACE * playerSettings.speed)

  floatOverPlayer([...customerLine(customer, product)].slice(0, LONGEST_LINE).join(''), '#fff')
  if (mode !== 'tutorial') {
    const coins = perDelivery + (perfect ? perfectBonus : 0)
    wallet.addCoins(coins)
    state.runCoins += coins
    floatOverPlayer(`+₡${coins}`, '#f3c969')
  }
  floatOverPlayer(`+${points}`, perfect ? '#ffe06b' : '#fff')
  if (perfect) floatOverPlayer(translate('float.perfect'), '#ff3d80')
  SoundEngine.play(perfect ? 'perfect' : 'delivery')
  if (fresh && state.combo > 1) SoundEngine.play('combo', state.combo)
  analytics.track('delivery', {
    customer_id: customer.id || '',
    customer_name: customer.name,
    product,
    district: customer.district || world.districtAt(customer.x, customer.y)?.id || '',
    mode,
    perfect: perfect ? 1 : 0,
  })

  state.carrying = null
  // In the tutorial the player doesn't have to go back for another order.
  state.storyTip = mode === 'tutorial' ? '' : translate('tip.delivered')
  addTime(state, fresh ? seconds.fresh : seconds.spoiling)
  if (stage && state.stageDeliveries >= state.stageTarget) clearDeliveryStage()
  else nextOrder()
}

/** The player loses the carried order and reads why. The next kiosk has a new one, if possible for another customer. */
export function spoilOrder(cause: SpoilRule | 'blow' | 'gulls') {
  if (!state.carrying) return
  floatOverPlayer(translate(`float.spoiled.${cause}`), '#ff3d80')
  state.carrying = null
  state.combo = 1
  state.storyTip = translate(`tip.spoiled.${cause}`)
  SoundEngine.play('melt_fail')
}

/** The distance from the vehicle's body, not its middle: kerbs keep the middle of a long vehicle far from the counter. */
function distanceFromBody({ x, y }: Point) {
  const { p, veh } = state
  const dx = x - p.x
  const dy = y - p.y
  const ahead = Math.abs(dx * Math.cos(p.a) + dy * Math.sin(p.a))
  const aside = Math.abs(dy * Math.cos(p.a) - dx * Math.sin(p.a))
  return Math.hypot(Math.max(0, ahead - veh.w / 2), Math.max(0, aside - veh.h / 2))
}

function kioskInReach() {
  const { kiosk } = nearestKiosk(state.p)
  return kiosk && distanceFromBody(kiosk) < PICKUP.radius ? kiosk : undefined
}

function pickUpInPassing() {
  const kiosk = state.p.speed < PICKUP.belowSpeed && kioskInReach()
  if (kiosk) pickUpOrder(kiosk)
}

function deliverInPassing() {
  const { carrying, p } = state
  if (!carrying || p.speed >= DELIVERY.belowSpeed) return
  if (Math.hypot(carrying.customer.x - p.x, carrying.customer.y - p.y) < DELIVERY.radius) deliverOrder()
}

function spoil(dt: number) {
  const { carrying, veh, weather } = state
  if (!carrying) return
  state.icepackT = Math.max(0, state.icepackT - dt)
  if (state.icepackT > 0 || footing.afloat || activeEditorBoost('melt-freeze')) return
  carrying.melt += dt * spoilRate(veh.melt * wallet.upgradeEffect('cooler'), footing.onRoad, skies[weather].heat)
  if (carrying.melt >= carrying.total) spoilOrder(currentProduct().spoil)
}

/** Everything about orders that happens in one step of the run. */
export function stepOrders(dt: number) {
  const order = state.carrying?.customer ?? state.pendingOrder
  if (order && !snapOrder(order)) passOn()
  if (!state.carrying) pickUpInPassing()
  deliverInPassing()
  chooseKiosk()
  state.headstartT = Math.max(0, state.headstartT - dt)
  spoil(dt)
}

/** A combo only runs out while the player carries no order. */
export function stepCombo(dt: number) {
  if (state.combo <= 1 || state.carrying) return
  state.comboTimer -= dt
  if (state.comboTimer <= 0) state.combo = 1
}

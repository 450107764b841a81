// Draws the carried order on the vehicle: its container, with a gauge of how far it has melted, and the food in it.
import { cargo } from '../../../assets/actors.ts'
import { ArtRegistry } from '../../../assets/artRegistry.ts'
import { clamp01 } from '../../../basics/clamp.ts'
import { own } from '../../../basics/own.ts'
import type { CargoMount } from '../../../game/data/vehicles.ts'
import { productById } from '../../../game/orders/products.ts'
import type { CarriedOrder } from '../../../game/state.ts'
import { type ActorOptions, drawForm } from '../actors/drawActor.ts'
import type { Ctx } from '../drawing.ts'
import { vehicleCargo } from '../renderLook.ts'
import type { Size } from './effects.ts'

interface Placed {
  container: ActorOptions
  contents: ActorOptions
}

export const CARGO_PLACEMENTS: Readonly<Record<string, (mount: CargoMount, vehicle: Size) => Placed>> = {
  'vehicle-mount': ({ x, y, scale, straps }) => ({ container: { x, y, scale, straps }, contents: { x, y, scale } }),
  'pickup-bed': () => ({ container: { x: -8, y: 0 }, contents: { x: -8, y: 0, scale: 0.8 } }),
  'cart-lid': (_, { w, h }) => {
    const x = -w / 2 + 4
    const y = h / 2 - 6
    const width = w - 8
    return { container: { x, y, width, handleX: -2 - x }, contents: { x: x + width / 2, y: y + 1.5, scale: 0.55 } }
  },
}

/** The form that draws the food; for "cup" it's "cargoCup". */
export function cargoForm(productId: string): string {
  const name = productById(productId).cargo
  const form = `cargo${name.charAt(0).toUpperCase()}${name.slice(1)}`
  return Object.hasOwn(ArtRegistry.forms, form) ? form : 'cargoCup'
}

export function drawCargo(ctx: Ctx, key: string, vehicle: Size, order: Pick<CarriedOrder, 'melt' | 'total' | 'product'>) {
  const { style, mount } = vehicleCargo(key)
  const recipe = own(cargo, style) ?? cargo.bag
  const place = CARGO_PLACEMENTS[recipe.placement] ?? CARGO_PLACEMENTS['vehicle-mount']
  const { container, contents } = place(mount, vehicle)
  const melt = clamp01(order.melt / (order.total || 1))
  drawForm(ctx, ArtRegistry, recipe.form, { ...container, melt })
  drawForm(ctx, ArtRegistry, cargoForm(order.product), { ...contents, melt })
}

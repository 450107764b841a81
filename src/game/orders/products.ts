// The dishes, the customers' favourites, and what customers say when they get one.
import tastes from '../../assets/customers.json' with { type: 'json' }
import { products as menu, type Product } from '../../assets/products.ts'
import { own } from '../../basics/own.ts'
import { RemoteContent } from '../../services/content.ts'
import { world } from '../../world/current.ts'
import type { Customer } from '../../world/manifestTypes.ts'
import { state } from '../state.ts'

export type { SpoilRule } from '../../assets/products.ts'

export const products: Record<string, Product> = menu
export const DEFAULT_PRODUCT = 'copaluz'
const customerProducts = new Map(tastes.customers.map(({ id, product }) => [id, product]))

export const productById = (id: string): Product => own(products, id) ?? products[DEFAULT_PRODUCT]

export const currentProduct = () => productById(state.carrying?.product ?? DEFAULT_PRODUCT)

export const preferredProduct = (customer: Customer) => customer.product ?? customerProducts.get(customer.id)

/** The customer's words on receiving the product; always the same words for the same product. */
export function customerLine(customer: Customer, productId: string): string {
  const preferred = preferredProduct(customer)
  const { lines } = productById(productId)
  if (!preferred || preferred === productId || !lines) return customer.line || ''
  let hash = 0
  const name = customer.id || customer.name
  for (let i = 0; i < name.length; i++) hash = (Math.imul(hash, 31) + name.charCodeAt(i)) >>> 0
  return lines[hash % lines.length]
}

/** The publisher's customers, or the world's own if the publisher has none. */
export const customerPool = (): Customer[] => (RemoteContent.npcs.length ? RemoteContent.npcs : world.CUSTOMERS)

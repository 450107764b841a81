import { afterEach, expect, test } from 'vitest'
import { RemoteContent } from '../../services/content.ts'
import { setWorld } from '../../world/current.ts'
import type { Customer } from '../../world/manifestTypes.ts'
import type { World } from '../../world/world.ts'
import { customerLine, customerPool, productById, products } from './products.ts'

const customer = (id: string, more: Partial<Customer> = {}): Customer => ({ id, name: id, x: 0, y: 0, district: '', line: 'mine', ...more })

test.each([
  ['c1', 'copaluz', 'mine'],
  ['c1', 'papicarne', products.papicarne.lines![3]],
  ['c1', 'vigoron', products.vigoron.lines![2]],
  ['c1', 'ceviche', products.ceviche.lines![2]],
  ['c3', 'vigoron', 'mine'],
  ['srv_9', 'ceviche', 'mine'],
])('%s receives %s and says the same every time', (id, product, line) => {
  expect(customerLine(customer(id), product)).toBe(line)
})

test('a dish that nobody knows is a copaluz', () => {
  expect(productById('toString')).toBe(products.copaluz)
})

const { npcs } = RemoteContent
afterEach(() => void npcs.splice(0))

test("the publisher's customers take the place of the town's", () => {
  const town = [customer('c1')]
  setWorld({ CUSTOMERS: town } as unknown as World)
  expect(customerPool()).toBe(town)
  npcs.push(customer('srv_1'))
  expect(customerPool().map(({ id }) => id)).toEqual(['srv_1'])
})

import { expect, test } from 'vitest'
import type { Formula } from '../../../assets/partLanguage.ts'
import { evalFormula, resolveValues } from './formula.ts'

const op = (name: string, ...args: unknown[]) => ({ op: name, args }) as Formula

test.each([
  [op('if', true, 1, op('zz')), 1],
  [op('add'), 0],
  [op('mul'), 1],
  [op('round', -2.5), -2],
  [op('clamp', 15, 0, 10), 10],
  [op('eq', 1, '1'), false],
  [op('gt', '10', 9), true],
  [op('and', 1, 0, op('zz')), false],
  [op('or', 0, 2, op('zz')), true],
  [op('sub', { ref: 'a' }, op('min', 3, { ref: 'a' })), 4],
])('%j is %j', (formula, result) => {
  expect(evalFormula(formula, { a: 7 })).toBe(result)
})

test.each([
  [op('if', false, 1, op('zz')), 'formula.if[2] uses an unknown asset formula operation "zz"'],
  [op('if', false, 1), 'formula.if[2] must be a literal, {ref}, or {op,args} formula'],
  [op('add', 1, op('mul', 2, { ref: 'hw' })), 'formula.add[1].mul[1] references unknown value "hw"'],
  [op('div', 1, 0), 'formula resolved to a non-finite number'],
  [op('min'), 'formula resolved to a non-finite number'],
  [op('constructor', 1), 'formula uses an unknown asset formula operation "constructor"'],
])('%j fails with its place', (formula, text) => {
  expect(() => evalFormula(formula)).toThrow(text)
})

test('values may use values written after them, and an input wins over a value', () => {
  const values = { b: op('add', { ref: 'a' }, 1), a: 2, x: op('zz') }
  expect(resolveValues(values, { x: 1 })).toEqual({ a: 2, b: 3, x: 1 })
})

test('values that go round in a circle or name nothing say so', () => {
  expect(() => resolveValues({ a: { ref: 'b' }, b: { ref: 'a' } })).toThrow('asset formula cycle at "a"')
  expect(() => resolveValues({ x: op('abs', { ref: 'toString' }) })).toThrow('values.x.abs[0] references unknown value "toString"')
})

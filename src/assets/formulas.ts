// Short forms for writing formulas in documents. A text names a value: mul('L', 0.95) is 95 % of L.
import type { Formula, FormulaOp, Operation } from './partLanguage.ts'

type Term = number | string | Operation

const operation =
  (op: FormulaOp) =>
  (...terms: Term[]): Operation => ({ op, args: terms.map((term): Formula => (typeof term === 'string' ? { ref: term } : term)) })

export const add = operation('add')
export const sub = operation('sub')
export const mul = operation('mul')
export const div = operation('div')
export const min = operation('min')
export const max = operation('max')
export const abs = operation('abs')
export const round = operation('round')
export const gt = operation('gt')
export const gte = operation('gte')
export const and = operation('and')
export const or = operation('or')
export const not = operation('not')
export const choose = operation('if')

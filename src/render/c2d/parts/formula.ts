// Formulas in art documents, which hold no code. They let a drawing depend on its host: on a lot's size, or a figure's steps.
import type { Formula, FormulaOp, Operation, Values } from '../../../assets/partLanguage.ts'

export type Vars = Record<string, unknown>

interface Scope {
  /** Values that the host has given or that are already worked out. */
  known: Vars
  /** Named formulas, each worked out when it's first needed. */
  values?: Values
  busy?: Set<string>
  /** The formula's place in its document, for an error's text. Null until something has gone wrong. */
  path: string | null
}

export function finiteOrThrow(value: number, path: string | null): number {
  if (!Number.isFinite(value)) throw new Error(`${path} resolved to a non-finite number`)
  return value
}

function argument(node: Operation, i: number, scope: Scope): unknown {
  const { path } = scope
  if (path !== null) scope.path = `${path}.${node.op}[${i}]`
  const value = evaluate(node.args[i], scope)
  scope.path = path
  return value
}

const number = (node: Operation, i: number, scope: Scope) => Number(argument(node, i, scope))

function fold(node: Operation, scope: Scope, start: number, join: (a: number, b: number) => number): number {
  let result = start
  for (let i = 0; i < node.args.length; i++) result = join(result, number(node, i, scope))
  return result
}

type Table<Result> = Record<string, (node: Operation, scope: Scope) => Result>

const plus = (a: number, b: number) => a + b
const times = (a: number, b: number) => a * b

/** Operations whose results have to be finite numbers. */
const arithmetic = {
  add: (f, s) => fold(f, s, 0, plus),
  sub: (f, s) => number(f, 0, s) - number(f, 1, s),
  mul: (f, s) => fold(f, s, 1, times),
  div: (f, s) => number(f, 0, s) / number(f, 1, s),
  min: (f, s) => fold(f, s, Number.POSITIVE_INFINITY, Math.min),
  max: (f, s) => fold(f, s, Number.NEGATIVE_INFINITY, Math.max),
  abs: (f, s) => Math.abs(number(f, 0, s)),
  clamp: (f, s) => {
    const low = number(f, 1, s)
    const high = number(f, 2, s)
    return Math.max(low, Math.min(high, number(f, 0, s)))
  },
  round: (f, s) => Math.round(number(f, 0, s)),
  floor: (f, s) => Math.floor(number(f, 0, s)),
  ceil: (f, s) => Math.ceil(number(f, 0, s)),
} satisfies Table<number>

const logic = {
  gt: (f, s) => number(f, 0, s) > number(f, 1, s),
  gte: (f, s) => number(f, 0, s) >= number(f, 1, s),
  lt: (f, s) => number(f, 0, s) < number(f, 1, s),
  lte: (f, s) => number(f, 0, s) <= number(f, 1, s),
  eq: (f, s) => argument(f, 0, s) === argument(f, 1, s),
  and: (f, s) => {
    for (let i = 0; i < f.args.length; i++) if (!argument(f, i, s)) return false
    return true
  },
  or: (f, s) => {
    for (let i = 0; i < f.args.length; i++) if (argument(f, i, s)) return true
    return false
  },
  not: (f, s) => !argument(f, 0, s),
  // Only the chosen branch is worked out, so the other one may even be impossible.
  if: (f, s) => argument(f, argument(f, 0, s) ? 1 : 2, s),
} satisfies Table<unknown>

export const FORMULA_OPS: readonly FormulaOp[] = Object.freeze([...Object.keys(arithmetic), ...Object.keys(logic)] as FormulaOp[])

function evaluate(formula: unknown, scope: Scope): unknown {
  if (formula === null || typeof formula === 'number' || typeof formula === 'boolean' || typeof formula === 'string') return formula
  if (typeof formula !== 'object' || Array.isArray(formula)) {
    throw new Error(`${scope.path} must be a literal, {ref}, or {op,args} formula`)
  }
  const node = formula as Operation & { ref?: unknown }
  if (Object.hasOwn(node, 'ref')) return named(node.ref, scope)
  if (Array.isArray(node.args)) {
    if (Object.hasOwn(arithmetic, node.op)) return finiteOrThrow(arithmetic[node.op as keyof typeof arithmetic](node, scope), scope.path)
    if (Object.hasOwn(logic, node.op)) return logic[node.op as keyof typeof logic](node, scope)
  }
  throw new Error(`${scope.path} uses an unknown asset formula operation "${node.op}"`)
}

function named(name: unknown, scope: Scope): unknown {
  if (typeof name === 'string') {
    if (Object.hasOwn(scope.known, name)) return scope.known[name]
    if (scope.values && Object.hasOwn(scope.values, name)) return resolveValue(name, scope.known, scope.values, scope.busy!)
  }
  throw new Error(`${scope.path} references unknown value "${name}"`)
}

function resolveValue(name: string, known: Vars, values: Values, busy: Set<string>): unknown {
  if (busy.has(name)) throw new Error(`asset formula cycle at "${name}"`)
  busy.add(name)
  try {
    const value = located(values[name], { known, values, busy, path: null }, `values.${name}`)
    known[name] = value
    return value
  } finally {
    busy.delete(name)
  }
}

/** Works out a formula. If that fails, it's done once more with notes about the place, so good formulas take no longer. */
function located(formula: Formula, scope: Scope, path: string): unknown {
  try {
    return evaluate(formula, scope)
  } catch {
    scope.path = path
    return evaluate(formula, scope)
  }
}

export function evalFormula(formula: Formula, scope: Vars = {}, path = 'formula'): unknown {
  return located(formula, { known: scope, path: null }, path)
}

/** Works out all values and adds them to `known`. A name that is already known keeps its value. */
export function resolveInto(values: Values, known: Vars): Vars {
  const busy = new Set<string>()
  for (const name in values) if (!Object.hasOwn(known, name)) resolveValue(name, known, values, busy)
  return known
}

export const resolveValues = (values: Values = {}, inputs: Vars = {}): Vars => resolveInto(values, { ...inputs })

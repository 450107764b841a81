import { expect, test } from 'vitest'
import { defaultProgress, normalizeProgress } from '../../game/garage/progress.ts'
import { state } from '../../game/state.ts'
import { setWorld, world } from '../../world/current.ts'
import type { Stage } from '../../world/manifestTypes.ts'
import { firstOpenTask, stageLock } from './stages.ts'

const ids = ['s1', 's2', 's3', 's4', 's5', 's6', 's7']
const stages = [
  ...ids.map((id) => ({ id, district: 'centro' })),
  { id: 's8', district: 'centro', kind: 'crossing', openAlways: true },
] as Stage[]

test.each([
  [[], 0, '-LLLLLL-'],
  [['s1', 's2', 's3'], 3, '----LLL-'],
  [['s1', 's3'], 1, '--L-LLL-'],
  [ids, 7, '--------'],
  [[...ids, 's8'], 0, '--------'],
])('with %o cleared the story goes on at %i, and the locks are %s', (clearedStages, next, locks) => {
  setWorld({ ...world, STAGES: stages })
  state.progress = normalizeProgress({ ...defaultProgress(), clearedStages })
  expect(firstOpenTask()).toBe(next)
  const signs = { soon: 'S', locked: 'L', open: '-' }
  expect(stages.map((_, i) => signs[stageLock(stages, i) ?? 'open']).join('')).toBe(locks)
})

// The order of the house. A module imports from its own room and from rooms that stand above it in this list.
import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { expect, test } from 'vitest'

const rooms = [
  ['assets', 'basics'],
  ['world'],
  ['i18n', 'audio', 'services'],
  ['game/data'],
  ['game/state.ts', 'game/figures.ts', 'game/camera.ts'],
  ['game/sky'],
  ['game/garage'],
  ['game/drive'],
  ['game/story'],
  ['game/orders'],
  ['game/crossing'],
  ['game/town'],
  ['game/run'],
  ['render'],
  ['ui'],
]

const floorOf = (path: string) => rooms.findIndex((row) => row.some((room) => path === room || path.startsWith(`${room}/`)))

test('imports only go upwards in the list of rooms', () => {
  const src = import.meta.dirname
  const modules = readdirSync(src, { recursive: true, encoding: 'utf8' })
    .map((path) => path.replaceAll('\\', '/'))
    .filter((path) => path.includes('/') && /(?<!\.test|\.bench)\.tsx?$/.test(path) && !path.startsWith('worker/'))
  expect(modules.filter((path) => floorOf(path) < 0)).toEqual([])
  const wrong = modules.flatMap((path) =>
    [...readFileSync(join(src, path), 'utf8').matchAll(/\b(?:from|import) ?\(?'(\.[^']+)'/g)]
      .map(([, target]) => relative(src, join(src, dirname(path), target)).replaceAll('\\', '/'))
      .filter((target) => floorOf(target) > floorOf(path))
      .map((target) => `${path} imports ${target}`),
  )
  expect(wrong).toEqual([])
})

// Checks the order of the rooms, from the top down. A module may only import from its own room and those below it.
import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { expect, test } from 'vitest'

const rooms = [
  ['ui'],
  ['render'],
  ['game/run'],
  ['game/town'],
  ['game/crossing'],
  ['game/orders'],
  ['game/story'],
  ['game/drive'],
  ['game/garage'],
  ['game/sky'],
  ['game/state.ts', 'game/camera.ts'],
  ['game/figures.ts'],
  ['game/data'],
  ['i18n', 'audio'],
  ['services'],
  ['world'],
  ['assets', 'basics'],
]

const floorOf = (path: string) => rooms.findIndex((row) => row.some((room) => path === room || path.startsWith(`${room}/`)))

test('imports only go downwards in the list of rooms', () => {
  const src = import.meta.dirname
  const modules = readdirSync(src, { recursive: true, encoding: 'utf8' })
    .map((path) => path.replaceAll('\\', '/'))
    .filter((path) => path.includes('/') && /(?<!\.test|\.bench)\.tsx?$/.test(path) && !path.startsWith('worker/'))
  expect(modules.filter((path) => floorOf(path) < 0)).toEqual([])
  const wrong = modules.flatMap((path) =>
    [...readFileSync(join(src, path), 'utf8').matchAll(/\b(?:from|import) ?\(?'(\.[^']+)'/g)]
      .map(([, target]) => relative(src, join(src, dirname(path), target)).replaceAll('\\', '/'))
      .filter((target) => floorOf(target) >= 0 && floorOf(target) < floorOf(path))
      .map((target) => `${path} imports ${target}`),
  )
  expect(wrong).toEqual([])
})

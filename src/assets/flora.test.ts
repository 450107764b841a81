import { expect, test } from 'vitest'
import { flora } from './flora.ts'

test('every plant that a mix or a default names can be drawn', () => {
  const { treeSpecies, palmSpecies, mangroveMix } = flora.defaults
  const mixes = [...Object.values(flora.mixes), ...Object.values(flora.mangroveMixes), ...Object.values(flora.plantings)]
  const named = [treeSpecies, palmSpecies, ...mixes.flatMap(({ weights }) => weights.map(([id]) => id))]
  expect(named.filter((id) => !flora.species[id])).toEqual([])
  expect(flora.mangroveMixes).toHaveProperty(mangroveMix)

  const formless = Object.values(flora.species).filter(({ form }) => !flora.forms[form])
  expect(formless).toEqual([])
  const cited = [...mixes, ...Object.values(flora.species)].flatMap(({ sourceRefs = [] }) => sourceRefs)
  expect(cited.filter((id) => !flora.sources[id])).toEqual([])
  for (const { weights } of mixes) expect(weights.reduce((sum, [, weight]) => sum + weight, 0)).toBeCloseTo(1)
})

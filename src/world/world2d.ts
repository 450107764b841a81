// The shipped world, there from the first line on. Only the page's entry imports it; everyone else asks current.ts.
import { createWorld } from './createWorld.ts'
import type { Manifest } from './manifestTypes.ts'
// As text, because browsers parse JSON several times faster than the same data written as code.
import manifest from './tiles/manifest.json?raw'
import type { TileFile } from './tileTypes.ts'

export const world2d = createWorld(JSON.parse(manifest) as Manifest, {
  has: () => true,
  async load(tc, tr) {
    const answer = await fetch(`/tiles/${tc}_${tr}.json`)
    if (!answer.ok) throw new Error(`the site answered ${answer.status}`)
    return (await answer.json()) as TileFile
  },
})

Object.assign(globalThis, { WORLD2D: world2d })

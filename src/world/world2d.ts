// The shipped world, ready as soon as it's imported. Only the page's entry imports it; all other modules use current.ts.
import { createWorld } from './createWorld.ts'
import { fetchTile } from './fetchTile.ts'
import { decodeManifest, type ManifestFile } from './manifestFormat.ts'
// Imported as text, because browsers parse JSON several times faster than the same data written as code.
import manifest from './tiles/manifest.json?raw'

export const world2d = createWorld(decodeManifest(JSON.parse(manifest) as ManifestFile), { has: () => true, load: fetchTile })

Object.assign(globalThis, { WORLD2D: world2d })
addEventListener('online', world2d.retryTiles)

// Builds the site into dist/.
import { ensurePackages, giveUp, root } from './house.mjs'

ensurePackages()
const { ensureWorld } = await import('./world.mjs')
if ((await ensureWorld()) !== 0) giveUp('The world could not be built: the lines above say what to mend.')
const { build } = await import('vite')
await build({ root, logLevel: process.argv.includes('--quiet') ? 'error' : 'info' })

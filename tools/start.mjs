// Serves the game: installs missing packages, builds the world if it's out of date, and prints the address.
import { ensurePackages, giveUp, root } from './house.mjs'

ensurePackages()
const { ensureWorld } = await import('./world.mjs')
if ((await ensureWorld()) !== 0) giveUp('The world could not be built: the lines above say what to mend.')

const { createServer } = await import('vite')
const port = Number(process.env.PORT) || 5173
const server = await createServer({ root, server: { port, strictPort: true, host: process.env.HOST } })
try {
  await server.listen()
} catch (error) {
  if (/already in use/.test(String(error))) {
    giveUp(`Port ${port} is taken by another program: end that one, or choose another with PORT=${port + 1} npm start.`)
  }
  throw error
}
const { local = [], network = [] } = server.resolvedUrls ?? {}
console.log(`\nLa Ruta del Copaluz is open at\n${[...local, ...network].map((url) => `  ${url}`).join('\n')}`)

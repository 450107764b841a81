// Builds, checks or draws the world: node tools/world.mjs build | check | map [...].
// The program itself is TypeScript in world/build; it is bundled once per change and then run as it is.
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { ensurePackages, root, run } from './house.mjs'

const inputs = ['world', 'src/world', 'src/assets', 'tools/world.mjs']
const cache = join(root, '.cache', 'world')

function listFiles(place) {
  if (!existsSync(join(root, place))) return []
  if (/\.\w+$/.test(place)) return [place]
  return readdirSync(join(root, place), { withFileTypes: true })
    .sort((a, b) => (a.name < b.name ? -1 : 1))
    .flatMap((entry) => {
      const path = `${place}/${entry.name}`
      if (entry.isDirectory()) return path === 'src/world/tiles' ? [] : listFiles(path)
      return /\.test\.ts$/.test(path) ? [] : [path]
    })
}

function inputsHash() {
  const hash = createHash('sha256')
  for (const path of inputs.flatMap(listFiles)) hash.update(`${path}\n`).update(readFileSync(join(root, path)))
  return hash.digest('hex')
}

async function bundle(hash) {
  const stamp = join(cache, 'bundled')
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === hash) return
  const { build } = await import('vite')
  await build({
    configFile: false,
    root,
    logLevel: 'error',
    build: {
      ssr: true,
      target: 'node20',
      minify: false,
      outDir: cache,
      rolldownOptions: { input: join(root, 'world/build/main.ts'), output: { entryFileNames: 'main.mjs' } },
    },
  })
  writeFileSync(stamp, hash)
}

/** Runs one command of the world program; its exit code. */
export async function world(command, args = []) {
  const hash = inputsHash()
  await bundle(hash)
  return run(process.execPath, ['--max-old-space-size=8000', join(cache, 'main.mjs'), command, ...args])
}

/** Builds the world unless it is already there, made from the same sources; its exit code. */
export async function ensureWorld() {
  const stamp = join(cache, 'built')
  const hash = inputsHash()
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === hash && existsSync(join(root, 'src/world/tiles/manifest.json'))) return 0
  const code = await world('build')
  mkdirSync(cache, { recursive: true })
  if (code === 0) writeFileSync(stamp, hash)
  return code
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) {
  ensurePackages()
  const [command = 'build', ...args] = process.argv.slice(2)
  if (command !== 'build') process.exitCode = await ensureWorld()
  if (!process.exitCode) process.exitCode = command === 'build' && !args.length ? await ensureWorld() : await world(command, args)
}

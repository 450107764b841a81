// Builds, checks or draws the world: node tools/world.mjs build | check | map [--region barranca ...].
// The program itself is TypeScript in world/build, which is bundled before it runs.
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { ensureChromium, ensurePackages, root, run } from './house.mjs'

const cache = join(root, '.cache', 'world')
const program = join(cache, 'main.mjs')

/** @returns {string[]} */
function listFiles(/** @type {string} */ folder) {
  return readdirSync(join(root, folder), { withFileTypes: true })
    .sort((a, b) => (a.name < b.name ? -1 : 1))
    .flatMap((entry) => (entry.isDirectory() ? listFiles(`${folder}/${entry.name}`) : [`${folder}/${entry.name}`]))
}

/** The number of built files: 1,000 tiles and the manifest. */
const BUILT_FILES = 1001
const tiles = join(root, 'src', 'world', 'tiles')
const countBuilt = () => (existsSync(tiles) ? readdirSync(tiles).filter((name) => name.endsWith('.json')).length : 0)

/** A hash of everything that the world is made from: the program with its imports, but without the check, and the atlas. */
function sourcesHash() {
  const hash = createHash('sha256')
  for (const name of readdirSync(cache).sort()) if (/^(?!check\b).*\.mjs$/.test(name)) hash.update(readFileSync(join(cache, name)))
  for (const path of listFiles('world/atlas')) hash.update(`${path}\n`).update(readFileSync(join(root, path)))
  return hash.digest('hex')
}

async function bundle() {
  const { build } = await import('vite')
  await build({
    configFile: false,
    root,
    logLevel: 'error',
    build: {
      ssr: true,
      copyPublicDir: false,
      target: 'node20',
      minify: false,
      outDir: cache,
      emptyOutDir: false,
      rolldownOptions: { input: join(root, 'world/build/main.ts'), output: { entryFileNames: 'main.mjs', chunkFileNames: '[name].mjs' } },
    },
  })
}

/** Runs a command of the program that `ensureWorld` has bundled. Returns its exit code. */
export const world = (/** @type {string} */ command, /** @type {string[]} */ ...args) => run(process.execPath, [program, command, ...args])

/** Builds the world, unless it has already been built from the same sources. Returns the exit code. */
export async function ensureWorld() {
  await bundle()
  const stamp = join(cache, 'built')
  const hash = sourcesHash()
  if (existsSync(stamp) && countBuilt() === BUILT_FILES && readFileSync(stamp, 'utf8') === hash) return 0
  // The stamp goes first, since an interrupted build leaves tiles of two worlds behind.
  rmSync(stamp, { force: true })
  const code = world('build')
  if (code === 0) writeFileSync(stamp, hash)
  return code
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) {
  ensurePackages()
  const [command = 'build', ...args] = process.argv.slice(2)
  if (command === 'map') process.env.CHROMIUM = ensureChromium()
  process.exitCode = await ensureWorld()
  if (!process.exitCode && command !== 'build') process.exitCode = world(command, ...args)
}

// Provides what every command needs: the right Node.js, installed packages and a browser. Explains in plain words what is
// missing. It runs before any package is installed, and on old versions of Node.js: so only built-in modules, and old syntax.
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { accessSync, constants, existsSync, readFileSync, writeFileSync } from 'node:fs'
import { delimiter, dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const root = dirname(dirname(fileURLToPath(import.meta.url)))

/**
 * Ends the command with a sentence that tells what to do.
 * @param {string} sentence
 * @returns {never}
 */
export function giveUp(sentence) {
  console.error(`\n${sentence}`)
  process.exit(1)
}

function checkNode() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) {
    giveUp(
      `This needs Node.js 20.19 or newer, and this is ${process.versions.node}: install a newer one from https://nodejs.org and try again.`,
    )
  }
}

/**
 * Runs a command to its end and shows its output. Returns its exit code.
 * @param {string} command
 * @param {string[]} args
 * @param {import('node:child_process').SpawnSyncOptions} [options]
 */
export function run(command, args, options) {
  const done = spawnSync(command, args, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32', ...options })
  if (done.error) return 127
  return done.status ?? 1
}

/** The path of a command-line tool from an installed package. */
export const tool = (/** @type {string} */ name) => join(root, 'node_modules', '.bin', name)

/** Installs the packages when the lock file has changed since the last time. */
export function ensurePackages() {
  checkNode()
  const stamp = join(root, 'node_modules', '.installed')
  const lock = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex')
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lock) return
  console.log('Installing the packages …')
  const done = spawnSync('npm', ['ci', '--no-audit', '--no-fund'], { cwd: root, encoding: 'utf8', shell: process.platform === 'win32' })
  if (done.error || done.status !== 0) {
    const output = `${done.error ?? ''}${done.stdout ?? ''}${done.stderr ?? ''}`
    if (/ENOTFOUND|EAI_AGAIN|ETIMEDOUT|ECONNREFUSED|ENETUNREACH|network/i.test(output)) {
      giveUp('The packages could not be fetched, because their registry did not answer: connect to the network and try again.')
    }
    process.stderr.write(output)
    giveUp('The packages could not be installed: the lines above say why.')
  }
  writeFileSync(stamp, lock)
}

/** Builds the site into dist/. Prints nothing unless that fails. */
export function buildSite() {
  if (run(process.execPath, ['tools/build.mjs', '--quiet']) !== 0) giveUp('The site could not be built: the lines above say why.')
}

const isProgram = (/** @type {string} */ path) => {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/** @type {Partial<Record<NodeJS.Platform, string[]>>} */
const usualPlaces = {
  darwin: [
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    '/Applications/Chromium.app/Contents/MacOS/Chromium',
    '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
  ],
  win32: ['ProgramFiles', 'ProgramFiles(x86)', 'LOCALAPPDATA'].flatMap((place) => {
    const folder = process.env[place]
    return folder ? [join(folder, 'Google/Chrome/Application/chrome.exe'), join(folder, 'Microsoft/Edge/Application/msedge.exe')] : []
  }),
  linux: ['/usr/bin/chromium', '/usr/bin/chromium-browser', '/usr/bin/google-chrome', '/snap/bin/chromium', '/opt/google/chrome/chrome'],
}

/** The browser that the setting CHROMIUM names, or else one on PATH or in the usual places, if there is any. */
export function findChromium() {
  if (process.env.CHROMIUM) {
    if (isProgram(process.env.CHROMIUM)) return process.env.CHROMIUM
    giveUp(`The setting CHROMIUM names "${process.env.CHROMIUM}", which is not a program: correct it or leave it out.`)
  }
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
  const onPath = (process.env.PATH ?? '').split(delimiter).flatMap((folder) => names.map((name) => join(folder, name)))
  return [...onPath, ...(usualPlaces[process.platform] ?? [])].find(isProgram)
}

/** The path of a browser for tests and pictures. Root on Debian gets one installed, others are told what to install. */
export function ensureChromium() {
  const found = findChromium()
  if (found) return found
  if (process.getuid?.() === 0 && existsSync('/etc/debian_version')) {
    console.log('Installing the package chromium …')
    /** @type {import('node:child_process').SpawnSyncOptions} */
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'], env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
    run('apt-get', ['update', '-qq'], quiet)
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium'], quiet)
    const installed = findChromium()
    if (installed) return installed
  }
  return giveUp('This needs Chromium or Chrome: install one, or name it in the setting CHROMIUM, and try again.')
}

// Checks everything: types, lint, units, the world, and the built game in a browser. CI runs just this. With --quick it only
// checks types, lint and units, which takes seconds.
import { mkdirSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { ensureChromium, ensurePackages, root, run, tool } from './house.mjs'

const quick = process.argv.includes('--quick')
ensurePackages()
if (!quick) ensureChromium()
const { ensureWorld, world } = await import('./world.mjs')

let passed = 0
let failed = 0

function count(/** @type {string} */ name, /** @type {boolean} */ ok) {
  if (ok) passed++
  else {
    failed++
    console.log(`✗ ${name}`)
  }
}

/** Runs one project of tests and adds its figures to the sum. A run that breaks off without a report counts as one failure. */
function countTests(/** @type {string} */ project) {
  const report = join(root, '.cache', `${project}.json`)
  mkdirSync(join(root, '.cache'), { recursive: true })
  rmSync(report, { force: true })
  const code = run(tool('vitest'), ['run', '--project', project, '--reporter=dot', '--reporter=json', `--outputFile.json=${report}`])
  try {
    const { numPassedTests, numFailedTests, numFailedTestSuites } = JSON.parse(readFileSync(report, 'utf8'))
    passed += numPassedTests
    failed += numFailedTests || (code ? Math.max(1, numFailedTestSuites) : 0)
  } catch {
    count(`the ${project} tests did not run`, false)
  }
}

count('the world builds', (await ensureWorld()) === 0)
count('type check', run(tool('tsc'), ['-p', '.']) === 0 && run(tool('tsc'), ['-p', 'src/worker']) === 0)
count('lint', run(tool('biome'), ['check', '--error-on-warnings', '.']) === 0)
countTests('unit')
if (!quick) {
  count('the world is sound', world('check') === 0)
  const built = run(process.execPath, ['tools/build.mjs', '--quiet']) === 0
  count('the site builds', built)
  if (built) countTests('browser')
}

console.log(`\n${passed} passed, ${failed} failed`)
process.exitCode = failed ? 1 : 0

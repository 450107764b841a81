// Writes sheets with all of the game's drawings to .cache/art, with and without their names:
//   npm run art -- landmarks noon
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { ensureChromium, ensurePackages, giveUp, root } from './house.mjs'

ensurePackages()
const executablePath = ensureChromium()
const words = process.argv.slice(2)
const wanted = (/** @type {string} */ word, /** @type {string[]} */ all) => !words.some((w) => all.includes(w)) || words.includes(word)
const hours = { noon: 'sunny', dusk: 'sunset', night: 'night' }

const { build } = await import('vite')
const out = join(root, '.cache/art')
const built = await build({
  configFile: false,
  root,
  logLevel: 'error',
  build: {
    write: false,
    copyPublicDir: false,
    minify: false,
    lib: { entry: join(root, 'tools/art/sheets.ts'), formats: ['iife'], name: 'art' },
  },
})
const { chromium } = await import('playwright-core')
const browser = await chromium.launch({ executablePath })
const page = await browser.newPage()
page.on('pageerror', (error) => console.error(String(error.stack ?? error)))
page.on('console', (message) => console.log(message.text()))
const [{ output }] = /** @type {import('vite').Rolldown.RolldownOutput[]} */ (built)
await page.addScriptTag({ content: output[0].code })
const kinds = await page.evaluate(() => window.artSheets.kinds)
const known = [...kinds, ...Object.keys(hours)]
const unknown = words.find((word) => !known.includes(word))
if (unknown !== undefined) giveUp(`There are no sheets called "${unknown}": choose from ${known.join(', ')}.`)
mkdirSync(out, { recursive: true })
for (const kind of kinds.filter((kind) => wanted(kind, kinds))) {
  for (const [hour, weather] of Object.entries(hours).filter(([hour]) => wanted(hour, Object.keys(hours)))) {
    for (const named of [true, false]) {
      const urls = await page.evaluate((wish) => window.artSheets.sheets(wish.kind, wish.weather, wish.named), { kind, weather, named })
      for (const [i, url] of urls.entries()) {
        const path = join(out, `${kind}-${hour}-${i + 1}${named ? '' : '-unnamed'}.png`)
        writeFileSync(path, Buffer.from(url.slice(url.indexOf(',') + 1), 'base64'))
        console.log(path)
      }
    }
  }
}
await browser.close()

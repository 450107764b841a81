// Draws the SVG sources beside this file into the PNG pictures that the site serves: node art/render.mjs
import { mkdirSync, statSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { chromium } from 'playwright-core'
import { ensureChromium, giveUp, root, run } from '../tools/house.mjs'

/** @type {[source: string, picture: string, width: number, height: number][]} */
const pictures = [
  ['icon.svg', 'icons/icon-192.png', 192, 192],
  ['icon.svg', 'icons/icon-512.png', 512, 512],
  ['icon.svg', 'icons/apple-touch-icon.png', 180, 180],
  ['orvanto.svg', 'branding/orvanto.png', 1140, 250],
  ['loading.svg', 'branding/ruta-copaluz-loading.png', 1280, 720],
  ['house.svg', 'sprites/casa-prueba.png', 16, 24],
]

const browser = await chromium.launch({ executablePath: ensureChromium() })
for (const [source, picture, width, height] of pictures) {
  const page = await browser.newPage({ viewport: { width, height } })
  await page.goto(pathToFileURL(join(root, 'art', source)).href)
  await page.evaluate(() => document.fonts.ready)
  const path = join(root, 'public', picture)
  mkdirSync(dirname(path), { recursive: true })
  writeFileSync(path, await page.screenshot({ omitBackground: true }))
  // Flat colours fit into a palette, which leaves a third of the file.
  if (run('pngquant', ['--speed=1', '--strip', '--force', '--ext=.png', '128', path]))
    giveUp('This needs pngquant: install it and try again.')
  console.log(`${picture}: ${width} × ${height}, ${Math.ceil(statSync(path).size / 1024)} kB`)
  await page.close()
}
await browser.close()

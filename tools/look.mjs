// Takes a picture of the game after a few seconds of play, to see what a change does:
//   npm run look -- --do "Game.startExplore({ x: 21000, y: 15400, weather: 'night' })" --keys ArrowUp --seconds 3
//                   --size 844x390 --touch --out shot.png
import { parseArgs } from 'node:util'
import { buildSite, ensureChromium, ensurePackages } from './house.mjs'

ensurePackages()
ensureChromium()
const { values } = parseArgs({
  options: {
    query: { type: 'string', default: '?editorPlay=1&x=21000&y=15500' },
    /** Code that runs in the page before the clock starts. */
    do: { type: 'string', default: '' },
    /** Keys that are held down during play, separated by commas. */
    keys: { type: 'string', default: '' },
    seconds: { type: 'string', default: '2' },
    size: { type: 'string', default: '1600x900' },
    touch: { type: 'boolean', default: false },
    out: { type: 'string', default: '.cache/shot.png' },
    /** An expression whose value is printed afterwards, as JSON. */
    read: { type: 'string' },
    /** Uses dist/ as it is, without a new build. */
    built: { type: 'boolean', default: false },
  },
})
if (!values.built) buildSite()

const { openGame } = await import('../test/pageDriver.js')
const [width, height] = values.size.split('x').map(Number)
const game = await openGame({ query: values.query, width, height, touch: values.touch })
await game.advance(0.1)
if (values.do) await game.page.evaluate(values.do)
for (const key of values.keys.split(',').filter(Boolean)) await game.page.keyboard.down(key)
await game.advance(Number(values.seconds))
await game.shot(values.out)
if (values.read) console.log(JSON.stringify(await game.page.evaluate(values.read)))
for (const error of game.errors) console.error(error)
console.log(values.out)
await game.close()
process.exit()

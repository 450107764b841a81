import { buildWorld } from './build.ts'
import { checkWorld, reviewRegion, whatIsLeft } from './check.ts'
import { drawMap, readMapOptions } from './map.ts'
import { writeBuilt } from './output.ts'
import { unfoldQuarter } from './read.ts'
import { type Region, readRegion } from './regions.ts'

/** The region that "--region NAME" names, and the words that are left. */
function takeRegion(args: string[]): { region?: Region; rest: string[] } {
  const at = args.indexOf('--region')
  if (at < 0 || /^[\d,.-]+$/.test(args[at + 1] ?? '')) return { rest: args }
  return { region: readRegion(args[at + 1] ?? ''), rest: args.toSpliced(at, 2) }
}

const commands: Record<string, (args: string[]) => void> = {
  build(args) {
    const start = performance.now()
    buildWorld(writeBuilt, takeRegion(args).region)
    console.log(`The world is built (${((performance.now() - start) / 1000).toFixed(1)} s).`)
  },
  check(args) {
    const { region } = takeRegion(args)
    if (region) {
      console.log(reviewRegion(region))
      return
    }
    const faults = checkWorld()
    for (const fault of faults) console.error(fault)
    console.log(faults.length ? `${faults.length} faults in the world.` : 'The world is sound.')
    const left = whatIsLeft()
    if (left) console.log(left)
    if (faults.length) process.exitCode = 1
  },
  streets([id = '']) {
    const { table, streets } = unfoldQuarter(id)
    console.log(`${streets} streets of "${id}" stand in world/atlas/${table} now.`)
  },
  map(args) {
    const { region, rest } = takeRegion(args)
    drawMap(readMapOptions(rest, region?.box))
  },
}

const command = process.argv[2]
if (!Object.hasOwn(commands, command)) {
  console.error(`"${command}" is not a command of the world builder: ${Object.keys(commands).join(', ')}.`)
  process.exitCode = 2
} else {
  try {
    commands[command](process.argv.slice(3))
  } catch (error) {
    console.error(error instanceof Error ? error.message : error)
    process.exitCode = 1
  }
}

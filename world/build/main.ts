import { buildWorld } from './build.ts'
import { drawMap, readMapOptions } from './map.ts'
import { writeBuilt } from './output.ts'

const commands: Record<string, (args: string[]) => void | Promise<void>> = {
  build() {
    const start = performance.now()
    buildWorld(writeBuilt)
    console.log(`The world is built (${((performance.now() - start) / 1000).toFixed(1)} s).`)
  },
  async check() {
    // The check knows the vehicles and the drawings. It's a file of its own, so that a change to those doesn't have the world rebuilt.
    const { checkWorld } = await import('../check/check.ts')
    const faults = checkWorld()
    for (const fault of faults) console.error(fault)
    console.log(faults.length ? `${faults.length} faults in the world.` : 'The world is sound.')
    if (faults.length) process.exitCode = 1
  },
  map: (args) => drawMap(readMapOptions(args)),
}

const command = process.argv[2]
if (!Object.hasOwn(commands, command)) {
  console.error(`"${command}" is not a command of the world builder: ${Object.keys(commands).join(', ')}.`)
  process.exitCode = 2
} else {
  try {
    await commands[command](process.argv.slice(3))
  } catch (error) {
    console.error(error instanceof Error ? error.message : error)
    process.exitCode = 1
  }
}

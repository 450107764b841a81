// Finds colours that a canvas can't read. It ignores them without an error, and goes on with the colour before.
import { expect, inject, test } from 'vitest'
import { drawing } from '../../src/render/c2d/drawing.ts'
import { createWorld } from '../../src/world/createWorld.ts'
import { setWorld } from '../../src/world/current.ts'
import { kindsOfThings } from '../../tools/art/things.ts'
import { fixtureManifest, fixtureTileIndex } from '../fixtureWorld.ts'
import { openGame } from '../pageDriver.js'
import { installCanvasTypes, recordingContext } from '../recordingContext.ts'

test('the browser reads every colour of every drawing', async () => {
  installCanvasTypes()
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  const recording = recordingContext()
  drawing.currentContext = recording.ctx
  for (const { things } of Object.values(kindsOfThings([]))) for (const { draw } of things()) draw()
  const inks = new Set(recording.calls.flatMap(({ fill, stroke }) => [fill, stroke]).filter((ink) => typeof ink === 'string'))
  expect(inks.size).toBeGreaterThan(200)

  const game = await openGame({ address: inject('address') })
  const unread = await game.page.evaluate(
    (inks) => {
      const ctx = new OffscreenCanvas(1, 1).getContext('2d')!
      const after = (before: string, ink: string) => {
        ctx.fillStyle = before
        ctx.fillStyle = ink
        return ctx.fillStyle
      }
      return inks.filter((ink) => after('#010203', ink) !== after('#040506', ink))
    },
    [...inks],
  )
  expect(unread).toEqual([])
  await game.close()
})

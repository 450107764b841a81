import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../test/fixtureWorld.ts'
import { memoryStorage } from '../../test/memoryStorage.ts'
import { createWorld } from '../world/createWorld.ts'
import { setWorld, world } from '../world/current.ts'
import { validateContent, validateContentUi } from './contentDocument.ts'

setWorld(createWorld(fixtureManifest, fixtureTileIndex()))

test.each([
  [{}],
  [{ version: 0 }],
  [{ version: 'abc' }],
  [{ version: { valueOf: 1, toString: 1 } }],
  [[]],
  [null],
  ['{}'],
  [{ version: 1, npcs: 7 }],
  [{ version: 1, lotes: {} }],
])('%o is no content', (document) => expect(validateContent(document)).toBeNull())

test('entries that miss something are left out, and long texts are cut', () => {
  const place = { x: 100.5, y: 200 }
  const document = validateContent({
    version: '2',
    supporters: [{ name: 'Ana', tier: 7, msg: 'm'.repeat(90) }, { name: 'Leo', tier: -3 }, { tier: 2 }, null, 'Eva'],
    npcs: [
      { id: 'a', name: 'Ana', ...place },
      { id: 'b', name: 'Leo', lat: 80, lon: 0 },
      { name: 'Eva', ...place },
    ],
    lotes: [
      { id: 1, name: 'Panadería Central', kind: 'Store', parcel: 'lote_1' },
      { id: 2, name: 'Sin lugar' },
    ],
  })
  expect(document).toEqual({
    version: 2,
    meta: {},
    supporters: [
      { name: 'Ana', tier: 4, msg: 'm'.repeat(80) },
      { name: 'Leo', tier: 1, msg: null },
    ],
    npcs: [{ id: 'srv_a', name: 'Ana', line: '¡Pura vida!', ...place, district: world.districtAt(100, 200).id }],
    lotes: [
      {
        ...{ id: '1', name: 'Panadería Central', label: 'PANADERÍA CENT', kind: 'billboard' },
        ...{ x: null, y: null, parcel: 'lote_1', tone: '#f3c969' },
      },
    ],
    ui: {},
  })
})

test('of looks, texts and sounds only what can be shown and heard is kept', () => {
  const tone = { from: 440, dur: 0.1, gain: 0.2 }
  const sounds = {
    constructor: { bus: 'voice', steps: Array(30).fill({ tone: { ...tone, to: 50_000 } }) },
    Menu_ok: { steps: [{ tone }] },
    deaf: { steps: [{ tone: { ...tone, from: 10 } }, { tone: { ...tone, gain: 3 } }, { noise: {} }, 5] },
    wind: { bus: 'ambience', steps: [{ noise: { dur: 1, gain: 0.1, at: 99, band: 900 } }] },
  }
  const ui = validateContentUi({ theme: { gold: ' red ', ink: 4, deep: ' ' }, strings: { en: { a: 'A', b: 2 }, es: {}, fr: 1 }, sounds })
  expect(ui).toMatchObject({ theme: { gold: 'red' }, strings: { en: { a: 'A' } } })
  expect(Object.keys({ ...ui.theme, ...ui.strings })).toEqual(['gold', 'en'])
  expect(Object.keys(ui.sounds ?? {})).toEqual(['constructor', 'wind'])
  expect(ui.sounds?.constructor).toMatchObject({ bus: 'sfx', steps: { length: 24, 0: { tone: { from: 440, to: 440, at: 0 } } } })
  expect(ui.sounds?.wind.steps).toEqual([{ noise: { dur: 1, gain: 0.1, at: 0, band: 900 } }])
})

let answer = { status: 200, body: '' }
const host = createServer((_, response) => response.writeHead(answer.status).end(answer.body))
beforeAll(() => new Promise<void>((listening) => host.listen(0, 'localhost', listening)))
afterAll(() => void host.close())
beforeEach(() => {
  vi.stubEnv('VITE_CONTENT_ADDRESS', `http://localhost:${(host.address() as AddressInfo).port}/content.json`)
  vi.stubGlobal('localStorage', memoryStorage())
})
afterEach(() => {
  vi.unstubAllEnvs()
  vi.unstubAllGlobals()
})

/** One start of the game, with what its listeners saw. */
async function visit(status: number, body: string) {
  answer = { status, body }
  vi.resetModules()
  // The modules are loaded anew, so their world has to be set anew too.
  const current = await import('../world/current.ts')
  current.setWorld(world)
  const { RemoteContent } = await import('./content.ts')
  const seen: string[] = []
  RemoteContent.onChange(() => seen.push(RemoteContent.supporters.map(({ name }) => name).join()))
  await RemoteContent.load()
  return seen
}

test('a document counts from its arrival, and again at the next start, until a sound one replaces it', async () => {
  const from = (name: string) => JSON.stringify({ version: 1, supporters: [{ name }] })
  expect(await visit(404, from('Eva'))).toEqual([])
  expect(await visit(200, from('Ana'))).toEqual(['Ana'])
  expect(await visit(500, from('Eva'))).toEqual(['Ana'])
  expect(await visit(200, '<html>')).toEqual(['Ana'])
  expect(await visit(200, '{"version":0}')).toEqual(['Ana'])
  expect(await visit(200, from('Leo'))).toEqual(['Ana', 'Leo'])
})

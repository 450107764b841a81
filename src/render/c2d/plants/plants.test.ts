import { expect, test } from 'vitest'
import { recordingContext } from '../../../../test/recordingContext.ts'
import { flora } from '../../../assets/flora.ts'
import type { FloraForm } from '../../../assets/floraTypes.ts'
import { renderLook } from '../renderLook.ts'
import { pickFromMix } from './mix.ts'
import { paintFloraSpecies, speciesById } from './plants.ts'

const solarAt = (alt: number) => ({ sun: { x: 1, y: 0, alt }, model: renderLook.sunShadow })

function painted(id: string, frame: Parameters<typeof paintFloraSpecies>[3]) {
  const { ctx, calls } = recordingContext()
  const species = speciesById(id)
  paintFloraSpecies(ctx, species, flora.forms[species.form], frame)
  return calls
}

test.each(Object.keys(flora.species))('a %s is drawn alike every time, and differs from the next one', (id) => {
  const solar = solarAt(1)
  const first = painted(id, { x: 40, y: 50, solar })
  expect(first.filter(({ name }) => name === 'fill' || name === 'stroke').length).toBeGreaterThan(2)
  expect(painted(id, { x: 40, y: 50, solar, seed: undefined })).toEqual(first)
  const shape = (calls: typeof first, x: number) => calls.map(({ args }) => args.map((arg, i) => (i % 2 ? 0 : Math.round(Number(arg) - x))))
  expect(shape(painted(id, { x: 90, y: 50, solar }), 90)).not.toEqual(shape(first, 40))
})

test.each([
  [1, 0.18, 1],
  [0, 1.13, 0.45],
])('with the sun at %d a shadow lies %d radii off', (alt, reach, alpha) => {
  const shadow = painted('almendro', { x: 100, y: 50, solar: solarAt(alt) }).find(({ name }) => name === 'ellipse')!
  const radius = 10.5 * 1.16
  expect(shadow.args[0]).toBeCloseTo(100 + reach * radius)
  expect(shadow.args[1]).toBe(53)
  expect(shadow).toMatchObject({ fill: 'rgba(0,0,0,0.24)', alpha })
})

test('a mangrove stands on mud at low tide, and its crown comes down to the water at high tide', () => {
  const at = (tide: number) => painted('mangle_rojo', { x: 0, y: 0, tide, shadowModel: renderLook.sunShadow })
  const mud = ({ fill }: { fill: unknown }) => String(fill).startsWith('rgba(84,68,44')
  expect(at(0.84).some(mud)).toBe(true)
  expect(at(0.85).some(mud)).toBe(false)
  const crownY = (tide: number) => at(tide).findLast(({ name }) => name === 'moveTo')!.args[1] as number
  expect(crownY(0)).toBeLessThan(crownY(1))
})

test('a slip in the flora is told by its name', () => {
  const { ctx } = recordingContext()
  const almendro = speciesById('')
  const form = { ...flora.forms.rhizophora_tidal, generator: 'bush' } as unknown as FloraForm
  expect(() => speciesById('baobab')).toThrow('unknown flora species: baobab')
  expect(() => paintFloraSpecies(ctx, { ...almendro, form: 'bonsai' }, flora.forms.bonsai)).toThrow('bonsai')
  expect(() => paintFloraSpecies(ctx, almendro, form)).toThrow('unknown flora generator: bush')
  expect(() => paintFloraSpecies(ctx, almendro, flora.forms.almendro_tiered)).toThrow('requires frame.solar')
  const roots = { ...flora.forms.rhizophora_tidal, roots: { architecture: 'aerial' } } as unknown as FloraForm
  expect(() => paintFloraSpecies(ctx, speciesById('mangle_rojo'), roots, { showShadow: false })).toThrow('architecture: aerial')
})

test.each([
  [0.34, 'mangle_rojo_caballero'],
  [0.341, 'mangle_pinuela'],
  [1, 'palo_de_sal'],
])('%d of the way through the channel edge grows %s', (u, species) => {
  expect(pickFromMix(flora.mangroveMixes.channel_edge.weights, u)).toBe(species)
})

/*
 * Checks the drawing of single plants by recording the canvas calls and comparing their names,
 * places and inks. `painted` sends one species through `paintFloraSpecies` with a new context, so
 * two results can be compared without leftovers. The cases cover repeatability, shadows, tides,
 * error messages and the limits in a species mix.
 */
import { expect, test } from 'vitest'
import { recordingContext } from '../../../../test/recordingContext.ts'
import { flora } from '../../../assets/flora.ts'
import type { FloraForm } from '../../../assets/floraTypes.ts'
import { renderLook } from '../renderLook.ts'
import { pickFromMix } from './mix.ts'
import { paintFloraSpecies, speciesById } from './plants.ts'

/**
 * The sun's direction is fixed along x, so a shadow's distance can be read from x alone. Only the
 * altitude varies, from 0 for the lowest sun here to 1.
 */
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
  // A `seed` key that holds undefined must act like a missing one: the default from the place is
  // used, and it is written after the frame is spread, so undefined can't overwrite it.
  expect(painted(id, { x: 40, y: 50, solar, seed: undefined })).toEqual(first)
  const shape = (calls: typeof first, x: number) => calls.map(({ args }) => args.map((arg, i) => (i % 2 ? 0 : Math.round(Number(arg) - x))))
  expect(shape(painted(id, { x: 90, y: 50, solar }), 90)).not.toEqual(shape(first, 40))
})

test('the lower the sun, the farther from its tree a shadow lies, and the paler it is', () => {
  const shadowAt = (alt: number) => {
    const { args, alpha } = painted('almendro', { x: 100, y: 50, solar: solarAt(alt) }).find(({ name }) => name === 'ellipse')!
    return { away: (args[0] as number) - 100, alpha }
  }
  const [noon, dusk] = [shadowAt(1), shadowAt(0)]
  expect(noon.away).toBeGreaterThan(0)
  expect(dusk.away).toBeGreaterThan(4 * noon.away)
  expect(dusk.alpha).toBeLessThan(0.6 * noon.alpha)
})

test('a mangrove stands on mud at low tide, and its crown comes down to the water at high tide', () => {
  const at = (tide: number) => painted('mangle_rojo', { x: 0, y: 0, tide, shadowModel: renderLook.sunShadow })
  const mud = ({ fill }: { fill: unknown }) => String(fill).startsWith(`rgba(${speciesById('mangle_rojo').mud}`)
  // Mud is drawn only while the tide is strictly below the form's limit, so it is there at 0.84
  // and gone at 0.85.
  expect(at(0.84).some(mud)).toBe(true)
  expect(at(0.85).some(mud)).toBe(false)
  // The crown's layers are painted last, so the last `moveTo` belongs to the crown. A smaller y is
  // higher on the screen.
  const crownY = (tide: number) => at(tide).findLast(({ name }) => name === 'moveTo')!.args[1] as number
  expect(crownY(0)).toBeLessThan(crownY(1))
})

test('a slip in the flora is told by its name', () => {
  const { ctx } = recordingContext()
  // An empty id falls back to the default tree species, while an unknown one throws.
  const almendro = speciesById('')
  const form = { ...flora.forms.rhizophora_tidal, generator: 'bush' } as unknown as FloraForm
  expect(() => speciesById('baobab')).toThrow('unknown flora species: baobab')
  expect(() => paintFloraSpecies(ctx, { ...almendro, form: 'bonsai' }, flora.forms.bonsai)).toThrow('bonsai')
  expect(() => paintFloraSpecies(ctx, almendro, form)).toThrow('unknown flora generator: bush')
  expect(() => paintFloraSpecies(ctx, almendro, flora.forms.almendro_tiered)).toThrow('requires frame.solar')
  const roots = { ...flora.forms.rhizophora_tidal, roots: { architecture: 'aerial' } } as unknown as FloraForm
  // The shadow is switched off because the mud and shadow come before the roots, and a missing
  // shadow model would throw first and hide the error looked for here.
  expect(() => paintFloraSpecies(ctx, speciesById('mangle_rojo'), roots, { showShadow: false })).toThrow('architecture: aerial')
})

test.each([
  [0.34, 'mangle_rojo_caballero'],
  [0.341, 'mangle_pinuela'],
  [1, 'palo_de_sal'],
])('%d of the way through the channel edge grows %s', (u, species) => {
  // The first share ends between 0.34 and 0.341 of the total weight. A `u` of 1 is lowered to
  // 0.999999999 before it is used.
  expect(pickFromMix(flora.mangroveMixes.channel_edge.weights, u)).toBe(species)
})

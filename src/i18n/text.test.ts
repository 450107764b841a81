import { afterEach, expect, test, vi } from 'vitest'
import { stages } from '../../world/atlas/manifest/stages.ts'
import englishStages from './stages.en.json' with { type: 'json' }
import { languageIds, uiStrings } from './text.ts'

afterEach(() => vi.unstubAllGlobals())

/** The texts on a page whose browser speaks `language`, and which has `stored` as the player's choice. */
async function openedWith(language: string, stored: string | null = null) {
  vi.resetModules()
  vi.stubGlobal('window', {})
  vi.stubGlobal('navigator', { language })
  vi.stubGlobal('localStorage', { getItem: () => stored, setItem: () => {} })
  return import('./text.ts')
}

test.each(languageIds().filter((id) => id !== 'es'))('"%s" says what Spanish says, about the same figures', (id) => {
  const gaps = (texts: Record<string, string>) =>
    Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, [...new Set(text.match(/\{\w+\}/g))].sort()]))
  expect(gaps(uiStrings[id])).toEqual(gaps(uiStrings.es))
})

test('every stage has its English texts', () => {
  expect(Object.keys(englishStages).sort()).toEqual(stages.map(({ id }) => id).sort())
})

test.each([
  ['es-CR', null, 'es'],
  ['en-US', null, 'en'],
  ['xx', null, 'en'],
  ['', null, 'es'],
  ['es-CR', 'en', 'en'],
  ['es-CR', 'xx', 'es'],
])('a browser in "%s" with "%s" stored starts in %s', async (language, stored, expected) => {
  expect((await openedWith(language, stored)).currentLanguage()).toBe(expected)
})

test('the publisher overrides texts of one language, and takes them back with the next document', async () => {
  const { setRemoteStrings, translate, translateNamed } = await openedWith('en')
  setRemoteStrings({
    en: { 'hud.time': 'Clock', 'hud.combo': '' },
    es: { 'hud.score': 'Marcador', 'promo.fair': '¡Feria en {place}, {place}!' },
  })
  expect(translate('hud.time')).toBe('Clock')
  expect(translate('hud.combo')).toBe('')
  expect(translate('hud.score')).toBe('Score')
  expect(translateNamed('promo.fair', { place: 'Carmen' })).toBe('¡Feria en Carmen, Carmen!')
  setRemoteStrings(undefined)
  expect(translate('hud.time')).toBe('Time')
  expect(translateNamed('promo.fair')).toBe('promo.fair')
  expect(translateNamed('constructor')).toBe('constructor')
})

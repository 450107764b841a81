import { afterEach, expect, test, vi } from 'vitest'
import englishStrings from './en.json' with { type: 'json' }
import spanishStrings from './es.json' with { type: 'json' }

afterEach(() => vi.unstubAllGlobals())

/** The texts as a page finds them that has this language set and this choice stored. */
async function openedWith(language: string, stored: string | null = null) {
  vi.resetModules()
  vi.stubGlobal('window', {})
  vi.stubGlobal('navigator', { language })
  vi.stubGlobal('localStorage', { getItem: () => stored, setItem: () => {} })
  return import('./text.ts')
}

test('both languages say the same things about the same figures', () => {
  const gaps = (texts: Record<string, string>) =>
    Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, [...new Set(text.match(/\{\w+\}/g))].sort()]))
  expect(gaps(englishStrings)).toEqual(gaps(spanishStrings))
})

test.each([
  ['es-CR', null, 'es'],
  ['en-US', null, 'en'],
  ['fr-FR', null, 'en'],
  ['', null, 'es'],
  ['es-CR', 'en', 'en'],
  ['es-CR', 'de', 'es'],
])('a browser in "%s" with "%s" stored starts in %s', async (language, stored, expected) => {
  expect((await openedWith(language, stored)).currentLanguage()).toBe(expected)
})

test('the publisher overrides texts of one language, and takes them back with the next document', async () => {
  const { setRemoteStrings, translate } = await openedWith('en')
  setRemoteStrings({
    en: { 'hud.time': 'Clock', 'hud.combo': '' },
    es: { 'hud.score': 'Marcador', 'promo.fair': '¡Feria en {place}, {place}!' },
  })
  expect(translate('hud.time')).toBe('Clock')
  expect(translate('hud.combo')).toBe('')
  expect(translate('hud.score')).toBe('Score')
  expect(translate('promo.fair', { place: 'Carmen' })).toBe('¡Feria en Carmen, Carmen!')
  setRemoteStrings(undefined)
  expect(translate('hud.time')).toBe('Time')
  expect(translate('promo.fair')).toBe('promo.fair')
  expect(translate('constructor')).toBe('constructor')
})

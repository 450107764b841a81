// Dresses the page: the publisher's theme over the stylesheet's own tokens, and each screen's accent over both.
import designTokens from '../../assets/designTokens.json' with { type: 'json' }
import { installCustomSounds } from '../../audio/soundTable.ts'
import { setRemoteStrings } from '../../i18n/text.ts'
import type { ContentUi } from '../../services/contentDocument.ts'
import { world } from '../../world/current.ts'

const { tokens } = designTokens
const filled = (value: unknown) => (typeof value === 'string' && value.trim() ? value.trim() : null)

/** Tokens that the theme doesn't name go back to the stylesheet's value. */
function applyTheme(theme: Record<string, unknown> = {}) {
  const { style } = document.documentElement
  for (const { id, css } of tokens) {
    const value = Object.hasOwn(theme, id) ? filled(theme[id]) : null
    if (value) style.setProperty(css, value)
    else style.removeProperty(css)
  }
}

export function applyContentUi({ theme, strings, sounds }: ContentUi) {
  applyTheme(theme)
  setRemoteStrings(strings)
  installCustomSounds(sounds)
}

/** After `applyContentUi`, so that the screen has the last word. */
export function applyScreenTheme(screen: string, { theme = {} }: ContentUi) {
  const own = world.EDITOR_UI?.screens?.[screen]
  const { style } = document.documentElement
  const dress = (id: string, value: string | undefined) => {
    const token = tokens.find((one) => one.id === id)
    if (token) style.setProperty(token.css, value || filled(theme[id]) || token.default)
  }
  dress('gold', own?.accent)
  dress('editorScreenBg', own?.background)
}

// Dresses the page: the publisher's theme over the stylesheet's own tokens, and each screen's accent over both.
import designTokens from '../../assets/designTokens.json' with { type: 'json' }
import { installCustomSounds } from '../../audio/soundTable.ts'
import { setRemoteStrings } from '../../i18n/text.ts'
import type { ContentUi } from '../../services/contentDocument.ts'
import { world } from '../../world/current.ts'

const { tokens } = designTokens
type Token = (typeof tokens)[number]

/** How the stylesheet uses a token of each type. */
const uses: Record<string, (value: string) => [property: string, value: string]> = {
  color: (value) => ['color', value],
  channelRgb: (value) => ['color', `rgba(${value}, 1)`],
  channelOklch: (value) => ['color', `oklch(${value} / 1)`],
  fontStack: (value) => ['font-family', value],
}

/** The theme's value, if it is of the token's type: any other might load something from another host. */
function themed({ id, type }: Token, theme: Record<string, string>): string | null {
  if (!Object.hasOwn(theme, id)) return null
  const value = theme[id]
  const [property, used] = uses[type](value)
  // A `var()` or the like can stand for anything, and counts as sound everywhere.
  return CSS.supports(property, used) && !CSS.supports('width', used) ? value : null
}

/** Tokens that the theme doesn't name go back to the stylesheet's value. */
function applyTheme(theme: Record<string, string> = {}) {
  const { style } = document.documentElement
  for (const token of tokens) {
    const value = themed(token, theme)
    if (value) style.setProperty(token.css, value)
    else style.removeProperty(token.css)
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
    if (token) style.setProperty(token.css, value || themed(token, theme) || token.default)
  }
  dress('gold', own?.accent)
  dress('editorScreenBg', own?.background)
}

// Sets the page's colours and fonts: the publisher's theme replaces the stylesheet's tokens, and each screen's accent replaces both.
import designTokens from '../../assets/designTokens.json' with { type: 'json' }
import { installCustomSounds } from '../../audio/soundTable.ts'
import { setRemoteStrings } from '../../i18n/text.ts'
import type { ContentUi } from '../../services/contentDocument.ts'
import { world } from '../../world/current.ts'

const { tokens } = designTokens
type Token = (typeof tokens)[number]

/** For each type of token a property in which the stylesheet uses it. */
const uses: Record<string, (value: string) => [property: string, value: string]> = {
  color: (value) => ['color', value],
  channelRgb: (value) => ['color', `rgba(${value}, 1)`],
  channelOklch: (value) => ['color', `oklch(${value} / 1)`],
  fontStack: (value) => ['font-family', value],
}

/** The theme's value for a token, if it has the token's type. Others are refused, since they could load files from other hosts. */
function themed({ id, type }: Token, theme: Record<string, string>): string | null {
  if (!Object.hasOwn(theme, id)) return null
  const value = theme[id]
  const [property, used] = uses[type](value)
  // Values such as `var()` are valid in every property, so they are recognised by being valid as a width too.
  return CSS.supports(property, used) && !CSS.supports('width', used) ? value : null
}

/** Applies the theme. Tokens that it doesn't name get back the stylesheet's value. */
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

/** Applies a screen's own colours. Has to be called after `applyContentUi`, which would replace them. */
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

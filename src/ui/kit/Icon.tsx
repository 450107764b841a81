import type { ComponentChildren, CSSProperties } from 'preact'
import { ICONS, type IconName } from './icons.tsx'

interface Look {
  size?: number
  class?: string
  style?: CSSProperties
}

const Drawing = ({ size = 18, class: name, style, children }: Look & { children: ComponentChildren }) => (
  <svg viewBox="0 0 24 24" width={size} height={size} class={name} style={{ verticalAlign: '-3px', ...style }} aria-hidden="true">
    {children}
  </svg>
)

/** An icon. Unknown names draw nothing, since they may come from the map editor's shop. */
export function Icon({ name, ...look }: Look & { name: IconName | (string & {}) }) {
  return Object.hasOwn(ICONS, name) ? <Drawing {...look}>{ICONS[name as IconName]()}</Drawing> : null
}

/** The icon beside every amount of coins. */
export const CoinIcon = (look: Look) => (
  <Drawing {...look}>
    <circle cx="12" cy="12" r="11" fill="#e8b53a" stroke="#a87b18" stroke-width="1.5" />
    <circle cx="12" cy="12" r="8.4" fill="none" stroke="#a87b18" stroke-width=".9" opacity=".7" />
    <rect x="13.4" y="4.6" width="1.5" height="5" rx=".75" fill="#a87b18" transform="rotate(14 14.2 7)" />
    <path d="M8.2 8.5h7.6l-1.2 9H9.4z" fill="#fff8ea" stroke="#a87b18" stroke-width=".9" stroke-linejoin="round" />
    <path d="M8.4 10.2h7.2l-.4 2.8H8.8z" fill="#d63a30" opacity=".9" />
  </Drawing>
)

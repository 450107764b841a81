// The icons, on a grid of 24 units. Lines are 2 wide and have round ends. Filled shapes have a thin outline in their own colour,
// which rounds their corners. Shapes without a colour take that of the text around.
import type { ComponentChildren } from 'preact'

const line = { fill: 'none', stroke: 'currentColor', 'stroke-width': 2, 'stroke-linecap': 'round', 'stroke-linejoin': 'round' } as const
const solid = (color = 'currentColor') => ({ fill: color, stroke: color, 'stroke-width': 1.4, 'stroke-linejoin': 'round' }) as const
const edged = (color: string, edge: string) => ({ ...solid(color), stroke: edge }) as const

const speaker = <path {...solid()} d="M3.6 9.6h3.3l4.6-3.9v12.6l-4.6-3.9H3.6z" />
const wheel = (x: number, y: number, r: number) => <circle cx={x} cy={y} r={r} fill="currentColor" />

const medal = (disc: string, ribbon: string) => () => (
  <>
    <path {...solid(ribbon)} d="M6.6 2.8h3.9L12 6.4l1.5-3.6h3.9l-3.6 7.4h-3.6z" />
    <circle cx="12" cy="15.4" r="5.8" {...edged(disc, ribbon)} />
    <circle cx="12" cy="15.4" r="3.1" fill="none" stroke={ribbon} stroke-width="1.3" opacity=".7" />
  </>
)

export const ICONS = {
  cart: () => (
    <>
      <path {...line} d="M2.6 4h2.5l2.5 10.6h10.2l2.5-8H6" />
      {wheel(9, 19, 1.8)}
      {wheel(16.6, 19, 1.8)}
    </>
  ),
  heart: () => <path {...solid()} d="M12 20C6 15.8 3.4 12.6 3.4 9A4.5 4.5 0 0 1 12 7.2 4.5 4.5 0 0 1 20.6 9c0 3.6-2.6 6.8-8.6 11z" />,
  gear: () => (
    <>
      <circle cx="12" cy="12" r="5.7" {...line} stroke-width="2.4" />
      {wheel(12, 12, 1.9)}
      <path
        {...line}
        stroke-width="3.2"
        d="M12 4.6V3.4M12 20.6v-1.2M4.6 12H3.4M20.6 12h-1.2M6.8 6.8l-.9-.9M18.1 18.1l-.9-.9M6.8 17.2l-.9.9M18.1 5.9l-.9.9"
      />
    </>
  ),
  sound: () => (
    <>
      {speaker}
      <path {...line} d="M15 9.2a4.4 4.4 0 0 1 0 5.6M17.9 6.3a8.6 8.6 0 0 1 0 11.4" />
    </>
  ),
  mute: () => (
    <>
      {speaker}
      <path {...line} d="M15.6 9.4l5.2 5.2M20.8 9.4l-5.2 5.2" />
    </>
  ),
  pin: () => (
    <>
      <path {...solid()} d="M12 21.2c-4.4-4.7-6.6-8.2-6.6-11.4a6.6 6.6 0 0 1 13.2 0c0 3.2-2.2 6.7-6.6 11.4z" />
      <circle cx="12" cy="9.7" r="2.6" fill="#fff" />
    </>
  ),
  pause: () => (
    <>
      <rect x="5.4" y="4" width="4.8" height="16" rx="1.7" fill="currentColor" />
      <rect x="13.8" y="4" width="4.8" height="16" rx="1.7" fill="currentColor" />
    </>
  ),
  hand: () => (
    <>
      <path {...line} stroke-width="2.7" d="M8.3 12V6.2M11.6 11V4M14.9 11.2V4.9M18.2 13V7.7M7.6 16.6l-3.3-4" />
      <path {...solid()} d="M7.7 11.4h11.1v4.4c0 3-2.1 5.2-5 5.2h-1.5c-1.9 0-3.1-.8-4.2-2.4l-1.4-2.4z" />
    </>
  ),
  lock: () => (
    <>
      <rect x="4.8" y="10.6" width="14.4" height="10" rx="2.6" fill="currentColor" />
      <path {...line} stroke-width="2.3" d="M8 10.6V7.9a4 4 0 0 1 8 0v2.7" />
    </>
  ),
  cap: () => (
    <>
      <path {...solid()} d="M12 4.8l9.4 4.4L12 13.6 2.6 9.2z" />
      <path {...solid()} d="M6.8 13.7v3.2c1.4 1.3 3.2 2 5.2 2s3.8-.7 5.2-2v-3.2L12 16.2z" />
      <path {...line} stroke-width="1.7" d="M20.6 9.8v5.6" />
    </>
  ),
  ad: () => (
    <>
      <rect x="2.8" y="4.8" width="18.4" height="14.4" rx="3" {...line} />
      <path {...solid()} d="M10.2 9.2v5.6l4.8-2.8z" />
    </>
  ),
  coffee: () => (
    <>
      <path {...line} d="M4.4 10h11.8v5.4a4.2 4.2 0 0 1-4.2 4.2H8.6a4.2 4.2 0 0 1-4.2-4.2zM16.2 11.4h1.4a2.5 2.5 0 0 1 0 5h-1.7" />
      <path {...line} stroke-width="1.7" d="M8.4 6.8c-.9-1.1.9-2 0-3.2M12.4 6.8c-.9-1.1.9-2 0-3.2" />
    </>
  ),
  medal3: medal('#c07a44', '#8f5a30'),
  medal2: medal('#b9bec9', '#8b909b'),
  medal1: medal('#e8b53a', '#b3841e'),
  crown: () => (
    <path {...edged('#e8b53a', '#b3841e')} d="M4.4 19L2.7 9.6l3.5 2.9L7.9 6.4l2.3 4.9L12 4.4l1.8 6.9 2.3-4.9 1.7 6.1 3.5-2.9L19.6 19z" />
  ),
  sun: () => (
    <>
      {wheel(12, 12, 4.8)}
      <path {...line} d="M12 4.2V2.8M12 21.2v-1.4M4.2 12H2.8M21.2 12h-1.4M6.5 6.5l-1-1M18.5 18.5l-1-1M6.5 17.5l-1 1M18.5 5.5l-1 1" />
    </>
  ),
  sunset: () => (
    <>
      <path {...solid()} d="M6.6 16.2a5.4 5.4 0 0 1 10.8 0z" />
      <path {...line} d="M2.6 17.4h18.8M12 7V4.6M5.4 9.8L3.8 8.2M18.6 9.8l1.6-1.6" />
    </>
  ),
  storm: () => (
    <>
      <path {...solid()} d="M7 13.6a3.9 3.9 0 0 1-.4-7.8 5.5 5.5 0 0 1 10.5-.3 4.1 4.1 0 0 1 .1 8.1z" />
      <path {...solid('#ffe06b')} stroke-width=".8" d="M12.6 12.4l-3.4 5.2h2.5l-1 4.4 4.6-6h-2.7l1.5-3.6z" />
    </>
  ),
  moon: () => <path {...solid()} d="M20.2 14.4A8.7 8.7 0 1 1 9.6 3.8a7.2 7.2 0 0 0 10.6 10.6z" />,
  target: () => (
    <>
      <circle cx="12" cy="12" r="9" {...line} />
      <circle cx="12" cy="12" r="5" {...line} />
      {wheel(12, 12, 1.9)}
    </>
  ),
  clock: () => (
    <>
      <circle cx="12" cy="12" r="9" {...line} />
      <path {...line} d="M12 6.8V12l3.5 2.1" />
    </>
  ),
  snow: () => <path {...line} stroke-width="1.9" d="M12 2.8v18.4M4 7.4l16 9.2M20 7.4L4 16.6M9.3 4.4L12 7l2.7-2.6M9.3 19.6L12 17l2.7 2.6" />,
  flame: () => (
    <path
      {...solid('#ff7a3d')}
      d="M12.5 2.8c.3 4 5.7 6.2 5.7 11.2a6.2 6.2 0 0 1-12.4 0c0-2.5 1.2-4.2 2.5-5.6.2 1.7.9 2.6 2 3.1-.4-3.2.2-6.2 2.2-8.7z"
    />
  ),
  cube: () => (
    <>
      <rect x="3.8" y="3.8" width="16.4" height="16.4" rx="3" {...line} />
      <path {...line} d="M3.8 9.4h16.4M12 9.4v4" opacity=".7" />
    </>
  ),
  rocket: () => (
    <>
      <path {...solid()} opacity=".5" d="M7.2 12.6l-3.4 3.8v4l4.4-2.6M16.8 12.6l3.4 3.8v4l-4.4-2.6" />
      <path {...solid()} d="M12 2.6c3 2.4 4.4 5.6 4.4 9.2 0 2.1-.5 4-1.3 5.8H8.9c-.8-1.8-1.3-3.7-1.3-5.8 0-3.6 1.4-6.8 4.4-9.2z" />
      <circle cx="12" cy="9.8" r="2.1" fill="#fff" />
      <path {...line} d="M12 20.2v1.2" />
    </>
  ),
  phone: () => (
    <>
      <rect x="6.4" y="2.4" width="11.2" height="19.2" rx="2.8" {...line} />
      <path {...line} stroke-width="1.8" d="M10.6 18.3h2.8" />
    </>
  ),
  bolt: () => <path {...edged('#ffe06b', '#b3841e')} d="M13.8 2.6L5.2 13.8h5.7l-1.5 7.6 9.4-11.8h-6.2z" />,
  car: () => (
    <>
      <path
        fill="currentColor"
        fill-rule="evenodd"
        d="M2.4 15.4v-2.5c0-1.2.8-2.1 2-2.3l2.3-.4 2.1-3.3C9.2 6.3 9.9 6 10.7 6h3.9c.8 0 1.5.4 1.9 1l2 3.2 1.3.3c1.2.3 1.9 1.2 1.9 2.4v2.5c0 .8-.6 1.4-1.4 1.4H3.8c-.8 0-1.4-.6-1.4-1.4zM9 10.2h2.9V7.7h-1.1c-.3 0-.5.1-.6.3zM13.5 10.2h3.1l-1.3-2.2c-.1-.2-.3-.3-.6-.3h-1.2z"
      />
      {wheel(7, 16.8, 2.5)}
      {wheel(17, 16.8, 2.5)}
    </>
  ),
} satisfies Record<string, () => ComponentChildren>

export type IconName = keyof typeof ICONS

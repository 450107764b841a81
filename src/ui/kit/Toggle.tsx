import type { ButtonHTMLAttributes } from 'preact'

/** A switch, or one of several choices. It's gold while it's on. */
export const Toggle = ({ on, ...props }: ButtonHTMLAttributes & { on: boolean }) => (
  <button type="button" class={`btn ${on ? 'gold' : 'secondary'}`} aria-pressed={on} {...props} />
)

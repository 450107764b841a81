import type { ComponentChildren } from 'preact'

export const TitlePill = ({ children }: { children: ComponentChildren }) => (
  <div class="title-pill">
    <span class="dot" />
    {children}
  </div>
)

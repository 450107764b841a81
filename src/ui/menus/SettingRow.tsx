import type { ComponentChildren } from 'preact'

interface Props {
  label: string
  desc?: string
  children: ComponentChildren
}

export const SettingRow = ({ label, desc, children }: Props) => (
  <div class="set-row">
    <span class="set-lbl">
      {label}
      {desc && <span class="set-desc">{desc}</span>}
    </span>
    {children}
  </div>
)

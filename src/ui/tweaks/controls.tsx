// The controls of a tweaks panel.
import type { ComponentChildren } from 'preact'

export const TweakSection = ({ label, children }: { label: string; children: ComponentChildren }) => (
  <>
    <div class="twk-sect">{label}</div>
    {children}
  </>
)

export const TweakRow = ({ label, value, children }: { label: string; value?: string; children?: ComponentChildren }) => (
  <div class="twk-row">
    <div class="twk-lbl">
      <span>{label}</span>
      {value !== undefined && <span class="twk-val">{value}</span>}
    </div>
    {children}
  </div>
)

type Option = string | { value: string; label: string }

interface SelectProps {
  label: string
  value: string
  options: Option[]
  onChange: (value: string) => void
}

export const TweakSelect = ({ label, value, options, onChange }: SelectProps) => (
  <TweakRow label={label}>
    <select
      class="twk-field"
      aria-label={label}
      value={value}
      onChange={({ currentTarget }) => {
        // The control gives up the focus, so that the arrow keys steer the vehicle again.
        currentTarget.blur()
        onChange(currentTarget.value)
      }}
    >
      {options.map((option) => {
        const { value, label } = typeof option === 'string' ? { value: option, label: option } : option
        return (
          <option value={value} key={value}>
            {label}
          </option>
        )
      })}
    </select>
  </TweakRow>
)

export const TweakToggle = ({ label, value, onChange }: { label: string; value: boolean; onChange: (on: boolean) => void }) => (
  <div class="twk-row-h">
    <span class="twk-lbl">{label}</span>
    <button
      type="button"
      role="switch"
      class="twk-toggle"
      aria-label={label}
      aria-checked={value}
      data-on={value ? '1' : '0'}
      onClick={() => onChange(!value)}
    />
  </div>
)

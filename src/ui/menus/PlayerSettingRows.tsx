// The player's settings for the drive, one in each row. Factors are sliders in per cent, the others are switches.
import { useState } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import {
  changeSetting,
  type FactorName,
  isFactor,
  playerSettings,
  rangeOf,
  type SwitchName,
  settingNames,
} from '../../game/data/playerSettings.ts'
import { Slider } from '../kit/Slider.tsx'
import { Toggle } from '../kit/Toggle.tsx'
import { useTranslate } from '../kit/useRefresh.ts'
import { SettingRow } from './SettingRow.tsx'

const percent = (factor: number) => Math.round(factor * 100)

function FactorRow({ name }: { name: FactorName }) {
  const t = useTranslate()
  const { min, max, step } = rangeOf(name)
  const [value, setValue] = useState(percent(playerSettings[name]))
  const label = t(`settings.${name}`)
  return (
    <SettingRow label={label}>
      <Slider
        {...{ label, value }}
        min={percent(min)}
        max={percent(max)}
        step={percent(step)}
        onSlide={(chosen) => {
          setValue(chosen)
          changeSetting(name, chosen / 100)
        }}
      />
    </SettingRow>
  )
}

function SwitchRow({ name }: { name: SwitchName }) {
  const t = useTranslate()
  const [on, setOn] = useState(playerSettings[name])
  const label = t(`settings.${name}`)
  return (
    <SettingRow label={label} desc={t(`settings.${name}.desc`)}>
      <Toggle
        on={on}
        // The switch needs a title, since its own text is only "Yes" or "No".
        title={label}
        onClick={() => {
          setOn(!on)
          changeSetting(name, !on)
          SoundEngine.play('menu_select')
        }}
      >
        {t(on ? 'select.yes' : 'select.no')}
      </Toggle>
    </SettingRow>
  )
}

export const PlayerSettingRows = () =>
  settingNames.map((name) => (isFactor(name) ? <FactorRow name={name} key={name} /> : <SwitchRow name={name} key={name} />))

/** The settings for speed and zoom, for the tutorial's brief. */
export function DriveTuning() {
  const t = useTranslate()
  return (
    <div class="settings-rows drive-tuning">
      {settingNames.filter(isFactor).map((name) => (
        <FactorRow name={name} key={name} />
      ))}
      <div class="set-desc drive-tuning-hint">{t('tuning.later')}</div>
    </div>
  )
}

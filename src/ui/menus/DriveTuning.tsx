import { useState } from 'preact/hooks'
import { tuning } from '../../game/data/tuning.ts'
import { Slider } from '../kit/Slider.tsx'
import { useTranslate } from '../kit/useRefresh.ts'
import { SettingRow } from './SettingRow.tsx'

/** A setting that is a factor, as per cent. */
function useFactor(factor: number, store: (factor: number) => void): [number, (percent: number) => void] {
  const [percent, setPercent] = useState(Math.round(factor * 100))
  return [
    percent,
    (value) => {
      setPercent(value)
      store(value / 100)
    },
  ]
}

/** How fast the vehicles go and how close the camera stays: the rows of the settings and of the tutorial's brief. */
export function DriveRows() {
  const t = useTranslate()
  const [speed, setSpeed] = useFactor(tuning.speed, tuning.setSpeed)
  const [zoom, setZoom] = useFactor(tuning.zoom, tuning.setZoom)
  return (
    <>
      <SettingRow label={t('settings.speed')}>
        <Slider label={t('settings.speed')} min={70} max={120} step={5} value={speed} onSlide={setSpeed} />
      </SettingRow>
      <SettingRow label={t('settings.zoom')}>
        <Slider label={t('settings.zoom')} min={60} max={140} step={10} value={zoom} onSlide={setZoom} />
      </SettingRow>
    </>
  )
}

export function DriveTuning() {
  const t = useTranslate()
  return (
    <div class="settings-rows drive-tuning">
      <DriveRows />
      <div class="set-desc drive-tuning-hint">{t('tuning.later')}</div>
    </div>
  )
}

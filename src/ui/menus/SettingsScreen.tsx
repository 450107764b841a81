import { useState } from 'preact/hooks'
import { version } from '../../../package.json' with { type: 'json' }
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { Game } from '../../game/run/Game.ts'
import { currentLanguage, languages, setLanguage } from '../../i18n/text.ts'
import { privacyPage } from '../../services/settings.ts'
import { Icon } from '../kit/Icon.tsx'
import { MuteButton } from '../kit/MuteButton.tsx'
import { PageHead } from '../kit/PageHead.tsx'
import { ScrollBody } from '../kit/ScrollBody.tsx'
import { Slider } from '../kit/Slider.tsx'
import { Toggle } from '../kit/Toggle.tsx'
import { useTranslate } from '../kit/useRefresh.ts'
import { PlayerSettingRows } from './PlayerSettingRows.tsx'
import { SettingRow } from './SettingRow.tsx'

interface Props {
  onBack: () => void
  onTutorial: () => void
  onSupporters: (() => void) | null
}

/** The settings. Every change takes effect and is stored at once. */
export function SettingsScreen({ onBack, onTutorial, onSupporters }: Props) {
  const t = useTranslate()
  return (
    <div class="title-shell">
      <div class="page-card settings-page">
        <PageHead title={t('settings.title')} onBack={onBack}>
          <span class="settings-credits">{t('settings.credits', { version: `v${version}` })}</span>
        </PageHead>
        <ScrollBody>
          <div class="settings-rows">
            <div class="set-group">{t('settings.group.app')}</div>
            <LanguageRow />
            <VolumeRow />
            <div class="set-group">{t('settings.group.gameplay')}</div>
            <PlayerSettingRows />
            <div class="set-group">{t('settings.group.account')}</div>
            <SettingRow label={t('mode.tutorial')}>
              <button type="button" class="btn secondary" onClick={onTutorial}>
                {t('settings.tutorial')}
              </button>
            </SettingRow>
            {onSupporters && (
              <SettingRow label={t('settings.supporters')}>
                <button type="button" class="btn secondary" onClick={onSupporters}>
                  <Icon name="heart" size={14} /> {t('sup.title')}
                </button>
              </SettingRow>
            )}
            <ResetRow />
            <SettingRow label={t('settings.privacy')}>
              <a class="btn secondary" href={privacyPage} target="_blank" rel="noopener noreferrer">
                {t('settings.privacy')}
              </a>
            </SettingRow>
          </div>
        </ScrollBody>
      </div>
    </div>
  )
}

function LanguageRow() {
  const t = useTranslate()
  return (
    <SettingRow label={t('settings.language')}>
      <span class="lang-toggle">
        {languages.map(({ id, label }) => (
          <Toggle
            on={id === currentLanguage()}
            key={id}
            onClick={() => {
              setLanguage(id)
              SoundEngine.play('menu_select')
            }}
          >
            {label}
          </Toggle>
        ))}
      </span>
    </SettingRow>
  )
}

function VolumeRow() {
  const t = useTranslate()
  const [muted, setMuted] = useState(SoundEngine.muted)
  const [volume, setVolume] = useState(Math.round(SoundEngine.volume * 100))

  function slide(value: number) {
    setVolume(value)
    SoundEngine.setVolume(value / 100)
    if (value > 0 && SoundEngine.muted) setMuted(SoundEngine.toggleMuted())
  }

  return (
    <SettingRow label={t('settings.volume')}>
      <span class="lang-toggle">
        <MuteButton muted={muted} onChange={setMuted} />
        <Slider
          label={t('settings.volume')}
          min={0}
          max={100}
          step={1}
          value={muted ? 0 : volume}
          shown={muted ? t('settings.muted') : undefined}
          onSlide={slide}
        />
      </span>
    </SettingRow>
  )
}

function ResetRow() {
  const t = useTranslate()
  const [asking, setAsking] = useState(false)

  if (!asking)
    return (
      <SettingRow label={t('settings.reset')}>
        <button type="button" class="btn secondary" aria-label={t('settings.reset')} onClick={() => setAsking(true)}>
          ↺
        </button>
      </SettingRow>
    )
  return (
    <SettingRow label={t('settings.reset')} desc={t('settings.resetQ')}>
      <span class="lang-toggle">
        <button
          type="button"
          class="btn"
          onClick={() => {
            Game.resetProgress()
            setAsking(false)
          }}
        >
          {t('select.yes')}
        </button>
        <button type="button" class="btn secondary" onClick={() => setAsking(false)}>
          {t('select.no')}
        </button>
      </span>
    </SettingRow>
  )
}

import { FocusButton } from '../kit/FocusButton.tsx'
import { Icon } from '../kit/Icon.tsx'
import { useTranslate } from '../kit/useRefresh.ts'

interface Props {
  onResume: () => void
  /** Null if the run can't be started over. */
  onRestart: (() => void) | null
  onSettings: () => void
  onQuit: () => void
}

export function PausePanel({ onResume, onRestart, onSettings, onQuit }: Props) {
  const t = useTranslate()
  return (
    <div class="overlay">
      <div class="panel pause-panel">
        <h2>{t('pause.title')}</h2>
        <p style={{ opacity: 0.7 }}>{t('pause.body')}</p>
        <div class="btn-row pause-actions">
          <FocusButton class="btn gold" aria-keyshortcuts="Escape" onClick={onResume}>
            {t('pause.resume')}
          </FocusButton>
          {onRestart && (
            <button type="button" class="btn secondary" onClick={onRestart}>
              {t('pause.restart')}
            </button>
          )}
          <button type="button" class="btn secondary" onClick={onSettings}>
            <Icon name="gear" size={15} /> {t('pause.settings')}
          </button>
          <button type="button" class="btn secondary" onClick={onQuit}>
            {t('pause.quit')}
          </button>
        </div>
      </div>
    </div>
  )
}

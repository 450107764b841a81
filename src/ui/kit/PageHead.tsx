import type { ComponentChildren } from 'preact'
import { useTranslate } from './useRefresh.ts'

interface Props {
  title: string
  onBack: () => void
  /** Shown at the other end of the row, opposite the back button. */
  children?: ComponentChildren
}

export function PageHead({ title, onBack, children }: Props) {
  const t = useTranslate()
  return (
    <div class="page-head">
      <button type="button" class="btn secondary" onClick={onBack}>
        {t('settings.back')}
      </button>
      <div class="title-main page-title">{title}</div>
      {children ?? <div style={{ minWidth: '40px' }} />}
    </div>
  )
}

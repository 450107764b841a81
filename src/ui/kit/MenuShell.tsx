import type { ComponentChildren } from 'preact'
import { FitToViewport } from './FitToViewport.tsx'
import { useTranslate } from './useRefresh.ts'

interface Props {
  title: string
  /** Shown at the end of the row that begins with the back button. */
  tool: ComponentChildren
  onBack: () => void
  /** The text of the back button. */
  back?: string
  children: ComponentChildren
}

/** The height of the row with back button and title, including its margins. */
const ROW_PX = 110

/** A menu over the town, as large as the window allows. */
export function MenuShell({ title, tool, onBack, back, children }: Props) {
  const t = useTranslate()
  return (
    <div class="title-shell shell-col">
      <div class="shell-nav">
        <button type="button" class="btn secondary" aria-keyshortcuts="Escape" onClick={onBack}>
          {back ?? t('select.back')}
        </button>
        <div class="title-main shell-title">{title}</div>
        {tool}
      </div>
      <FitToViewport pad={ROW_PX}>{children}</FitToViewport>
    </div>
  )
}

import { useState } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { FocusButton } from '../kit/FocusButton.tsx'
import { TitlePill } from '../kit/TitlePill.tsx'
import { useTranslate } from '../kit/useRefresh.ts'
import { markIntroSeen } from './introSeen.ts'

const slides = ['intro.1', 'intro.2', 'intro.3'] as const
const LEAVE_MS = 260

export function IntroScreen({ onDone }: { onDone: () => void }) {
  const t = useTranslate()
  const [slide, setSlide] = useState(0)
  const [leaving, setLeaving] = useState(false)
  const last = slide === slides.length - 1

  function next() {
    if (leaving) return
    SoundEngine.play('menu_select')
    if (last) {
      markIntroSeen()
      return onDone()
    }
    setLeaving(true)
    setTimeout(() => {
      setSlide(slide + 1)
      setLeaving(false)
    }, LEAVE_MS)
  }

  return (
    <div class="title-shell">
      <div class="page-card intro-page">
        <div class="page-head">
          <TitlePill>{t('title.pill')}</TitlePill>
        </div>
        <div class="page-body">
          <div class={`intro-slide ${leaving ? 'leave' : ''}`} key={slide}>
            <p class="intro-text">{t(slides[slide])}</p>
            {last && <p class="intro-support">{t('intro.support')}</p>}
          </div>
          <div class="intro-dots">
            {slides.map((key, i) => (
              <span class={`dot ${i === slide ? 'on' : ''}`} key={key} />
            ))}
          </div>
          <div class="btn-row">
            <FocusButton class="btn gold" onClick={next}>
              {t(last ? 'intro.go' : 'intro.next')}
            </FocusButton>
          </div>
        </div>
      </div>
    </div>
  )
}

import { useState } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { crossingGateCount } from '../../game/crossing/channel.ts'
import { stageBrief, stageName } from '../../i18n/text.ts'
import { world } from '../../world/current.ts'
import { CarouselArrow } from '../kit/CarouselArrow.tsx'
import { FocusButton } from '../kit/FocusButton.tsx'
import { Icon } from '../kit/Icon.tsx'
import { MenuShell } from '../kit/MenuShell.tsx'
import { twoDigits } from '../kit/numbers.ts'
import { TitlePill } from '../kit/TitlePill.tsx'
import { useTranslate } from '../kit/useRefresh.ts'
import { firstOpenTask, gateStage, isCleared, isCrossing, nextWeather, stageLock, weatherIcons } from './stages.ts'

interface Props {
  onStart: (index: number) => void
  onBack: () => void
}

/** The story's stages, one card at a time. */
export function StageSelectScreen({ onStart, onBack }: Props) {
  const t = useTranslate()
  const stages = world.STAGES

  function start(index: number) {
    if (stageLock(stages, index)) return SoundEngine.play('menu_denied')
    SoundEngine.play('menu_select')
    onStart(index)
  }
  const [shown, setShown] = useState(firstOpenTask)
  function show(index: number) {
    if (index === shown || !stages[index]) return
    SoundEngine.play('menu_move')
    setShown(index)
  }

  const stage = stages[shown]
  const lock = stageLock(stages, shown)
  const done = isCleared(stage)
  const weather = nextWeather(stage)
  const words = { soon: t('select.playSoon'), locked: t('select.playLocked'), open: t('select.play') }
  const brief = {
    soon: t('select.soonBrief'),
    locked: t('select.lockedBrief', { n: gateStage(stages, shown)?.num ?? stage.num - 1 }),
    open: stageBrief(stage),
  }

  return (
    <MenuShell title="RI ZEZO" onBack={onBack} tool={<TitlePill>{t('select.pill')}</TitlePill>}>
      <div class="stage-select-wrap stage-layout">
        <div class="stage-carousel">
          <CarouselArrow back aria-keyshortcuts="ArrowLeft" disabled={shown === 0} onClick={() => show(shown - 1)} />
          <div class={`stage-hero glass-card ${lock ? 'locked' : ''} ${done ? 'done' : ''}`} key={stage.id}>
            <div class="hero-top">
              <span class="hero-num">{twoDigits(stage.num)}</span>
              <span class="hero-count">{t('select.of', { n: stage.num, total: stages.length })}</span>
              {done && <span class="hero-badge ok">{t('select.done')}</span>}
              {lock === 'soon' && <span class="hero-badge no">{t('select.soon')}</span>}
              {lock === 'locked' && (
                <span class="hero-badge no">
                  <Icon name="lock" size={12} /> {t('select.locked')}
                </span>
              )}
            </div>
            <div class="hero-name">{stageName(stage)}</div>
            <p class="hero-brief">{brief[lock ?? 'open']}</p>
            <div class="hero-meta">
              <span>
                <b>{isCrossing(stage) ? crossingGateCount(stage) : stage.targetDeliveries}</b>{' '}
                {t(isCrossing(stage) ? 'select.gates' : 'select.deliveries')}
              </span>
              <span>
                <b>{stage.timeLimit}s</b> {t('select.time')}
              </span>
              <span>
                <Icon name={weatherIcons[weather]} size={14} /> {t(`weather.${weather}`)}
              </span>
            </div>
            <FocusButton class="btn gold hero-play" aria-disabled={lock !== null} onClick={() => start(shown)}>
              {words[lock ?? 'open']}
            </FocusButton>
          </div>
          <CarouselArrow aria-keyshortcuts="ArrowRight" disabled={shown === stages.length - 1} onClick={() => show(shown + 1)} />
        </div>
        <div class="stage-dots">
          {stages.map((one, i) => (
            <button
              type="button"
              class={`dot ${i === shown ? 'on' : ''} ${isCleared(one) ? 'cleared' : ''} ${stageLock(stages, i) ? 'locked' : ''}`}
              aria-label={t('select.level', { n: one.num })}
              key={one.id}
              onClick={() => show(i)}
            />
          ))}
        </div>
      </div>
    </MenuShell>
  )
}

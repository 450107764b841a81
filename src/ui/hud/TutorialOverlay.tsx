import { state } from '../../game/state.ts'
import { tutorialStepKey } from '../../game/story/tutorial.ts'
import { translateNamed } from '../../i18n/text.ts'
import { Icon } from '../kit/Icon.tsx'
import { useTranslate } from '../kit/useRefresh.ts'
import { type Hint, type Spot, tutorialHintFor } from './tutorialHints.ts'

const arrowBelow = ({ top }: Spot) => top < innerHeight / 2

function SpotHint({ spot }: { spot: Spot }) {
  const { round, noArrow, left, top, width, height } = spot
  const below = arrowBelow(spot)
  const box = { left: `${left}px`, top: `${top}px`, width: `${width}px`, height: `${height}px` }
  return (
    <div class={`tut-spot ${round ? 'round' : ''}`} style={box}>
      {!noArrow && <span class={`tut-arrow ${below ? 'below' : 'above'}`}>{below ? '▲' : '▼'}</span>}
    </div>
  )
}

const FingerHint = ({ kind }: { kind: NonNullable<Hint['finger']> }) => (
  <div class={`tut-finger ${kind}`}>
    <div class="tut-finger-track" />
    <div class="tut-finger-car">
      <Icon name="car" size={22} />
    </div>
    {kind === 'turbo' && (
      <div class="tut-finger-flame">
        <Icon name="bolt" size={20} />
      </div>
    )}
    <div class="tut-finger-hand">
      <Icon name="hand" size={26} />
    </div>
  </div>
)

const KeysHint = ({ keys }: { keys: string[] }) => (
  <div class="tut-keys">
    {keys.map((key) => (
      <kbd class="tut-key" key={key}>
        {key}
      </kbd>
    ))}
  </div>
)

/** Shows the hint for the tutorial's current lesson. The engine decides which one that is. */
export function TutorialOverlay() {
  const t = useTranslate()
  const { tutorial, over, paused } = state
  if (!tutorial || over || paused) return null
  const { step, total } = tutorial
  const { spot, onOrder, finger, keys } = tutorialHintFor(step)

  return (
    <div class={`tut-overlay ${onOrder ? 'on-order' : ''} ${finger ? 'one-finger' : ''}`} aria-hidden="true">
      {spot && <SpotHint spot={spot} />}
      <div class={`tut-panel ${step >= total - 1 ? 'done' : ''}`} key={step}>
        <div class="tut-step">
          {t('tut.title')} · {t('tut.step', { n: Math.min(step + 1, total), total })}
        </div>
        <div class="tut-text">{translateNamed(tutorialStepKey() ?? '')}</div>
        {finger && <FingerHint kind={finger} />}
        {keys && <KeysHint keys={keys} />}
      </div>
    </div>
  )
}

import type { ComponentChildren } from 'preact'
import { useEffect, useRef, useState } from 'preact/hooks'
import { crossingRecord } from '../../game/garage/progress.ts'
import { wallet } from '../../game/garage/wallet.ts'
import { type GameState, state } from '../../game/state.ts'
import { stageName, type TextKey } from '../../i18n/text.ts'
import { adManager } from '../../services/ads.ts'
import { FocusButton } from '../kit/FocusButton.tsx'
import { CoinIcon, Icon } from '../kit/Icon.tsx'
import { grouped } from '../kit/numbers.ts'
import { TipLink, tipAddress } from '../kit/TipLink.tsx'
import { useTranslate } from '../kit/useRefresh.ts'
import { ScreenSlots } from './ScreenSlots.tsx'
import { isCrossing } from './stages.ts'

/** The ranks, each with the score that has to be exceeded for it. */
const ranks: [above: number, key: TextKey][] = [
  [6000, 'rank.s'],
  [3500, 'rank.a'],
  [1800, 'rank.b'],
  [800, 'rank.c'],
]
const rankOf = (score: number) => ranks.find(([above]) => score > above)?.[1] ?? 'rank.d'

function titleOf({ mode, stage, won }: GameState) {
  if (mode === 'tutorial') return 'results.tutorial'
  if (stage) return won ? 'results.win' : 'results.lose'
  return mode === 'arcade' && !won ? 'results.lose' : 'results.title'
}

const Row = ({ label, children }: { label: string; children: ComponentChildren }) => (
  <div class="row">
    <span>{label}</span>
    <b>{children}</b>
  </div>
)

/** Presses are ignored for this time, since the last tap on the brake may still be under way. */
const SETTLE_MS = 500

interface Props {
  /** Whether the story has another stage after this one. */
  hasNext: boolean
  onAgain: () => void
  onNext: () => void
  onMenu: () => void
  onContinue: () => void
}

export function ResultsScreen({ hasNext, onAgain, onNext, onMenu, onContinue }: Props) {
  const t = useTranslate()
  const [adRuns, setAdRuns] = useState(false)
  const [settled, setSettled] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(true), SETTLE_MS)
    return () => clearTimeout(timer)
  }, [])
  // The result of an ad is ignored if the player has left the screen meanwhile.
  const here = useRef(true)
  useEffect(() => () => void (here.current = false), [])

  const { mode, stage, won, score, deliveries, perfect, maxCombo, runCoins, doubledCoins, crossing } = state
  const bests = stage && crossingRecord(stage.id)
  // One text, "Buoy 12/15", whose count belongs among the other figures.
  const [gateWord, gateCount] = t('crossing.gate', { n: crossing.gateIndex, total: crossing.gates }).split(/ (?=\S+$)/)
  const tutorial = mode === 'tutorial'
  const canOffer = !tutorial && adManager.canOfferRewarded()
  const canContinue = canOffer && !won && mode !== 'explore' && !state.usedAdContinue
  const goesOn = !!stage && won && hasNext

  async function watchAd(reward: () => void) {
    if (adRuns) return
    setAdRuns(true)
    const earned = await adManager.showRewarded(() => here.current)
    if (!here.current) return
    setAdRuns(false)
    if (earned) reward()
  }
  /** The one that leads on shines, and has the focus. */
  function choice(leadsOn: boolean, text: TextKey, onClick: () => void) {
    const Button = leadsOn && settled ? FocusButton : 'button'
    return (
      <Button type="button" class={`btn ${leadsOn ? 'gold' : 'secondary'}`} onClick={onClick}>
        {t(text)}
      </Button>
    )
  }

  const blocks = {
    title: () => <h2 style={{ color: won ? 'var(--gold)' : 'var(--hot)' }}>{t(titleOf(state), { n: stage?.num ?? '' })}</h2>,
    stageName: () => <div class="results-stage">{stage && stageName(stage)}</div>,
    score: () => <Row label={t('results.score')}>{grouped(score)}</Row>,
    crossingStats: () => (
      <>
        <Row label={t('crossing.fish')}>{crossing.fish}</Row>
        <Row label={gateWord}>{gateCount}</Row>
        {!!bests?.bestTime && (
          <Row label={t('crossing.bestTime')}>
            {bests.bestTime}
            <small>s</small>
          </Row>
        )}
        {!!bests?.bestFish && <Row label={t('crossing.bestFish')}>{bests.bestFish}</Row>}
      </>
    ),
    deliveryStats: () => (
      <>
        <Row label={t('results.deliveries')}>{stage ? `${state.stageDeliveries}/${state.stageTarget}` : deliveries}</Row>
        <Row label={t('results.perfect')}>{perfect}</Row>
        <Row label={t('results.maxCombo')}>×{maxCombo}</Row>
      </>
    ),
    rank: () => (
      <Row label={t('results.rank')}>
        <span style={{ color: 'var(--gold)' }}>{t(rankOf(score))}</span>
      </Row>
    ),
    coinsBand: () => (
      <div class="coins-band">
        <CoinIcon size={26} />
        <span class="coins-amount">+{grouped(runCoins + doubledCoins)}</span>
        <span class="coins-lbl">{t('results.coins')}</span>
        {canOffer && runCoins > doubledCoins && (
          <button type="button" class="btn gold" disabled={adRuns} onClick={() => watchAd(wallet.doubleRunCoins)}>
            <Icon name="ad" size={15} /> {t('results.doubleAd')}
          </button>
        )}
      </div>
    ),
    continueAd: () => (
      <button type="button" class="btn gold" disabled={adRuns} onClick={() => watchAd(onContinue)}>
        <Icon name="ad" size={15} /> {t('results.continueAd')}
      </button>
    ),
    nextStage: () => choice(true, 'results.next', onNext),
    again: () => choice(!goesOn && !canContinue && !tutorial, 'results.again', onAgain),
    // After the tutorial the main button leads to the menu, since the player wants to play now.
    menu: () => choice(tutorial, 'results.menu', onMenu),
    kofi: () => <TipLink class="results-kofi" size={14} />,
  }
  const flags = {
    isStage: !!stage,
    isCrossing: isCrossing(stage),
    notCrossing: !isCrossing(stage),
    notTutorial: !tutorial,
    earnedCoins: !tutorial && runCoins > 0,
    canContinue,
    hasNext: goesOn,
    hasKofi: !tutorial && tipAddress() !== null,
  }
  const region = (name: string) => <ScreenSlots screen="over" region={name} flags={flags} blocks={blocks} />

  return (
    <div class="title-shell" inert={!settled}>
      <div class="page-card results-page">
        <div class="page-body scrolly center-stack">
          {region('head')}
          <div class="results-stats">{region('stats')}</div>
          {region('coins')}
          <div class="btn-row">{region('actions')}</div>
          {region('footer')}
        </div>
      </div>
    </div>
  )
}

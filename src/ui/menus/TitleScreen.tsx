import { useEffect, useRef, useState } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { wallet } from '../../game/garage/wallet.ts'
import { tutorialDone } from '../../game/story/tutorial.ts'
import { isNativeShell } from '../../services/shell.ts'
import type { GameMode } from '../../world/enums.ts'
import { FocusButton } from '../kit/FocusButton.tsx'
import { CoinIcon, Icon } from '../kit/Icon.tsx'
import { dismissIosHint, onAppleMobile, shouldShowIosHint } from '../kit/iosHint.ts'
import { MuteButton } from '../kit/MuteButton.tsx'
import { grouped } from '../kit/numbers.ts'
import { isCoarsePointer } from '../kit/pointer.ts'
import { TitlePill } from '../kit/TitlePill.tsx'
import { useRefresh, useTranslate } from '../kit/useRefresh.ts'
import { ScreenSlots } from './ScreenSlots.tsx'

const modeCards: { id: GameMode; swatch: string }[] = [
  { id: 'story', swatch: 'var(--amber)' },
  { id: 'explore', swatch: 'var(--mint)' },
  { id: 'arcade', swatch: 'var(--rose)' },
]

interface Props {
  /** The map editor's texts for the title. */
  editorConfig?: { title?: string; subtitle?: string }
  onPickMode: (mode: GameMode) => void
  onSettings: () => void
  onSupporters: () => void
  onShop: () => void
}

export function TitleScreen({ editorConfig, onPickMode, onSettings, onSupporters, onShop }: Props) {
  const t = useTranslate()
  useRefresh(wallet.onChange)
  const [muted, setMuted] = useState(SoundEngine.muted)
  const [iosHint, setIosHint] = useState(shouldShowIosHint)
  const [knowsHow] = useState(tutorialDone)
  const [byFinger] = useState(isCoarsePointer)

  const pick = (mode: GameMode) => {
    SoundEngine.play('menu_select')
    onPickMode(mode)
  }
  const visit = (open: () => void) => () => {
    SoundEngine.play('menu_move')
    open()
  }

  const blocks = {
    wordmark: () => (
      <div class="wordmark">
        <h1 class="title-main">{editorConfig?.title || t('title.main')}</h1>
        <div class="title-sub">{editorConfig?.subtitle || t('title.sub')}</div>
      </div>
    ),
    iosHint: () => (
      <div class="ios-hint">
        <Icon name="phone" size={14} /> <span>{t('ios.hint')}</span>
        <button
          type="button"
          aria-label="✕"
          onClick={() => {
            dismissIosHint()
            setIosHint(false)
          }}
        >
          ✕
        </button>
      </div>
    ),
    modes: () => (
      <div class="modes">
        {modeCards.map(({ id, swatch }, i) => {
          const Card = i ? 'button' : FocusButton
          return (
            <Card
              type="button"
              class="mode"
              style={{ '--tone': swatch }}
              key={id}
              onMouseMove={({ currentTarget }) => currentTarget.focus()}
              onClick={() => pick(id)}
            >
              <span class="mt">
                <span class="sw" />
                {t(`mode.${id}`)}
              </span>
              <span class="ms">{t(`mode.${id}.tag`)}</span>
            </Card>
          )
        })}
      </div>
    ),
    apk: () => (
      <a class="apk-btn" href="/copaluz.apk" download="copaluz.apk">
        <span aria-hidden="true">↓</span> {t('title.apk')}
      </a>
    ),
    controlsHint: () => (
      <div class="controls-hint">
        {byFinger ? (
          <span>{t('title.hint.touch')}</span>
        ) : (
          <>
            <span>
              <kbd>W</kbd>
              <kbd>A</kbd>
              <kbd>S</kbd>
              <kbd>D</kbd> {t('title.hint.drive')}
            </span>
            <span>
              <kbd>Space</kbd> {t('title.hint.drift')}
            </span>
            <span>
              <kbd>X</kbd> {t('title.hint.turbo')}
            </span>
            <span>
              <kbd>P</kbd> {t('title.hint.pause')}
            </span>
            <span>{t('title.hint.pad')}</span>
          </>
        )}
      </div>
    ),
  }
  const flags = { showIosHint: iosHint, canDownloadApk: !isNativeShell && !onAppleMobile(), hasKeyboard: true }

  return (
    <div class="title-shell">
      <div class="page-card title-page">
        <div class="page-head">
          <TitlePill>{t('title.pill')}</TitlePill>
          <div class="title-tools">
            <InfoTool />
            <button
              type="button"
              class={`tool-pill ${knowsHow ? '' : 'pulse'}`}
              aria-label={t('mode.tutorial')}
              onClick={() => pick('tutorial')}
            >
              <Icon name="cap" />
            </button>
            <button
              type="button"
              class="tool-pill coin-tool"
              aria-label={`${t('shop.title')}: ${grouped(wallet.coins)}`}
              onClick={visit(onShop)}
            >
              <Icon name="cart" /> <CoinIcon size={14} /> {grouped(wallet.coins)}
            </button>
            <button type="button" class="tool-pill" aria-label={t('sup.title')} onClick={visit(onSupporters)}>
              <Icon name="heart" />
            </button>
            <button type="button" class="tool-pill" aria-label={t('settings.title')} onClick={visit(onSettings)}>
              <Icon name="gear" />
            </button>
            <MuteButton muted={muted} onChange={setMuted} />
          </div>
        </div>
        <div class="page-body">
          <ScreenSlots screen="title" flags={flags} blocks={blocks} />
          <ScreenSlots screen="title" region="footer" flags={flags} blocks={blocks} />
        </div>
      </div>
    </div>
  )
}

/** A button that explains the game in a bubble. A press anywhere else closes it. */
function InfoTool() {
  const t = useTranslate()
  const [open, setOpen] = useState(false)
  const wrap = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (!open) return
    const outside = ({ target }: PointerEvent) => wrap.current?.contains(target as Node) || setOpen(false)
    document.addEventListener('pointerdown', outside)
    return () => document.removeEventListener('pointerdown', outside)
  }, [open])

  return (
    <div class="info-wrap" ref={wrap}>
      <button
        type="button"
        class="tool-pill"
        aria-label={t('title.how.title')}
        aria-expanded={open}
        onClick={() => {
          SoundEngine.play('menu_move')
          setOpen(!open)
        }}
      >
        {open ? '✕' : <span class="info-mark">i</span>}
      </button>
      {open && (
        <div class="info-bubble" role="dialog" aria-label={t('title.how.title')}>
          <div class="info-bubble-title">{t('title.how.title')}</div>
          {t('title.how.body')}
        </div>
      )}
    </div>
  )
}

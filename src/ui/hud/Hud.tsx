// The display over the canvas during a run. Every render reads the run anew; nothing of it is kept here.
import { useEffect, useRef, useState } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { attachButton } from '../../game/drive/controls.ts'
import { nextStop } from '../../game/run/nextStop.ts'
import { type DistrictToast, hasClock, state, timeRemaining } from '../../game/state.ts'
import { BANNER_SECONDS } from '../../game/story/districtBanner.ts'
import { isLowScreen } from '../../render/c2d/view.ts'
import { writeStored } from '../../services/storage.ts'
import { world } from '../../world/current.ts'
import { Icon } from '../kit/Icon.tsx'
import type { IconName } from '../kit/icons.tsx'
import { grouped, twoDigits } from '../kit/numbers.ts'
import { useTranslate } from '../kit/useRefresh.ts'
import { MeltBar } from './MeltBar.tsx'
import { useSeeThrough } from './seeThrough.ts'

const URGENT_S = 20
const debugSurfaceNames = ['agua', 'cuadra', 'playa', 'calle', 'paseo', 'puente', 'acera']

interface CardProps {
  label: string
  value: string | number
  unit?: string
  tone?: string
  /** Whether the value is a word, which is written smaller than a number. */
  word?: boolean
}

function Card({ label, value, unit, tone = '', word }: CardProps) {
  return (
    <div class={`hud-card ${tone}`}>
      <div class="lbl">{label}</div>
      <div class={`val ${word ? 'word' : ''}`}>
        {value}
        {unit && <small>{unit}</small>}
      </div>
    </div>
  )
}

interface HudButtonProps {
  icon: IconName
  label: string
  /** Whether the button is lit. */
  on?: boolean
  pressed?: boolean
  onPress: () => void
}

/** A button that gives up the focus at once. Otherwise Space, which is the brake, would press it. */
function HudButton({ icon, label, on, pressed = on, onPress }: HudButtonProps) {
  const button = useRef<HTMLButtonElement>(null)
  useEffect(() => attachButton(button.current!), [])
  const press = (event: { currentTarget: HTMLElement }) => {
    event.currentTarget.blur()
    onPress()
  }
  return (
    <button type="button" ref={button} class={`hud-btn ${on ? 'on' : ''}`} aria-label={label} aria-pressed={pressed} onClick={press}>
      <Icon name={icon} size={20} />
    </button>
  )
}

/** The banner's opacity. It fades in over 0.3 s, and out over its last 0.5 s. */
const toastOpacity = ({ t }: DistrictToast) => Math.max(0, Math.min(1, t / 0.3, (BANNER_SECONDS - t) / 0.5))

function toggleDebug() {
  state.debug = !state.debug
  writeStored('copaluz_debug', state.debug ? '1' : '0')
}

/** Whether a tip at the bottom would hide the player's way. On low screens the tip is in the left corner. */
function liesInTheWay() {
  const { p, cam, mode, crossing } = state
  // In the tutorial the tip's other place is taken, and on the crossing it's easy to see the way by the gates.
  if (mode === 'tutorial' || crossing.active) return false
  const { x, y } = nextStop() ?? p
  const { rot = 0 } = cam
  const right = Math.cos(rot) * (x - p.x) - Math.sin(rot) * (y - p.y)
  const down = Math.sin(rot) * (x - p.x) + Math.cos(rot) * (y - p.y)
  return down > 0 && (right < 0 || !isLowScreen(innerHeight))
}

/** A tip. It chooses its place only once, or it would jump with every turn of the road. */
function StoryTip({ text }: { text: string }) {
  const [aside] = useState(liesInTheWay)
  return <div class={`story-tip ${aside ? 'aside' : ''}`}>↳ {text}</div>
}

/** The player is told that streets are missing after this many seconds. */
const LONG_WAIT_S = 2
/** The player is told that streets are missing if the ground this many px ahead isn't loaded. */
const NEXT_STREET = 100

/** Whether the tip should say that the streets aren't loaded. */
function streetsAreMissing() {
  const { p } = state
  if (p.ground === 'unseen') return (p.waitedS ?? 0) > LONG_WAIT_S
  return !world.groundKnown(p.x + NEXT_STREET * Math.cos(p.a), p.y + NEXT_STREET * Math.sin(p.a))
}

/** The whole display. Without `onPause` it has no buttons. */
export function Hud({ onPause }: { onPause?: () => void }) {
  const t = useTranslate()
  useSeeThrough()
  const { p, stage, districtToast: toast, carrying, crossing, debug } = state
  const district = world.districtAt(p.x, p.y)
  const opacity = toast ? toastOpacity(toast) : 0
  const tip = streetsAreMissing() ? t('tip.streets') : state.storyTip

  return (
    <div class={`ui-layer hud ${crossing.active ? 'afloat' : ''}`}>
      <div class="hud-top">
        <Card tone="score" label={t('hud.score')} value={grouped(state.score)} />
        {/* The crossing has no combo, since it has no deliveries. */}
        {!crossing.active && <Card tone="combo" label={t('hud.combo')} value={`×${state.combo}`} key={`combo${state.combo}`} />}
        {hasClock(state) ? (
          <Card
            tone={timeRemaining(state) < URGENT_S ? 'timer urgent' : 'timer'}
            label={t('hud.time')}
            value={twoDigits(Math.ceil(timeRemaining(state)))}
            unit="s"
          />
        ) : (
          <Card word label={t('hud.mode')} value={t(state.mode === 'tutorial' ? 'hud.tutorial' : 'hud.explore')} />
        )}
        {!stage && <Card label={t('hud.deliveries')} value={state.deliveries} />}
        {stage && state.stageTarget > 0 && (
          <Card label={t('hud.level', { n: twoDigits(stage.num) })} value={`${state.stageDeliveries}/${state.stageTarget}`} />
        )}
      </div>

      {onPause && (
        <div class="hud-right">
          <HudButton icon="pin" label="debug" on={debug} onPress={toggleDebug} />
          <HudButton
            icon={SoundEngine.muted ? 'mute' : 'sound'}
            label={t('settings.muted')}
            pressed={SoundEngine.muted}
            onPress={SoundEngine.toggleMuted}
          />
          <HudButton icon="pause" label={t('pause.title')} onPress={onPause} />
        </div>
      )}

      {debug && (
        <div class="debug-coords">
          x {Math.round(p.x)} · y {Math.round(p.y)}
          <span class="sep"> | </span>
          {debugSurfaceNames[world.surfaceAt(p.x, p.y)] ?? '?'}
          <span class="sep"> | </span>
          {district.id}
        </div>
      )}

      {toast && opacity > 0 ? (
        <div class="district-tab district-toast" style={{ opacity, borderColor: toast.tone }}>
          <span class="dt-kicker" style={{ color: toast.tone }}>
            {t('hud.enter')}
          </span>
          <span class="dt-name">{toast.name}</span>
        </div>
      ) : (
        <div class="district-tab">
          <span class="sw" style={{ background: district.tone }} />
          <span class="nm">{district.name}</span>
        </div>
      )}

      {carrying && <MeltBar order={carrying} />}
      {tip && !state.won && <StoryTip text={tip} key={tip} />}
    </div>
  )
}

// Briefs, the last panels before a run. They have no back button: the only way leads into the run.
import type { ComponentChildren } from 'preact'
import { useState } from 'preact/hooks'
import { type Weather, weathers } from '../../assets/weathers.ts'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { crossingGateCount } from '../../game/crossing/channel.ts'
import { boostKinds } from '../../game/data/economy.ts'
import { wallet } from '../../game/garage/wallet.ts'
import { stageBrief, stageName } from '../../i18n/text.ts'
import type { Stage } from '../../world/manifestTypes.ts'
import type { ArmedBoosts } from '../app/screenMap.ts'
import { boostsAtHand, boostWords } from '../garage/goods.ts'
import { FocusButton } from '../kit/FocusButton.tsx'
import { Icon } from '../kit/Icon.tsx'
import { twoDigits } from '../kit/numbers.ts'
import { Toggle } from '../kit/Toggle.tsx'
import { useTranslate } from '../kit/useRefresh.ts'
import { DriveTuning } from './PlayerSettingRows.tsx'
import { nextCondition, nextWeather, weatherIcons } from './stages.ts'

function Brief({ children, onGo }: { children: ComponentChildren; onGo: () => void }) {
  const t = useTranslate()
  return (
    <div class="overlay">
      <div class="panel brief-panel">
        {children}
        <div class="btn-row">
          <FocusButton class="btn gold" onClick={onGo}>
            {t('brief.go')}
          </FocusButton>
        </div>
      </div>
    </div>
  )
}

export function StageBrief({ stage, onGo }: { stage: Stage; onGo: (armed: ArmedBoosts) => void }) {
  const t = useTranslate()
  const [armed, setArmed] = useState<ArmedBoosts>({})
  const boosts = boostsAtHand()
  const condition = nextCondition(stage)
  const weather = nextWeather(stage)

  function toggle(id: string) {
    if (!wallet.boostCount(id)) return SoundEngine.play('menu_denied')
    SoundEngine.play('menu_move')
    setArmed({ ...armed, [id]: !armed[id] })
  }

  return (
    <Brief onGo={() => onGo(armed)}>
      <h2>{t('brief.level', { n: twoDigits(stage.num) })}</h2>
      <div class="brief-name">{stageName(stage)}</div>
      <p class="brief-text">{stageBrief(stage)}</p>
      <div class="brief-facts">
        <span>
          {condition ? (
            <>
              <Icon name="pin" /> {t('brief.gates', { n: crossingGateCount(stage) })}
            </>
          ) : (
            <>
              <Icon name="target" /> {stage.targetDeliveries} {t('select.deliveries')}
            </>
          )}
        </span>
        <span>
          <Icon name="clock" /> {stage.timeLimit}s
        </span>
        <span>
          <Icon name={weatherIcons[weather]} /> {t(`weather.${weather}`)}
        </span>
      </div>
      {condition && <p class="brief-condition">{t(`cond.${condition.id}`)}</p>}
      {boosts > 0 && (
        <div class="picker-boosts">
          <div class="shop-desc">{t('picker.boosts', { n: boosts })}</div>
          <div class="shop-tabs">
            {Object.entries(boostKinds).map(([id, { icon }]) => (
              <Toggle on={armed[id] ?? false} aria-disabled={!wallet.boostCount(id)} key={id} onClick={() => toggle(id)}>
                <Icon name={icon} size={14} /> {boostWords(id).name} ×{wallet.boostCount(id)}
              </Toggle>
            ))}
          </div>
        </div>
      )}
    </Brief>
  )
}

export function ModeBrief({ mode, onGo }: { mode: 'arcade' | 'explore'; onGo: (choice: { weather?: Weather }) => void }) {
  const t = useTranslate()
  const [sky, setSky] = useState<Weather>('sunny')
  const arcade = mode === 'arcade'
  const words = (part: 'kicker' | 'title' | 'body' | 'rule1' | 'rule2') => t(`modebrief.${mode}.${part}`)

  return (
    <Brief onGo={() => onGo(arcade ? { weather: sky } : {})}>
      <h2>
        {words('kicker')} <span class="brief-name">{words('title')}</span>
      </h2>
      <p class="brief-text">{words('body')}</p>
      {arcade ? (
        <div class="mode-sky">
          <div class="vehicle-card-title">{t('arcade.sky')}</div>
          <div class="shop-tabs">
            {weathers.map((one) => (
              <Toggle on={one === sky} key={one} onClick={() => setSky(one)}>
                {t(`sky.pick.${one}`)}
              </Toggle>
            ))}
          </div>
        </div>
      ) : (
        <p class="brief-text">
          {'☀\uFE0E'} {t('explore.cycle')}
        </p>
      )}
      <div class="brief-facts">
        <span>
          <Icon name={arcade ? 'clock' : 'pin'} /> {words('rule1')}
        </span>
        <span>
          <Icon name="target" /> {words('rule2')}
        </span>
      </div>
    </Brief>
  )
}

export function TutorialBrief({ onGo }: { onGo: () => void }) {
  const t = useTranslate()
  return (
    <Brief onGo={onGo}>
      <h2>{t('tutbrief.kicker')}</h2>
      <div class="brief-name">{t('tutbrief.title')}</div>
      <p class="brief-text">{t('tutbrief.body')}</p>
      <DriveTuning />
    </Brief>
  )
}

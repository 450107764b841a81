import type { ComponentChildren, FunctionComponent } from 'preact'
import { useState } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { boostKinds, upgradeLines } from '../../game/data/economy.ts'
import { usualVehicle, VEHICLES, vehicleMedium } from '../../game/data/vehicles.ts'
import { shopItems, shopTabs } from '../../game/garage/shop.ts'
import { wallet } from '../../game/garage/wallet.ts'
import { state } from '../../game/state.ts'
import type { Medium } from '../../world/enums.ts'
import type { ShopContext } from '../app/screenMap.ts'
import { FocusButton } from '../kit/FocusButton.tsx'
import { CoinIcon, Icon } from '../kit/Icon.tsx'
import { grouped } from '../kit/numbers.ts'
import { PageHead } from '../kit/PageHead.tsx'
import { ScrollBody } from '../kit/ScrollBody.tsx'
import { Toggle } from '../kit/Toggle.tsx'
import { useRefresh, useTranslate } from '../kit/useRefresh.ts'
import { type AskBuy, BuyButton, type Purchase } from './BuyButton.tsx'
import { boostWords, upgradeWords } from './goods.ts'
import { ShopVehicleCarousel } from './ShopVehicleCarousel.tsx'
import { Swatches } from './Swatches.tsx'
import { VehicleChips, vehiclesOf } from './VehicleChips.tsx'
import { VehiclePreview } from './VehiclePreview.tsx'

const openTabs = () => shopTabs.filter(({ enabled }) => enabled)

/** The tab that is open at first. If a vehicle is asked for, it's the one that sells it, unless a tab without vehicles is wanted. */
function firstTab({ tab, veh }: ShopContext) {
  const tabs = openTabs()
  const wantsVehicles = !tab || tabs.some(({ id, medium }) => id === tab && medium)
  const home = veh && wantsVehicles ? tabs.find(({ medium }) => medium === vehicleMedium(veh)) : undefined
  return home?.id ?? tab ?? 'vehicles'
}

export function ShopScreen({ ctx, onBack }: { ctx: ShopContext | null; onBack: () => void }) {
  const t = useTranslate()
  useRefresh(wallet.onChange)
  const [tab, setTab] = useState(() => firstTab(ctx ?? {}))
  const [purchase, setPurchase] = useState<Purchase | null>(null)

  const askBuy: AskBuy = (wanted) => {
    SoundEngine.play('menu_move')
    setPurchase(wanted)
  }
  const medium = shopTabs.find(({ id }) => id === tab)?.medium
  const Goods = isBuiltIn(tab) ? builtInTabs[tab] : null

  return (
    <div class="title-shell">
      <div class="page-card shop-page">
        <PageHead title={t('shop.title')} onBack={onBack}>
          <div class="coin-pill" role="status" aria-label={t('shop.have', { n: wallet.coins })}>
            <CoinIcon size={20} /> <b>{grouped(wallet.coins)}</b>
          </div>
        </PageHead>
        <div class="shop-tabs">
          {openTabs().map(({ id, label }) => (
            <Toggle
              on={id === tab}
              key={id}
              onClick={() => {
                SoundEngine.play('menu_move')
                setTab(id)
              }}
            >
              {isBuiltIn(id) ? t(`shop.tab.${id}`) : label}
            </Toggle>
          ))}
        </div>
        <ScrollBody>
          {medium && <VehicleTab medium={medium} start={ctx?.veh} askBuy={askBuy} key={tab} />}
          {Goods && <Goods askBuy={askBuy} veh={ctx?.veh} />}
          <ExtraItems tab={tab} askBuy={askBuy} />
        </ScrollBody>
      </div>
      {purchase && <ConfirmPurchase {...purchase} onClose={() => setPurchase(null)} />}
    </div>
  )
}

interface TabProps {
  askBuy: AskBuy
  veh?: string
}

/** The game's own tabs. Those with null show the vehicles of their medium. */
const builtInTabs: Record<'vehicles' | 'boats' | 'upgrades' | 'boosts' | 'colors', FunctionComponent<TabProps> | null> = {
  vehicles: null,
  boats: null,
  upgrades: UpgradesTab,
  boosts: BoostsTab,
  colors: ColorsTab,
}
const isBuiltIn = (tab: string): tab is keyof typeof builtInTabs => Object.hasOwn(builtInTabs, tab)

function VehicleTab({ medium, start, askBuy }: { medium: Medium; start?: string; askBuy: AskBuy }) {
  const keys = vehiclesOf(medium)
  const startKey = [start, state.vehicleKey].find((key) => key && keys.includes(key)) ?? keys[0]
  return <ShopVehicleCarousel keys={keys} startKey={startKey} askBuy={askBuy} />
}

interface RowProps {
  icon: string
  name: ComponentChildren
  desc: string
  /** Shown below the description. */
  more?: ComponentChildren
  children: ComponentChildren
}

const ShopRow = ({ icon, name, desc, more, children }: RowProps) => (
  <div class="shop-row glass-card">
    <div class="shop-ico">
      <Icon name={icon} size={26} />
    </div>
    <div class="shop-info">
      <b>{name}</b>
      <div class="shop-desc">{desc}</div>
      {more}
    </div>
    {children}
  </div>
)

function UpgradesTab({ askBuy }: TabProps) {
  const t = useTranslate()
  return (
    <div class="shop-rows">
      {Object.entries(upgradeLines).map(([id, { icon, prices }]) => {
        const { name, desc } = upgradeWords(id)
        const level = wallet.upgradeLevel(id)
        const price = wallet.nextUpgradePrice(id)
        const dots = (
          <div class="shop-lv">
            {prices.map((_, i) => (
              <span class={`lv-dot ${i < level ? 'on' : ''}`} key={i} />
            ))}
            {t('shop.level', { n: level, max: prices.length })}
          </div>
        )
        return (
          <ShopRow {...{ icon, name, desc }} more={dots} key={id}>
            {price === undefined ? (
              <div class="shop-state ok">{t('shop.max')}</div>
            ) : (
              <BuyButton label={name} price={price} askBuy={askBuy} buy={() => wallet.buyUpgrade(id)} />
            )}
          </ShopRow>
        )
      })}
    </div>
  )
}

function BoostsTab({ askBuy }: TabProps) {
  return (
    <div class="shop-rows">
      {Object.entries(boostKinds).map(([id, { icon, price }]) => {
        const { name, desc } = boostWords(id)
        const titled = (
          <>
            {name} <span class="shop-count">×{wallet.boostCount(id)}</span>
          </>
        )
        return (
          <ShopRow icon={icon} name={titled} desc={desc} key={id}>
            <BuyButton label={name} price={price} askBuy={askBuy} buy={() => wallet.buyBoost(id)} />
          </ShopRow>
        )
      })}
    </div>
  )
}

function ColorsTab({ askBuy, veh = state.vehicleKey }: TabProps) {
  const [chosen, setChosen] = useState(wallet.ownsVehicle(veh) ? veh : usualVehicle.land)
  const choose = (key: string) => {
    setChosen(key)
    SoundEngine.play('menu_move')
  }
  return (
    <>
      <VehicleChips class="vehicles-row" keys={Object.keys(VEHICLES).filter(wallet.ownsVehicle)} chosen={chosen} onChoose={choose} />
      <div class="shop-item glass-card">
        <VehiclePreview vehKey={chosen} color={wallet.equippedColor(chosen)?.hex} />
      </div>
      <Swatches
        vehKey={chosen}
        priced
        onLocked={({ id, name, price }) => askBuy({ label: name, price, buy: () => wallet.buyColor(id) && wallet.equipColor(chosen, id) })}
      />
    </>
  )
}

const ownTabKinds = ['vehicle', 'boost', 'upgrade', 'color']

/** The map editor's goods of other kinds than the game's own. */
function ExtraItems({ tab, askBuy }: { tab: string; askBuy: AskBuy }) {
  const t = useTranslate()
  return (
    <>
      {shopItems
        .filter((item) => item.tab === tab && !ownTabKinds.includes(item.kind ?? ''))
        .map((item) => {
          const { id, name, description, price, config } = item
          return (
            <ShopRow
              icon={String(config.icon ?? 'cube')}
              name={name}
              desc={description}
              more={config.appliesTo ? <div class="shop-desc">Para: {String(config.appliesTo)}</div> : null}
              key={id}
            >
              {wallet.ownsItem(id) ? (
                <div class="shop-state ok">{t('shop.owned')}</div>
              ) : (
                <BuyButton label={name} price={price} askBuy={askBuy} buy={() => wallet.buyItem(item)} />
              )}
            </ShopRow>
          )
        })}
    </>
  )
}

/** Opens the dialog as a modal one: the page below can't be reached meanwhile, and gets its focus back afterwards. */
const openDialog = (dialog: HTMLDialogElement | null) => dialog?.showModal()

function ConfirmPurchase({ label, price, buy, onClose }: Purchase & { onClose: () => void }) {
  const t = useTranslate()
  // Escape closes the dialog without an answer.
  const closed = (answer: string) => {
    if (answer !== 'yes') SoundEngine.play('menu_move')
    else SoundEngine.play(buy() ? 'delivery' : 'menu_denied')
    onClose()
  }
  return (
    <dialog
      class="overlay"
      ref={openDialog}
      aria-label={t('shop.confirmTitle')}
      onClose={({ currentTarget }) => closed(currentTarget.returnValue)}
      onClick={({ target, currentTarget }) => target === currentTarget && currentTarget.close()}
    >
      <form method="dialog" class="panel confirm-panel">
        <h2>{t('shop.confirmTitle')}</h2>
        <div class="confirm-item">
          <span>{label}</span>
          <span>
            <CoinIcon size={18} /> {price}
          </span>
        </div>
        <div class="btn-row">
          <FocusButton type="submit" class="btn gold" value="yes" disabled={!wallet.canAfford(price)}>
            {t('shop.confirmYes')}
          </FocusButton>
          <button type="submit" class="btn secondary" aria-keyshortcuts="Escape">
            {t('shop.confirmNo')}
          </button>
        </div>
      </form>
    </dialog>
  )
}

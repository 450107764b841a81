// What a delivery earns and what the shop sells. The shop's merge adds the map editor's goods once, at start-up.
import { type BoostKind, economy, type PaintColor, type UpgradeLine } from '../../assets/economy.ts'

interface ShopUpgrade extends UpgradeLine {
  desc?: string
  editorItem?: string
}

interface ShopBoost extends BoostKind {
  /** What a boost from the map editor does, how strongly, and for how many seconds. */
  effect?: string
  value?: number
  duration?: number
  editorItem?: string
}

export { economy, type PaintColor }
export const upgradeLines: Record<string, ShopUpgrade> = { ...economy.upgrades }
export const boostKinds: Record<string, ShopBoost> = { ...economy.boosts }
export const paintColors: PaintColor[] = economy.colors.list

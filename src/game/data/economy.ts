// The pay of a delivery and the goods of the shop. The map editor's goods are added once, at start-up.
import { type BoostKind, economy, type PaintColor, type UpgradeLine } from '../../assets/economy.ts'

interface ShopUpgrade extends UpgradeLine {
  desc?: string
  editorItem?: string
}

interface ShopBoost extends BoostKind {
  /** Only for boosts from the map editor: their effect, its strength, and its length in seconds. */
  effect?: string
  value?: number
  duration?: number
  editorItem?: string
}

export { economy, type PaintColor }
export const upgradeLines: Record<string, ShopUpgrade> = { ...economy.upgrades }
export const boostKinds: Record<string, ShopBoost> = { ...economy.boosts }
export const paintColors: PaintColor[] = economy.colors.list

// What a delivery earns and what the shop sells. The shop's merge adds the map editor's goods once, at start-up.
import document from '../../assets/economy.json' with { type: 'json' }

interface UpgradeLine {
  name: string
  icon: string
  /** The effect at each level; the first is that of the vehicle as it comes. */
  levels: number[]
  prices: number[]
  desc?: string
  editorItem?: string
}

interface BoostKind {
  name: string
  icon: string
  price: number
  desc: string
  /** What a boost from the map editor does, how strongly, and for how many seconds. */
  effect?: string
  value?: number
  duration?: number
  editorItem?: string
}

export interface PaintColor {
  id: string
  name: string
  hex: string
  price: number
}

/** Keys that begin with "_" are remarks for whoever edits the document. */
const withoutNotes = <T>(table: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(table).filter(([key]) => !key.startsWith('_'))) as Record<string, T>

export const economy = document
export const upgradeLines = withoutNotes<UpgradeLine>(economy.upgrades)
export const boostKinds = withoutNotes<BoostKind>(economy.boosts)
export const paintColors: PaintColor[] = economy.colors.list

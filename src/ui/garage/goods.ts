// Names and descriptions of the shop's goods. The map editor's goods bring their own; those of the game are in the texts.
import { boostKinds, upgradeLines } from '../../game/data/economy.ts'
import { wallet } from '../../game/garage/wallet.ts'
import { translateNamed } from '../../i18n/text.ts'

interface Goods {
  name: string
  desc?: string
  editorItem?: string
}

const wordsOf = (table: Record<string, Goods>) => (id: string) => {
  const { editorItem, name, desc = '' } = table[id]
  return editorItem ? { name, desc } : { name: translateNamed(`shop.${id}.name`), desc: translateNamed(`shop.${id}.desc`) }
}
export const boostWords = wordsOf(boostKinds)
export const upgradeWords = wordsOf(upgradeLines)

export const boostsAtHand = () => Object.keys(boostKinds).reduce((sum, id) => sum + wallet.boostCount(id), 0)

// The words for what the shop sells. Goods of the map editor bring their own, the game's have theirs in the texts.
import { boostKinds, upgradeLines } from '../../game/economy.ts'

interface Goods {
  name: string
  desc?: string
  editorItem?: string
}
type Translate = (key: string) => string

const wordsOf = (table: Record<string, Goods>) => (id: string, t: Translate) => {
  const { editorItem, name, desc = '' } = table[id]
  return editorItem ? { name, desc } : { name: t(`shop.${id}.name`), desc: t(`shop.${id}.desc`) }
}
export const boostWords = wordsOf(boostKinds)
export const upgradeWords = wordsOf(upgradeLines)

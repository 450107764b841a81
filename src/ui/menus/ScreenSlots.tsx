// Lays out a screen's blocks as the registry lists them, so that a block can be moved or hidden without touching code.
import { type ComponentChildren, Fragment } from 'preact'
import { warnOnce } from '../../basics/warnOnce.ts'
import registry from './screenRegistry.json' with { type: 'json' }

interface Slot {
  id: string
  region?: string
  /** A flag of the screen that has to be true. */
  when?: string
  hidden?: boolean
}
type Flags = Record<string, boolean>

type LaidOutScreen = keyof typeof registry.screens
const screens: Record<LaidOutScreen, { slots: Slot[] }> = registry.screens

const slotsFor = (screen: LaidOutScreen, region: string, flags: Flags) =>
  screens[screen].slots.filter((slot) => (slot.region ?? 'main') === region && !slot.hidden && (!slot.when || flags[slot.when]))

interface Props {
  screen: LaidOutScreen
  region?: string
  flags: Flags
  /** These functions are called, not mounted. Every render makes new ones, and new components would lose clicks and animations. */
  blocks: Record<string, () => ComponentChildren>
}

export const ScreenSlots = ({ screen, region = 'main', flags, blocks }: Props) => (
  <>
    {slotsFor(screen, region, flags).map(({ id }) => {
      const block = Object.hasOwn(blocks, id) ? blocks[id] : null
      if (!block) warnOnce(`[screens] ${screen}.${id} has no component; the block is skipped`)
      return <Fragment key={id}>{block?.()}</Fragment>
    })}
  </>
)

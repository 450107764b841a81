// AdMob, through the plugin that the phone app's shell may hold.
import { ServiceConfig } from './settings.ts'
import { shellPlugin } from './shell.ts'

interface AdPlugin {
  initialize(): Promise<void>
  prepareRewardVideoAd(options: { adId: string }): Promise<unknown>
  /** Some versions of the plugin settle this only when the reward is earned. */
  showRewardVideoAd(): Promise<unknown>
  addListener(event: string, listener: () => void): Promise<{ remove(): void }>
}

const REWARD = 'onRewardedVideoAdReward'
const DISMISSAL = 'onRewardedVideoAdDismissed'

const adId = ServiceConfig.ads.app.placements.rewarded
let plugin: AdPlugin | undefined

export const appAds = {
  async start() {
    if (plugin || !adId) return
    try {
      const found = shellPlugin<AdPlugin>('AdMob')
      if (!found) throw new Error('the shell has no AdMob plugin')
      await found.initialize()
      plugin = found
    } catch (error) {
      console.warn('[ads] init failed (plugin missing on this platform?)', error)
    }
  },

  isReady: () => plugin !== undefined,

  async show(stillWanted: () => boolean) {
    if (!plugin) return false
    let rewarded = false
    let dismiss = () => {}
    const dismissed = new Promise<void>((resolve) => {
      dismiss = resolve
    })
    const subscriptions: { remove(): void }[] = []
    try {
      subscriptions.push(
        await plugin.addListener(REWARD, () => {
          rewarded = true
        }),
      )
      subscriptions.push(await plugin.addListener(DISMISSAL, dismiss))
      await plugin.prepareRewardVideoAd({ adId })
      if (!stillWanted()) return false
      await Promise.race([dismissed, plugin.showRewardVideoAd().then(() => dismissed)])
      return rewarded
    } finally {
      for (const subscription of subscriptions) subscription.remove()
    }
  },
}

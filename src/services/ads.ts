// Rewarded advertising: the web's network in a browser, the shell's plugin in the phone app.
import { appAds } from './appAds.ts'
import { isNativeShell } from './shell.ts'
import { webAds } from './webAds.ts'

const network = isNativeShell ? appAds : webAds

export const adManager = {
  init: network.start,
  canOfferRewarded: network.isReady,
  /** Settles with whether the reward was earned; never rejects. An ad that loads too late, when it's no longer wanted, isn't shown. */
  async showRewarded(stillWanted = () => true): Promise<boolean> {
    if (!network.isReady()) return false
    try {
      return await network.show(stillWanted)
    } catch (error) {
      console.warn('[ads] rewarded failed', error)
      return false
    }
  },
}

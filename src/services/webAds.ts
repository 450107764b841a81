// H5 Games Ads. Calls are queued until the network's script has loaded, which blockers may prevent.
import { ServiceConfig } from './settings.ts'
import { openTagQueue } from './tagQueue.ts'

type AdPage = Window & { adsbygoogle?: { push(call: object): void }; adBreak?: (call: object) => void; adConfig?: (call: object) => void }

const { script, client, frequencyHint, preloadAdBreaks, sound, placements, rewardTimeoutMs } = ServiceConfig.ads.web
const page = typeof window === 'undefined' ? undefined : (window as AdPage)
let scriptRequested = false

export const webAds = {
  async start() {
    if (!page || scriptRequested || !client) return
    scriptRequested = true
    openTagQueue()
    page.adsbygoogle ??= []
    // Every call looks up the queue again, since the loaded script replaces it with its own.
    page.adBreak = page.adConfig = (call) => page.adsbygoogle?.push(call)
    const element = document.createElement('script')
    element.async = true
    element.crossOrigin = 'anonymous'
    element.src = `${script}?client=${encodeURIComponent(client)}`
    element.setAttribute('data-ad-frequency-hint', frequencyHint)
    document.head.append(element)
    page.adConfig({ preloadAdBreaks, sound })
  },

  isReady: () => scriptRequested && !!page?.adBreak,

  show: (stillWanted: () => boolean) =>
    new Promise<boolean>((resolve) => {
      let viewed = false
      let over = false
      const finish = () => {
        over = true
        resolve(viewed)
      }
      // No timer runs while an ad is on screen, since some ads are longer than the time that the network has to answer.
      let timer = setTimeout(finish, rewardTimeoutMs)
      const waitForEnd = () => {
        clearTimeout(timer)
        timer = setTimeout(finish, rewardTimeoutMs)
      }
      page?.adBreak?.({
        ...placements.reward,
        beforeReward(showAd: () => void) {
          clearTimeout(timer)
          if (over || !stillWanted()) return finish()
          showAd()
        },
        adViewed() {
          viewed = true
          waitForEnd()
        },
        adDismissed: waitForEnd,
        adBreakDone: finish,
      })
    }),
}

// H5 Games Ads. Its script takes up the calls that were queued before it arrived, if it ever does.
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
    // Asked for anew each time, since the script puts its own queue in this one's place.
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
      // Runs only while no ad is on screen: some are longer than the network may take to answer.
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

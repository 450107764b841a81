import { afterEach, beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetModules()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

interface AdBreak {
  beforeReward(show: () => void): void
  adViewed(): void
  adDismissed(): void
  adBreakDone(): void
}

/** A page with the network's queue, and the scripts that were added to it. */
async function webPage(client: string) {
  const page: { adsbygoogle?: object[]; dataLayer?: ArrayLike<unknown>[] } = {}
  const scripts: { src: string }[] = []
  vi.stubEnv('VITE_AD_CLIENT', client)
  vi.stubGlobal('window', page)
  vi.stubGlobal('document', {
    createElement: () => ({ setAttribute() {} }),
    head: { append: (script: { src: string }) => scripts.push(script) },
  })
  const { adManager } = await import('./ads.ts')
  await adManager.init()
  await adManager.init()
  return { page, scripts, adManager }
}

test('without a publisher nothing is loaded and nothing offered', async () => {
  const { page, scripts, adManager } = await webPage('')
  expect([page, scripts, adManager.canOfferRewarded(), await adManager.showRewarded()]).toEqual([{}, [], false, false])
})

const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)

test.each<[string, (ad: AdBreak, show: () => void) => unknown, { earned: boolean; shown: number; afterS?: number }]>([
  [
    'viewed for longer than the network may take to answer',
    async (ad, show) => {
      ad.beforeReward(show)
      await seconds(45)
      ad.adViewed()
      ad.adBreakDone()
    },
    { earned: true, shown: 1 },
  ],
  [
    'viewed, without the end of the break',
    (ad, show) => {
      ad.beforeReward(show)
      ad.adViewed()
    },
    { earned: true, shown: 1, afterS: 20 },
  ],
  [
    'dismissed',
    (ad, show) => {
      ad.beforeReward(show)
      ad.adDismissed()
      ad.adBreakDone()
    },
    { earned: false, shown: 1 },
  ],
  ['never there', () => {}, { earned: false, shown: 0, afterS: 20 }],
  [
    'ready after the wait is over',
    async (ad, show) => {
      await seconds(21)
      ad.beforeReward(show)
    },
    { earned: false, shown: 0 },
  ],
])('a web ad that is %s', async (_, play, { earned, shown, afterS = 0 }) => {
  const { page, scripts, adManager } = await webPage('ca-1')
  expect(scripts.map(({ src }) => src)).toEqual([expect.stringMatching(/\?client=ca-1$/)])
  const answer = adManager.showRewarded()
  const show = vi.fn()
  await play(page.adsbygoogle!.at(-1) as AdBreak, show)
  await seconds(afterS)
  expect([await answer, show.mock.calls.length]).toEqual([earned, shown])
})

test('for visitors whose consent is needed, the ad script finds it denied, also without analytics', async () => {
  const { page } = await webPage('ca-1')
  const denied = { ad_storage: 'denied', ad_user_data: 'denied', ad_personalization: 'denied' }
  expect(page.dataLayer!.map((command) => Array.from(command))).toEqual([
    ['consent', 'default', expect.objectContaining({ ...denied, region: expect.arrayContaining(['DE', 'NO', 'GB']) })],
  ])
})

test('an ad that is ready only after its screen has gone is not shown', async () => {
  const { page, adManager } = await webPage('ca-1')
  const answer = adManager.showRewarded(() => false)
  const show = vi.fn()
  ;(page.adsbygoogle!.at(-1) as AdBreak).beforeReward(show)
  expect([await answer, show.mock.calls]).toEqual([false, []])
})

/** The shell's plugin, which plays `events` when a video is shown. */
async function appShell(events: string[], failing = '') {
  const listeners = new Map<string, () => void>()
  const calls: unknown[] = []
  const call = (name: string) => async (options?: object) => {
    calls.push(options ? [name, options] : name)
    if (name === failing) throw new Error(name)
    if (name === 'showRewardVideoAd') for (const event of events) listeners.get(event)?.()
  }
  const AdMob = {
    ...{ initialize: call('initialize'), prepareRewardVideoAd: call('prepareRewardVideoAd'), showRewardVideoAd: call('showRewardVideoAd') },
    async addListener(event: string, listener: () => void) {
      listeners.set(event, listener)
      return { remove: async () => void listeners.delete(event) }
    },
  }
  vi.stubEnv('VITE_AD_UNIT_REWARDED', 'unit-1')
  vi.stubGlobal('Capacitor', { Plugins: { AdMob } })
  const warning = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { adManager } = await import('./ads.ts')
  await adManager.init()
  return { adManager, calls, listeners, warnings: () => warning.mock.calls.map(([text]) => text) }
}

const REWARD = 'onRewardedVideoAdReward'
const DISMISSAL = 'onRewardedVideoAdDismissed'

test.each([
  [[REWARD, DISMISSAL], '', true, []],
  [[DISMISSAL], '', false, []],
  [[], 'prepareRewardVideoAd', false, ['[ads] rewarded failed']],
  [[], 'showRewardVideoAd', false, ['[ads] rewarded failed']],
])('in the app, %o and a failing %o', async (events, failing, earned, warned) => {
  const { adManager, calls, listeners, warnings } = await appShell(events, failing)
  expect([adManager.canOfferRewarded(), await adManager.showRewarded()]).toEqual([true, earned])
  expect(calls.slice(0, 2)).toEqual(['initialize', ['prepareRewardVideoAd', { adId: 'unit-1' }]])
  expect([listeners.size, warnings()]).toEqual([0, warned])
})

test('an app whose plugin fails to start offers nothing', async () => {
  const { adManager, warnings } = await appShell([], 'initialize')
  expect([adManager.canOfferRewarded(), await adManager.showRewarded()]).toEqual([false, false])
  expect(warnings()).toEqual(['[ads] init failed (plugin missing on this platform?)'])
})

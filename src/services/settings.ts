// The publisher's settings: fixed when the site is built.

/** Hosts of the analytics service and of the advertising network; requests to them are never cached. */
export const passThroughHosts: readonly string[] = (
  import.meta.env.VITE_PASS_THROUGH_HOSTS ??
  'googletagmanager.com,google-analytics.com,analytics.google.com,googlesyndication.com,googleadservices.com,doubleclick.net'
)
  .split(',')
  .filter(Boolean)

/** Without a measurement id the game reports nothing to anybody. */
export const measurementId: string = import.meta.env.VITE_MEASUREMENT_ID ?? ''
export const tagHost: string = import.meta.env.VITE_TAG_HOST ?? 'https://www.googletagmanager.com'

/** The phone app has no pages of its own, so its build names the site's full address. */
export const privacyPage: string = import.meta.env.VITE_PRIVACY_PAGE ?? '/privacy/'

/** The address of the page for tips. Without one the game shows no link. */
export const tippingPage: string = import.meta.env.VITE_TIPPING_PAGE ?? ''

export const ServiceConfig = {
  /** The phone app's build needs the site's full address here too. */
  content: { url: import.meta.env.VITE_CONTENT_ADDRESS ?? '/content.json' },
  /** Without the publisher's identifier no ads are loaded or offered. */
  ads: {
    web: {
      script: import.meta.env.VITE_AD_SCRIPT ?? 'https://pagead2.googlesyndication.com/pagead/js/adsbygoogle.js',
      /** The publisher's id. */
      client: import.meta.env.VITE_AD_CLIENT ?? '',
      frequencyHint: '120s',
      preloadAdBreaks: 'on',
      sound: 'on',
      placements: { reward: { type: 'reward', name: 'reward_bonus' } },
      rewardTimeoutMs: 20_000,
    },
    app: { placements: { rewarded: import.meta.env.VITE_AD_UNIT_REWARDED ?? '' } },
  },
}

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

/** The app's shell has no pages of its own, so its build names the site's. */
export const privacyPage: string = import.meta.env.VITE_PRIVACY_PAGE ?? '/privacy/'

// The command queue that the scripts of web analytics and of the web's ads read.

/** Regions where identifiers need the visitor's consent: the European Economic Area with its overseas regions, and the United Kingdom. */
const CONSENT_REGIONS =
  'AT BE BG CY CZ DE DK EE ES FI FR GR HR HU IE IS IT LI LT LU LV MT NL NO PL PT RO SE SI SK AX GF GP MF MQ RE YT GB'.split(' ')

type TagPage = Window & { dataLayer?: unknown[]; gtag?: (...command: unknown[]) => void }
const page = typeof window === 'undefined' ? undefined : (window as TagPage)
let opened = false

/** Must be called before any other command. In those regions consent is denied until the publisher's banner reports it. */
export function openTagQueue() {
  if (!page || opened) return
  opened = true
  const commands = (page.dataLayer ??= [])
  page.gtag = function () {
    // biome-ignore lint/complexity/noArguments: the tag script takes only argument lists for commands, no arrays
    commands.push(arguments)
  }
  page.gtag('consent', 'default', {
    ad_storage: 'denied',
    ad_user_data: 'denied',
    ad_personalization: 'denied',
    analytics_storage: 'denied',
    region: CONSENT_REGIONS,
  })
}

export const sendToTag = (...command: unknown[]) => page?.gtag?.(...command)

import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => {
  vi.unstubAllEnvs()
  vi.unstubAllGlobals()
  vi.resetModules()
})

async function pageWith(id: string) {
  const page: { dataLayer?: ArrayLike<unknown>[]; gtag?: unknown } = {}
  const scripts: { src: string }[] = []
  vi.stubEnv('DEV', false)
  vi.stubEnv('VITE_MEASUREMENT_ID', id)
  vi.stubGlobal('window', page)
  vi.stubGlobal('document', { createElement: () => ({}), head: { append: (script: { src: string }) => scripts.push(script) } })
  const { analytics } = await import('./analytics.ts')
  return { page, scripts, analytics }
}

test('without a measurement id the page stays as it was', async () => {
  const { page, scripts, analytics } = await pageWith('')
  analytics.init()
  analytics.track('district_unlock', { district: 'paseo' })
  expect([page, scripts]).toEqual([{}, []])
})

test('with one, the tag script is loaded once and gets the events', async () => {
  const { page, scripts, analytics } = await pageWith('G-1')
  analytics.init()
  analytics.init()
  analytics.track('district_unlock', { district: 'paseo' })
  expect(scripts.map(({ src }) => src)).toEqual([expect.stringMatching(/\/gtag\/js\?id=G-1$/)])
  expect(page.dataLayer!.map((command) => Array.from(command))).toEqual([
    ['consent', 'default', expect.objectContaining({ analytics_storage: 'denied', region: expect.arrayContaining(['DE', 'NO', 'GB']) })],
    ['js', expect.any(Date)],
    ['config', 'G-1'],
    ['set', 'user_properties', { platform: 'web' }],
    ['event', 'district_unlock', { district: 'paseo' }],
  ])
})

/** The built-in content, used until the publisher's arrives. A new site serves the same as its `content.json`. */
export const defaultContent = (tippingPage: string) => ({
  version: 1,
  meta: tippingPage ? { kofi: tippingPage } : {},
  supporters: [],
  npcs: [],
  lotes: [],
  ui: { theme: {}, strings: {} },
})

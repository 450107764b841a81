/** The publisher's content as the game knows it before any answer from outside; the site serves the same at first. */
export const defaultContent = (tippingPage: string) => ({
  version: 1,
  meta: tippingPage ? { kofi: tippingPage } : {},
  supporters: [],
  npcs: [],
  lotes: [],
  ui: { theme: {}, strings: {} },
})

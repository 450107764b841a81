// Rewarded advertising: nothing is offered until a network answers.

export const adManager = {
  init: async () => {},
  canOfferRewarded: () => false,
  /** Settles with whether the reward was earned; never rejects. */
  showRewarded: async () => false,
}

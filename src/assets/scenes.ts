// Composed set pieces, by name.

export const scenes = {
  faro: {
    palette: { comma: '#c34a3c' },
    /** The red marks in the paving of the lighthouse's plaza; all but the radius in multiples of it. */
    comma: {
      radius: 7,
      headY: 0.5,
      headR: 0.6,
      innerX: -0.45,
      innerY: 0.4,
      innerControlX: -0.2,
      innerControlY: -0.35,
      tipX: 0.12,
      tipY: -1.2,
      outerControlX: 0.72,
      outerControlY: -0.35,
      outerX: 0.55,
      outerY: 0.4,
    },
  },
}

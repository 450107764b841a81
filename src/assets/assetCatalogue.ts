// The art of what stands in the town: each document under the name by which painters ask for it.
import { landmarks } from './landmarks.ts'
import { parcels } from './parcels.ts'
import type { ShapePart } from './partLanguage.ts'
import { props } from './props.ts'
import { scenes } from './scenes.ts'
import { signs } from './signs.ts'

const landmarkShadow: { parts: readonly ShapePart[] } = {
  parts: [{ shape: 'ellipse', cx: 4, cy: 8, rx: 18, ry: 5, fill: 'rgba(0,0,0,0.22)' }],
}

export const assetCatalogue = {
  defaults: {
    /** Lies under a landmark's point. */
    landmarkShadow,
    /** Types that lie flat, and buildings, which throw the sun's shadow as all houses do. */
    noLandmarkShadow: [
      ...['stadium', 'pool', 'park', 'ferry', 'estuary', 'kiosk', 'church', 'cathedral', 'market', 'super', 'hotel', 'museum', 'civic'],
      ...['house', 'restaurant', 'trainstation', 'village', 'cruise', 'port'],
    ],
  },
  landmarks,
  signs,
  props,
  parcels,
  scenes,
}

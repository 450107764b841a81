// The art of everything that stands in the town, under the names that painters use.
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
    /** The shadow under a landmark's point. */
    landmarkShadow,
    /** Landmarks without that shadow: some lie flat, the buildings throw the sun's shadow as all houses do. */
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

// What stands where the town has a name. The key is a landmark's id, its type and product, or its type alone.
// The kiosks' stalls aren't drawn yet; their name pills are.
import type { Color, ShapePart } from './partLanguage.ts'

export interface LandmarkRecipe {
  readonly parts: readonly ShapePart[]
}

/** Above the stall's awning. */
const kioskPill = (text: string, bg: Color): ShapePart => ({ shape: 'label', x: 0, y: -26, text, fg: '#fff', bg })

export const landmarks: Readonly<Record<string, LandmarkRecipe>> = {
  kiosk: { parts: [kioskPill('COPALUZ', '#e07a2c')] },
  'kiosk:vigoron': { parts: [kioskPill('VIGORÓN', '#2e7d44')] },
  'kiosk:ceviche': { parts: [kioskPill('CEVICHE', '#2f7fb0')] },
  'kiosk:papicarne': { parts: [kioskPill('PAPI-CARNE', '#c0392b')] },
  'kiosk:mariscada': { parts: [kioskPill('MARISCADA', '#1f7f86')] },
}

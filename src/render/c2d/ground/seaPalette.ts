// The sea's colours and waves in the present weather.
import { type SeaInk, water } from '../../../assets/water.ts'
import { clamp } from '../../../basics/clamp.ts'
import { oncePer } from '../../../basics/oncePer.ts'
import { state } from '../../../game/state.ts'
import { parseHex } from '../colors.ts'
import { blendWeatherPalette, type WeatherPalette } from '../palettes.ts'

/** The inks are opaque; painters set the alpha. */
export type SeaPalette = Record<SeaInk, string>

const white = [255, 255, 255]
const black = [0, 0, 0]

function deriveSeaColors(weather: Pick<WeatherPalette, 'waterTop' | 'waterBot' | 'sand'>): SeaPalette {
  const colors = { white, black, waterTop: parseHex(weather.waterTop), waterBot: parseHex(weather.waterBot), sand: parseHex(weather.sand) }
  const inks = {} as SeaPalette
  for (const ink of Object.keys(water.derive) as SeaInk[]) {
    const { from, toward, k } = water.derive[ink]
    inks[ink] = `rgb(${colors[from].map((value, i) => Math.trunc(value + (colors[toward][i] - value) * k))})`
  }
  return inks
}

const seaColors = oncePer(deriveSeaColors)

export const seaPalette = () => seaColors(blendWeatherPalette())

export function seaIntensity(): number {
  const { weatherIntensity } = state
  return Number.isFinite(weatherIntensity) ? clamp(weatherIntensity, 0.15, 2) : 1
}

export const currentSwell = () => water.swell[state.weather]

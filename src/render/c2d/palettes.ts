// The town's colours. They come from documents; the colours of weather and daylight are mixed here.
import palettes from '../../assets/buildingPalettes.json'
import materialsDocument from '../../assets/materials.json'
import type { Weather } from '../../assets/weathers.ts'
import { skyBlend } from '../../game/sky/sky.ts'
import type { TileBuilding } from '../../world/tileTypes.ts'
import { lerpColor } from './colors.ts'
import { pickByHash } from './hash.ts'

export const materials = materialsDocument
export const PARCEL_FILL: Record<string, string | undefined> = materials.parcel
export const GREEN_COLORS: Record<string, string | undefined> = materials.green

export type WeatherPalette = Record<'waterTop' | 'waterBot' | 'sand' | 'land' | 'tint', string>
const palettesOf: Record<Weather, WeatherPalette> = materials.weather

/** The mixed palettes, by the first of the two that each was mixed from. */
const blends = new WeakMap<WeatherPalette, Map<string, WeatherPalette>>()

/** The palette of the present sky. The same sky always gives the same record, so it can be the key of a cache. */
export function blendWeatherPalette(): WeatherPalette {
  const { from, to, k, storm } = skyBlend()
  return mixed(mixed(palettesOf[from], to, k), 'storm', storm)
}

function mixed(base: WeatherPalette, to: Weather, k: number): WeatherPalette {
  const other = palettesOf[to]
  if (!(k > 0) || other === base) return base
  let known = blends.get(base)
  if (!known) blends.set(base, (known = new Map()))
  // Dusk changes the palette in 64 steps.
  const step = Math.round(k * 64)
  const key = `${to}|${step}`
  let blend = known.get(key)
  if (!blend) {
    blend = { ...base }
    for (const name of Object.keys(base) as (keyof WeatherPalette)[]) blend[name] = lerpColor(base[name], other[name], step / 64)
    known.set(key, blend)
  }
  return blend
}

interface BuildingPalette {
  walls?: string[]
  roofs?: string[]
  wnd?: number
}
const byCat: Record<string, BuildingPalette | undefined> = palettes.byCat
const byId: Record<string, BuildingPalette | undefined> = palettes.byId

/** The colours that a building has of its own or by its trade; undefined if it has neither. */
export function buildingColors({ osmId, cat, pts }: Pick<TileBuilding, 'osmId' | 'cat' | 'pts'>) {
  const row = (osmId !== undefined && byId[osmId]) || (cat && byCat[cat])
  if (!row) return undefined
  const seed = osmId ?? pts[0] * 13.7 + pts[1] * 7.3
  return { color: pickByHash(row.walls, seed), roof: pickByHash(row.roofs, seed * 1.61 + 11), wnd: row.wnd }
}

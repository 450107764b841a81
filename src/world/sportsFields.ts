import type { Manifest, SportsField } from './manifestTypes.ts'

/** The stadiums' pitches, then the town's plazas and pitches. The lot of a whole stadium is left out: its pitch is there already. */
export function sportsFields({ stadiums = [], parcels = [] }: Manifest): SportsField[] {
  const lots = parcels.filter(({ use, whole }) => (use === 'plaza' || use === 'stadium') && !whole)
  return [
    ...stadiums,
    ...lots.map(({ x0, y0, x1, y1, ang = 0, hw, hh, sport, poly }) => ({
      x0,
      y0,
      x1,
      y1,
      cx: (x0 + x1) / 2,
      cy: (y0 + y1) / 2,
      ang,
      hw,
      hh,
      sport,
      footprint: poly,
      outline: poly,
    })),
  ]
}

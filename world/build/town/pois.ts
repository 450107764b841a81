// Places the named businesses: buildings with a name and a map tag, and the rows of the atlas's table, each in a house.
import type { Parcel, Poi } from '../../../src/world/manifestTypes.ts'
import { centreOf, pointInFlatRing } from '../../../src/world/polygon.ts'
import type { FileBuilding } from '../../../src/world/tileTypes.ts'
import type { AtlasRoad, Place, PoiRow } from '../atlas/read.ts'
import { AtlasError } from '../atlas/tables.ts'
import { lineLength, walk } from '../ground/lines.ts'

/** The greatest distance from the middle of a street to a business's house. */
const FARTHEST_PX = 180
/** A business without a house or green at its own place may move to one at most this far away. */
const NEXT_DOOR_PX = 200

/** Lots on which nothing is built. */
const openLots = ['plaza', 'stadium', 'garden', 'park', 'boulevard', 'lot']

const needsGreen = /^leisure=(park|playground)/
const needsHouse =
  /^(shop|office|craft|leisure=(fitness_centre|sports_hall|dance)|tourism=(?!attraction)|amenity=(?!fuel|parking|charging_station|taxi|weighbridge|ferry_terminal))/

/** The width of a letter and the height of a line, in world px on a phone, where they are largest. */
const LETTER_PX = 3
const LINE_PX = 5

interface House {
  x: number
  y: number
}

function middle({ pts }: Pick<FileBuilding, 'pts'>): House {
  const [x, y] = centreOf(pts)
  return { x, y }
}

/** Takes the nearest free house. */
function rent(houses: Set<House>, { x, y }: House, farthest: number): House | undefined {
  let best: House | undefined
  let least = farthest
  for (const house of houses) {
    const distance = Math.hypot(house.x - x, house.y - y)
    if (distance < least) [best, least] = [house, distance]
  }
  if (best) houses.delete(best)
  return best
}

/** Spreads the rows along the street in their order. Each gets the nearest free house. */
function settle(rows: PoiRow[], street: AtlasRoad, houses: Set<House>): House[] {
  const length = lineLength(street.pts)
  const stops = walk(
    street.pts,
    rows.map((_, i) => ((i + 0.5) * length) / rows.length),
  )
  return stops.map((stop, i) => {
    const house = rent(houses, stop, FARTHEST_PX)
    if (!house) throw new AtlasError(rows[i].at, `no house is left at "${street.id}"`)
    return house
  })
}

/** Moves names down by a line if they would cover another one. */
function setApart(pois: Poi[]): Poi[] {
  const set: Poi[] = []
  const covers = (a: Poi, b: Poi) =>
    Math.abs(a.y - b.y) < LINE_PX && Math.abs(a.x - b.x) < ((a.name.length + b.name.length) / 2) * LETTER_PX
  for (const poi of pois) {
    let { y } = poi
    while (set.some((other) => covers({ ...poi, y }, other))) y += LINE_PX
    set.push({ ...poi, y })
  }
  return set
}

export function placePois(places: Place[], rows: PoiRow[], buildings: FileBuilding[], lots: Parcel[], yards: Parcel[]): Poi[] {
  const spots = new Map<PoiRow, House>()
  const byStreet = new Map<AtlasRoad, PoiRow[]>()
  for (const row of rows) {
    const { street, pts } = row
    if (street) byStreet.set(street, [...(byStreet.get(street) ?? []), row])
    else spots.set(row, { x: pts[0], y: pts[1] })
  }

  const houses = new Set(buildings.filter(({ name }) => !name).map(middle))
  for (const [street, its] of byStreet) for (const [i, house] of settle(its, street, houses).entries()) spots.set(its[i], house)
  const open = lots.filter(({ use }) => openLots.includes(use))
  const built = lots.filter((lot) => !open.includes(lot))
  const homes = [
    {
      needs: needsHouse,
      free: houses,
      own: [...buildings.map(({ pts }) => pts), ...built.map(({ poly }) => poly)],
    },
    {
      needs: needsGreen,
      free: new Set(yards.map(({ cx, cy }) => ({ x: cx, y: cy }))),
      own: [...yards, ...open].map(({ poly }) => poly),
    },
  ]
  for (const [row, spot] of spots) {
    const home = !row.street && !row.stall && homes.find(({ needs }) => needs.test(row.cat))
    if (!home || home.own.some((pts) => pointInFlatRing(spot.x, spot.y, pts))) continue
    spots.set(row, rent(home.free, spot, NEXT_DOOR_PX) ?? spot)
  }
  return setApart([
    ...places.flatMap((place) =>
      place.name && place.cat && !place.flags.has('unmarked') ? [{ ...middle(place), name: place.name, cat: place.cat }] : [],
    ),
    ...rows.map((row) => ({ ...spots.get(row)!, name: row.name, cat: row.cat })),
  ])
}

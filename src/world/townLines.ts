// Streets, rails and medians, each once. The tiles hold copies: every tile that a line touches has the whole line.
import { oncePer } from '../basics/oncePer.ts'
import { RoadClassRank } from './enums.ts'
import type { FlatPoints, Median, Rail, TileRecord, TileRoad } from './tileTypes.ts'

export interface TownLines {
  /** The streets in drawing order: main roads lie over small ones. */
  roads: readonly TileRoad[]
  rails: readonly Rail[]
  medians: readonly Median[]
}

const rank = (road: TileRoad) => RoadClassRank[road.cls] ?? 0

/** The lines are put together once per list of tiles: the world returns the same list until a tile comes or goes. */
export const townLines = oncePer(
  (tiles: readonly TileRecord[]): TownLines => ({
    roads: withoutCopies(tiles, 'roads').sort((a, b) => rank(a) - rank(b)),
    rails: withoutCopies(tiles, 'rails'),
    medians: withoutCopies(tiles, 'medians'),
  }),
)

interface Line {
  pts: FlatPoints
  cls?: string
  w?: number
}

/** A key that all copies of a line share. Its middle counts too, since two streets round a park join the same two places. */
export function lineKey({ pts, cls, w }: Line) {
  const middle = (pts.length >> 2) * 2
  return `${cls} ${w} ${pts.length} ${pts[0]} ${pts[1]} ${pts[middle]} ${pts[middle + 1]} ${pts.at(-2)} ${pts.at(-1)}`
}

function withoutCopies<Kind extends 'roads' | 'rails' | 'medians'>(tiles: readonly TileRecord[], kind: Kind): TileRecord[Kind][number][] {
  if (tiles.length === 1) return [...tiles[0][kind]]
  const first = new Map<string, TileRecord[Kind][number]>()
  for (const tile of tiles) {
    for (const line of tile[kind] as Line[]) {
      const key = lineKey(line)
      if (!first.has(key)) first.set(key, line as TileRecord[Kind][number])
    }
  }
  return [...first.values()]
}

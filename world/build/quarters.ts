// Town quarters: a net of streets between two edges, which may be streets themselves. Avenues run along the edges,
// calles from one to the other, and all share their corners, so a quarter bends with the ground it lies on.
import type { FlatPoints } from '../../src/world/tileTypes.ts'
import { AtlasError, type Row } from './atlas.ts'
import { lineLength, walk } from './lines.ts'
import type { AtlasRoad } from './read.ts'
import { streetCalled } from './streets.ts'

interface Street {
  name: string
  /** Where it lies between the edges, or along them: 0 to 1. */
  at: number
  from: number
  to: number
}

const parts = (text: string) =>
  text
    .split(';')
    .map((part) => part.trim())
    .filter(Boolean)

function streets({ at, cells }: Row, column: 'avenues' | 'calles'): Street[] {
  return parts(cells[column]).map((text) => {
    const [name, places = ''] = text.split('=')
    const [place, from = 0, to = 1] = places.split(':').map(Number)
    if (!places || ![place, from, to].every((value) => value >= 0 && value <= 1)) {
      throw new AtlasError(at, `"${text}" is not of the form "Avenida 5=0.4" or "Avenida 5=0.4:0:0.7"`)
    }
    return { name: name.trim(), at: place, from, to }
  })
}

/** A street's stretch between two x, from the first to the second. */
function stretch(row: Row, text: string, roads: AtlasRoad[]): FlatPoints {
  const [id, ...ends] = text.slice(1).split(':')
  const [x0, x1] = ends.map(Number)
  const road = streetCalled(row, id, roads)
  const pts = road.pts[0] < road.pts[road.pts.length - 2] === x0 < x1 ? road.pts : reversed(road.pts)
  const yAt = (x: number) => {
    for (let i = 2; i < pts.length; i += 2) {
      const [ax, ay, bx, by] = [pts[i - 2], pts[i - 1], pts[i], pts[i + 1]]
      if (ax !== bx && Math.min(ax, bx) <= x && x <= Math.max(ax, bx)) return ay + ((x - ax) / (bx - ax)) * (by - ay)
    }
    throw new AtlasError(row.at, `"${id}" doesn't come past x ${x}`)
  }
  const inner = pts.filter((_, i) => {
    const x = pts[i - (i % 2)]
    return x > Math.min(x0, x1) && x < Math.max(x0, x1)
  })
  return [x0, yAt(x0), ...inner, x1, yAt(x1)]
}

function reversed(pts: FlatPoints): FlatPoints {
  const back: FlatPoints = []
  for (let i = pts.length - 2; i >= 0; i -= 2) back.push(pts[i], pts[i + 1])
  return back
}

/** An edge is drawn of places and stretches of streets, one after the other. */
function edge(row: Row, column: 'north' | 'south', roads: AtlasRoad[]): FlatPoints {
  return row.cells[column].split(' ').flatMap((text) => (text[0] === '=' ? stretch(row, text, roads) : text.split(',').map(Number)))
}

const slug = (name: string) => name.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().replace(/\W+/g, '-')

/** The quarter's streets as the rows that the road table would have for them. */
export function layQuarter(row: Row, roads: AtlasRoad[]): Row[] {
  const { id, cls, flags } = row.cells
  const edges = [edge(row, 'north', roads), edge(row, 'south', roads)]
  const lengths = edges.map(lineLength)
  const corner = (along: number, across: number) => {
    const [north, south] = edges.map((pts, i) => walk(pts, [along * lengths[i] * (1 - 1e-9)])[0])
    return `${Math.round(north.x + across * (south.x - north.x))},${Math.round(north.y + across * (south.y - north.y))}`
  }
  const avenues = streets(row, 'avenues')
  // Calles run on to an edge that is a street, and otherwise end at the outermost avenue.
  const ends = (['north', 'south'] as const).flatMap((side, end) => (row.cells[side].startsWith('=') || !avenues.length ? [end] : []))
  const calles = streets(row, 'calles')
  const gaps = new Set(parts(row.cells.gaps))
  const dark = new Map(parts(row.cells.dark).map((text) => text.split(':').map((part) => part.trim()) as [string, string]))
  const used = new Set<string>()

  const lay = ({ name, from, to }: Street, stops: number[], place: (stop: number) => string): Row[] => {
    const corners = [...new Set(stops)]
      .sort((a, b) => a - b)
      .filter((stop) => stop >= from && stop <= to)
      .map(place)
    // A stretch that is left out, for a park or a school, cuts the street in two.
    const runs: string[][] = [[corners[0]]]
    for (const [i, spot] of corners.slice(1).entries()) {
      if (gaps.has(`${name}:${i + 1}`)) runs.push([spot])
      else runs[runs.length - 1].push(spot)
    }
    return runs
      .filter((run) => run.length > 1)
      .map((run) => {
        let own = `${id}-${slug(name)}`
        for (let n = 2; used.has(own); n++) own = `${id}-${slug(name)}-${n}`
        used.add(own)
        return {
          at: row.at,
          cells: { id: own, cls, name, ref: '', flags, pts: run.join(' '), dark: dark.get(own.slice(id.length + 1)) ?? '' },
        }
      })
  }
  return [
    ...avenues.flatMap((avenue) =>
      lay(
        avenue,
        calles.map((calle) => calle.at),
        (along) => corner(along, avenue.at),
      ),
    ),
    ...calles.flatMap((calle) => lay(calle, [...ends, ...avenues.map((avenue) => avenue.at)], (across) => corner(calle.at, across))),
  ]
}

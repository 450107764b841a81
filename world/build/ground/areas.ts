// Turns the atlas's areas into polygons, which the game draws.
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import type { Area, AreaUse } from '../atlas/read.ts'

/** The area's outline. An area with a width is a band along its points. */
function outline({ pts, w }: Area): FlatPoints {
  if (!w) return pts
  const side = (off: number) => {
    const places: number[][] = []
    for (let i = 0; i < pts.length; i += 2) {
      const [ax, ay, bx, by] = [pts[Math.max(0, i - 2)], pts[Math.max(1, i - 1)], pts[i], pts[i + 1]]
      const [cx, cy] = i + 2 < pts.length ? [pts[i + 2], pts[i + 3]] : [bx, by]
      const length = Math.hypot(cx - ax, cy - ay)
      places.push([Math.round(bx - ((cy - ay) / length) * off), Math.round(by + ((cx - ax) / length) * off)])
    }
    return places
  }
  return [...side(w / 2), ...side(-w / 2).reverse()].flat()
}

/** The areas of one use. Those with the same id form one record. */
export function gather(areas: Area[], use: AreaUse) {
  const found = new Map<string, { id: string; ang: number; polys: FlatPoints[] }>()
  for (const area of areas) {
    if (area.use !== use) continue
    const record = found.get(area.id) ?? { id: area.id, ang: area.ang, polys: [] }
    record.polys.push(outline(area))
    found.set(area.id, record)
  }
  return [...found.values()]
}

// Draws the town as a map: light streets on dark land, without houses or people.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { PIER_STYLES } from '../../../assets/structures.ts'
import { world } from '../../../world/current.ts'
import type { Box, FlatPoints, TileRoad } from '../../../world/tileTypes.ts'
import { type TownLines, townLines } from '../../../world/townLines.ts'
import { type Ctx, drawing, type ViewRect } from '../drawing.ts'
import { roadPath } from '../ground/streets.ts'
import { landWaterPaths, type Outline } from '../ground/waterBodies.ts'
import { materials } from '../palettes.ts'
import { boundsOfPoints, boxesOverlap, multiPolygonPath, polylinePath, strokePath } from '../shapes.ts'
import { tilesIn } from '../tilesIn.ts'

const theme = overlayTheme.minimap
const { barro, lastre, rail: railInk, bridge: bridgeInk } = materials.minimap

/** The drawing order of streets on the map: main roads lie over small ones, and dirt roads under all. */
const MINIMAP_ROAD_RANKS: Record<string, number | undefined> = {
  service: 1,
  pedestrian: 1,
  living_street: 1,
  residential: 2,
  unclassified: 2,
  tertiary: 3,
  tertiary_link: 3,
  secondary: 3,
  primary: 4,
  primary_link: 4,
  trunk: 5,
  trunk_link: 5,
}

/** The least width of a street. Narrower ones would vanish at this scale. */
const NARROWEST = 26

interface MinimapStroke {
  path: Path2D
  width: number
  rank: number
  ink: string
}

/** The map's layers. Each lies over those before it. */
const layers: ((ctx: Ctx, view: ViewRect, lines: TownLines) => void)[] = [
  minimapBase,
  minimapGreens,
  minimapMalecon,
  minimapRoads,
  minimapBoulevards,
  minimapBridges,
  minimapPiers,
  minimapRails,
  minimapPaseo,
  minimapMedians,
]

export function paintTownMap(view: ViewRect) {
  const ctx = drawing.currentContext
  const lines = townLines(tilesIn(view))
  ctx.lineJoin = ctx.lineCap = 'round'
  for (const paint of layers) paint(ctx, view, lines)
}

function minimapBase(ctx: Ctx, view: ViewRect) {
  const { land, beach, water } = landWaterPaths()
  const fillAll = (outlines: Outline[], ink: string) => {
    ctx.fillStyle = ink
    for (const { path, aabb } of outlines) if (boxesOverlap(aabb, view, 4)) ctx.fill(path)
  }
  ctx.fillStyle = theme.water
  ctx.fillRect(view.x0, view.y0, view.x1 - view.x0, view.y1 - view.y0)
  fillAll(land, theme.land)
  fillAll(beach, theme.sand)
  fillAll(water, theme.water)
}

interface Area {
  polys?: FlatPoints[]
}

/** Fills an area. With `casing`, it gets an edge of that width. */
function paintArea(ctx: Ctx, view: ViewRect, { polys }: Area, outline: FlatPoints | undefined, ink: string, casing = 0) {
  const rings = polys?.length ? polys : [outline ?? []]
  if (!boxesOverlap(boundsOfPoints(rings.flat()), view, 8)) return
  const path = multiPolygonPath(rings)
  if (casing) strokePath(ctx, path, theme.casing, casing)
  ctx.fillStyle = ink
  ctx.fill(path, 'evenodd')
}

const GREEN_USES: Record<string, string | undefined> = {
  plaza: theme.field,
  stadium: theme.field,
  park: theme.park,
  garden: theme.park,
}

function minimapGreens(ctx: Ctx, view: ViewRect) {
  for (const green of world.GREENS) paintArea(ctx, view, green, green.pts, green.type === 'stadium' ? theme.field : theme.park)
  for (const parcel of world.PARCELS) {
    const ink = GREEN_USES[parcel.use]
    if (ink && !parcel.whole) paintArea(ctx, view, parcel, parcel.poly, ink)
  }
}

const roadWidth = ({ w }: TileRoad) => Math.max(w, NARROWEST)

function roadStreet(road: TileRoad): MinimapStroke {
  const dirt = road.barro || road.gravel
  const ink = road.barro ? barro : road.gravel ? lastre : theme.street
  return { path: roadPath(road), width: roadWidth(road), rank: dirt ? 0 : (MINIMAP_ROAD_RANKS[road.cls] ?? 2), ink }
}

function minimapRoads(ctx: Ctx, view: ViewRect, { roads }: TownLines) {
  const byTheWay = (pts: FlatPoints, width: number): MinimapStroke => ({ path: polylinePath(pts), width, rank: 1, ink: theme.street })
  const streets = [
    ...roads.filter(({ aabb, w }) => boxesOverlap(aabb, view, w)).map(roadStreet),
    ...world.KIOSK_PATHS.filter(({ pts }) => touches(pts, 30, view)).map(({ pts }) => byTheWay(pts, materials.street.kioskPathWidth)),
    ...world.PIERS.filter(({ style, pts, w }) => style === 'apron' && touches(pts, w, view)).map(({ pts, w }) => byTheWay(pts, w)),
  ].sort((a, b) => a.rank - b.rank)
  for (const { path, width } of streets) strokePath(ctx, path, theme.casing, width + 10)
  for (const { path, width, ink } of streets) strokePath(ctx, path, ink, width)
}

const touches = (pts: FlatPoints, margin: number, view: Box) => boxesOverlap(boundsOfPoints(pts), view, margin)

function minimapBoulevards(ctx: Ctx, view: ViewRect) {
  for (const parcel of world.PARCELS) if (parcel.use === 'boulevard') paintArea(ctx, view, parcel, parcel.poly, theme.boulevard, 10)
}

function minimapMalecon(ctx: Ctx, view: ViewRect) {
  for (const piece of world.MALECON) paintArea(ctx, view, piece, piece.poly, theme.malecon, 8)
}

function minimapBridges(ctx: Ctx, view: ViewRect, { roads }: TownLines) {
  for (const road of roads) if (road.bridge || road.cls === 'bridge') strokePath(ctx, roadPath(road), bridgeInk, roadWidth(road))
  const { BRIDGE } = world
  if (BRIDGE?.pts.length && touches(BRIDGE.pts, BRIDGE.deckW, view)) {
    strokePath(ctx, polylinePath(BRIDGE.pts, true), bridgeInk, BRIDGE.deckW)
  }
}

function minimapPiers(ctx: Ctx, view: ViewRect) {
  ctx.lineCap = 'butt'
  for (const { style, pts, w } of world.PIERS) {
    const { deck } = style === 'timber' ? PIER_STYLES.timber : PIER_STYLES.concrete
    if (style !== 'apron' && touches(pts, w, view)) strokePath(ctx, polylinePath(pts), deck, w)
  }
  ctx.lineCap = 'round'
}

function minimapRails(ctx: Ctx, view: ViewRect, { rails }: TownLines) {
  for (const { pts } of rails) if (touches(pts, 14, view)) strokePath(ctx, polylinePath(pts), railInk, 14)
}

function minimapPaseo(ctx: Ctx, _view: ViewRect, { roads }: TownLines) {
  for (const road of roads) if (road.cls === 'paseo') strokePath(ctx, roadPath(road), theme.paseo, roadWidth(road))
}

function minimapMedians(ctx: Ctx, view: ViewRect, { medians }: TownLines) {
  for (const { pts, w } of medians) {
    if (touches(pts, w + 6, view)) strokePath(ctx, polylinePath(pts), materials.median.grass, Math.max(w, 14))
  }
}

// Everything that lies on the ground, or stands and grows there, from the soil up to the street names. Later rows lie
// over earlier ones; a row without a painter waits for its art.
import { countSince, stopwatch } from '../../basics/profile.ts'
import { rainIntensity, wetness } from '../../game/sky/sky.ts'
import { world } from '../../world/current.ts'
import type { TileRecord, TileRoad } from '../../world/tileTypes.ts'
import { townLines } from '../../world/townLines.ts'
import { drawBuilding } from './buildings.ts'
import { type CameraView, drawing, type ViewRect } from './drawing.ts'
import { roadDashPath } from './ground/centreLines.ts'
import { paintGround, paintSurfaceAceras } from './ground/ground.ts'
import { paintMedians } from './ground/medians.ts'
import { paintParcels, paintStadiumCuadras } from './ground/parcels.ts'
import { kioskStreets, paintFaroCommas } from './ground/paving.ts'
import { paintRails } from './ground/rails.ts'
import { paintStreetMarks } from './ground/streetMarks.ts'
import { paintStreets, roadPath } from './ground/streets.ts'
import { drawLots } from './landmarks/parcels.ts'
import { paintFlatSigns } from './landmarks/props.ts'
import { drawMosaic, lightKey, newMosaic } from './mosaic.ts'
import { paintStreetNames } from './names/streetNames.ts'
import { materials } from './palettes.ts'
import { drawPiers } from './piers.ts'
import { paintMangroveMud } from './plants/mangroves.ts'
import { paintPalmShadows, paintPalms } from './plants/palms.ts'
import { paintWoodFloors } from './plants/woods.ts'
import { paintMalecon } from './promenade.ts'
import { boxesOverlap, grownBox } from './shapes.ts'
import { paintStanding } from './standing.ts'
import { drawFlood } from './weather/flood.ts'

/** What a painter of the town works on. Roads come without copies, in drawing order. */
interface TownScene {
  view: ViewRect
  tiles: readonly TileRecord[]
  roads: readonly TileRoad[]
  t: number
}

interface TownLayer {
  name: string
  paint?: (scene: TownScene) => void
}

/** Sections whose time `__prof` adds up under their names. */
type TownSections = Record<string, TownLayer[]>

/** How far a great tree's evening shadow falls, in world px. Whatever reaches into a view has to lie this near. */
const LONGEST_SHADOW = 52

/** From its point to its edge: a crossing over an avenue, a kerb with its gutter. */
const WIDEST_MARK = 24

/** As long as a cathedral's tower throws it, and as far as a church's spire leans over its lot's edge. */
const TOWER_SHADOW = 64

/** Lies under everything and moves: waves, wet sand, the mud that the tide bares. */
const ground: TownSections = {
  worldGround: [
    { name: 'land, greens, waters and shore', paint: ({ view, t }) => paintGround(view, t) },
    { name: 'mud of the mangroves', paint: ({ view, t }) => paintMangroveMud(view, t) },
  ],
}

/** Neither moves nor changes but with the light, so it's painted once, square by square. */
const flat: TownSections = {
  worldStreets: [
    { name: 'floors of the woods', paint: ({ view }) => paintWoodFloors(view) },
    { name: 'promenade', paint: ({ view }) => paintMalecon(view) },
    { name: 'streets', paint: paintTownStreets },
    { name: 'coloured pavements', paint: ({ view }) => paintSurfaceAceras(view) },
    { name: 'zebra crossings and humps', paint: ({ view }) => paintStreetMarks(view) },
    { name: 'rails', paint: ({ view, tiles }) => paintRails(townLines(tiles).rails, view) },
    { name: 'medians', paint: ({ view, tiles }) => paintMedians(townLines(tiles), view) },
    { name: 'commas of the lighthouse plaza', paint: ({ view }) => paintFaroCommas(view) },
    { name: 'marks on the streets and benches', paint: ({ view }) => paintFlatSigns(view) },
    { name: 'ferry ramps', paint: ({ view }) => drawPiers(view, 'street') },
  ],
}

/** The same for what rises from the ground: it leans and throws its shadow into the next squares. */
const standing: TownSections = {
  worldBuildings: [
    { name: 'houses', paint: paintHouses },
    { name: 'lots', paint: ({ view }) => drawLots(view, TOWER_SHADOW - LONGEST_SHADOW) },
  ],
  worldWoods: [
    { name: 'shadows of the palms', paint: ({ tiles, view }) => paintPalmShadows(tiles, view) },
    { name: 'trees and street lamps', paint: ({ tiles, roads, view }) => paintStanding(tiles, roads, view) },
  ],
}

const swaying: TownSections = {
  worldFlora: [
    { name: 'palms', paint: ({ tiles, view, t }) => paintPalms(tiles, view, t) },
    { name: 'street names', paint: ({ tiles, view }) => paintStreetNames(townLines(tiles).roads, view) },
  ],
}

export function drawWorldLayers(view: ViewRect, t: number, camera: CameraView) {
  const scene = sceneOf(view, t)
  paintTown(ground, scene)
  const start = stopwatch()
  drawMosaic(stillTown, camera, lightKey())
  countSince(start, 'worldStill')
  // Over the streets, but under the palms that lean over them.
  drawFlood(camera, rainIntensity(), wetness())
  paintTown(swaying, scene)
}

const stillTown = newMosaic((square) => {
  const around = sceneOf(grownBox(square, LONGEST_SHADOW), 0)
  const view = grownBox(square, WIDEST_MARK)
  paintTown(flat, { ...around, view, roads: roadsIn(view, around.roads) })
  paintTown(standing, around)
}, LONGEST_SHADOW)

function sceneOf(view: ViewRect, t: number): TownScene {
  const tiles = world.visibleTiles(view.x0, view.y0, view.x1, view.y1)
  return { view, tiles, roads: roadsIn(view, townLines(tiles).roads), t }
}

const roadsIn = (view: ViewRect, roads: readonly TileRoad[]) => roads.filter((road) => boxesOverlap(road.aabb, view, road.w + 6))

function paintTown(sections: TownSections, scene: TownScene) {
  for (const section in sections) {
    const start = stopwatch()
    for (const { paint } of sections[section]) paint?.(scene)
    countSince(start, section)
  }
}

function paintHouses({ view, tiles }: TownScene) {
  for (const { buildings } of tiles) {
    for (const building of buildings) if (boxesOverlap(building.aabb, view, 0)) drawBuilding(building)
  }
}

/** Width of the concrete gutter between asphalt and sidewalk. */
const GUTTER_PX = 4

function paintTownStreets({ roads, view }: TownScene) {
  // The suspension bridge has a drawing of its own.
  const streets = [...kioskStreets(view), ...roads.filter(({ cls }) => cls !== 'bridge')]
  paintStreets(drawing.currentContext, streets, {
    materials,
    sidewalkPx: world.ACERA_PX,
    canoPx: GUTTER_PX,
    pathFor: roadPath,
    dashPathFor: roadDashPath,
    beforeAcera() {
      paintParcels(view)
      drawPiers(view, 'path')
    },
    afterAcera: () => paintStadiumCuadras(view),
  })
}

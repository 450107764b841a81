// Everything that one frame draws, from the sea up to the display on the screen. Later rows cover earlier ones; nothing else
// decides about depth.
import { overlayTheme } from '../../assets/overlayTheme.ts'
import { count, countSince, stopwatch } from '../../basics/profile.ts'
import type { Point } from '../../basics/route.ts'
import { crossingThings } from '../../game/crossing/hazards.ts'
import {
  animals,
  type BeachGame,
  beachGames,
  boats,
  type GullFlock,
  gullFlocks,
  gulls,
  pedestrians,
  placedVehicles,
  type SeaBoat,
  schools,
  traffic,
  trains,
  vendors,
} from '../../game/figures.ts'
import { lightningFlash, rainIntensity, stormLevel, stormSeverity, wetness } from '../../game/sky/sky.ts'
import { state } from '../../game/state.ts'
import { RemoteContent } from '../../services/content.ts'
import type { ContentLot } from '../../services/contentDocument.ts'
import { world } from '../../world/current.ts'
import type { Landmark } from '../../world/manifestTypes.ts'
import { townLines } from '../../world/townLines.ts'
import { drawBoat, drawSchool } from './actors/boats.ts'
import { drawCoin } from './actors/coins.ts'
import { drawGull, drawGullFlock } from './actors/gulls.ts'
import { drawAnimal, drawBall, drawPedestrian, drawVendor } from './actors/people.ts'
import { drawTargetCustomer, drawTargetPad, drawTargetRing } from './actors/targetCustomer.ts'
import { drawCar } from './actors/traffic.ts'
import { drawTrain } from './actors/trains.ts'
import { paintBarriers } from './barriers.ts'
import { drawBridge, drawBridgeTowers } from './bridge.ts'
import { paintHouses } from './buildings.ts'
import { toRgba } from './colors.ts'
import { drawChannelBuoys } from './crossing/buoys.ts'
import { drawHazard } from './crossing/hazards.ts'
import { drawSandbank, sandbankInView } from './crossing/sandbanks.ts'
import { type CameraView, drawing, setRenderClock, type ViewRect } from './drawing.ts'
import { drawEditorFeatures } from './editorFeatures.ts'
import { drawAttractions, drawFairLights } from './fair/fair.ts'
import { drawFerries } from './ferries.ts'
import { paintFloats, paintParticles } from './floats.ts'
import { paintGround, paintSurfaceAceras } from './ground/ground.ts'
import { paintMedians } from './ground/medians.ts'
import { paintFaroCommas } from './ground/paving.ts'
import { paintRails } from './ground/rails.ts'
import { paintSeaBackground } from './ground/sea.ts'
import { paintStreetMarks } from './ground/streetMarks.ts'
import { paintTownStreets } from './ground/townStreets.ts'
import { drawLandmark } from './landmarks/landmarks.ts'
import { drawLote, drawLots, drawParcelFountains, drawSponsorPlates } from './landmarks/parcels.ts'
import { paintFlatSigns } from './landmarks/props.ts'
import { drawStadiums } from './landmarks/stillStadiums.ts'
import { drawLotNames } from './names/lotNames.ts'
import { seeWhoMatters } from './names/makeWay.ts'
import { paintStreetNames } from './names/streetNames.ts'
import { drawNightLightMask, lampShine } from './nightMask.ts'
import { drawCompass } from './overlays/compass.ts'
import { drawCrossingCard } from './overlays/crossingCard.ts'
import { drawMinimap } from './overlays/minimap.ts'
import { drawDebugGrid, drawPoiDebugLabels, drawPoiNames } from './overlays/placeNames.ts'
import { blendWeatherPalette } from './palettes.ts'
import { coverPlayer, coverTownsfolk, coverTrains } from './passers.ts'
import { drawPiers } from './piers.ts'
import { paintMangroveMud, paintMangroves } from './plants/mangroves.ts'
import { paintPalmShadows, paintPalms } from './plants/palms.ts'
import { paintWoodFloors } from './plants/woods.ts'
import { paintMalecon, paintMaleconFloor } from './promenade.ts'
import { pointInBox } from './shapes.ts'
import { paintStanding } from './standing.ts'
import { paintedOnce } from './stillTown.ts'
import { tilesIn } from './tilesIn.ts'
import { drawPlayerVehicle, drawPlayerWake, drawSpeedLines } from './vehicles/player.ts'
import { deviceMatrix } from './view.ts'
import { drawFlood } from './weather/flood.ts'
import { drawGullBlind } from './weather/glass.ts'
import { drawRain, drawRainSplashes } from './weather/rain.ts'
import { drawRoadSplashes } from './weather/roadSplashes.ts'
import { drawTornado } from './weather/tornado.ts'
import { railsInSight } from './worldEdge.ts'

interface AnyLayer {
  name: string
  when?: () => boolean
  /** The name under which `__prof` counts the layer's time. */
  timed?: string
}

interface GroundLayer extends AnyLayer {
  each?: undefined
  paint: (view: ViewRect, t: number, camera: CameraView) => void
}

interface ThingsLayer<Thing> extends AnyLayer {
  each: () => readonly Thing[]
  /** A thing is drawn if its point lies at most this many world px outside the view, or if this test is true. */
  margin: number | ((thing: Thing, view: ViewRect) => boolean)
  paint: (thing: Thing, t: number) => void
  /** The name under which `__prof` counts the things, and how many of them the tests of x and y leave out. */
  counted?: string
}

type WorldLayer = GroundLayer | ThingsLayer<Point>

/** Checks that a row's painter fits the things of its list, then forgets their type. */
const things = <Thing>(layer: ThingsLayer<Thing>) => layer as unknown as ThingsLayer<Point>

interface ScreenLayer extends AnyLayer {
  paint: (width: number, height: number, t: number, view: CameraView) => void
}

/** Whether the picture shows a run. The story's brief shows neither a run nor the menus' tour. */
const playing = () => state.running && !state.attract
/** Only a run that goes on ends a flash and leads the gulls away. Both would stay in a pause, and behind the results and the menus. */
const goesOn = () => playing() && !state.paused && !state.over
const debugging = () => state.debug
const crossing = () => state.crossing.active
const storming = () => stormLevel() > 0
const lampsAreLit = () => lampShine() > 0

const atSea = (boat: SeaBoat, view: ViewRect) => !boat.balneario && pointInBox(boat.x, boat.y, view, 80)
const atTheBaths = (boat: SeaBoat, view: ViewRect) => !!boat.balneario && pointInBox(boat.x, boat.y, view, 80)
const ballAcross = ({ ball }: BeachGame, { x0, x1 }: ViewRect) => ball.x >= x0 - 20 && ball.x <= x1 + 20
const flockInView = ({ x, y, r }: GullFlock, view: ViewRect) => pointInBox(x, y, view, r)
/** The margins are wide, since some landmarks stand well beside their point. */
const landmarkInView = ({ type, footprint, x, y, w = 0, h = 0 }: Landmark, { x0, y0, x1, y1 }: ViewRect) =>
  type !== 'bridge' && !footprint && x + w / 2 >= x0 - 110 && x - w / 2 <= x1 + 110 && y + h / 2 >= y0 - 160 && y - h / 2 <= y1 + 160
/** Sponsors' lots that lie on a lot of the map aren't drawn here: they only get a plate, from `drawSponsorPlates`. */
const loteInView = ({ x, y, parcel }: ContentLot, view: ViewRect) => !parcel && x !== null && y !== null && pointInBox(x, y, view, 60)

/** The layers that are drawn in world px. `__prof` counts the time of each section under its name. */
export const worldSections: Record<string, WorldLayer[]> = {
  world: [
    { name: 'sea', timed: 'water', paint: paintSeaBackground },
    things({ name: 'boats at sea', each: () => boats, margin: atSea, paint: drawBoat }),
    things({ name: 'fish schools', each: () => schools, margin: 240, paint: drawSchool }),
    { name: 'land, greens, waters and shore', timed: 'worldGround', paint: paintGround },
    { name: 'mud of the mangroves', timed: 'worldGround', paint: paintMangroveMud },
    { name: 'floor of the promenade', timed: 'worldGround', paint: paintMaleconFloor },
    {
      name: 'town that stands still',
      timed: 'worldStill',
      paint: paintedOnce({
        flat: {
          worldStreets: [
            { name: 'floors of the woods', paint: paintWoodFloors },
            { name: 'promenade', paint: paintMalecon },
            {
              name: 'grounds of the lots, sidewalks, stadiums, carriageways',
              paint: (view, _tiles, roads) => paintTownStreets(roads, view),
            },
            { name: 'coloured pavements', paint: paintSurfaceAceras },
            { name: 'zebra crossings and humps', paint: paintStreetMarks },
            { name: 'rails', paint: (view, tiles) => paintRails(railsInSight(townLines(tiles).rails), view) },
            { name: 'medians', paint: (view, tiles) => paintMedians(townLines(tiles), view) },
            { name: 'commas of the lighthouse plaza', paint: paintFaroCommas },
            { name: 'marks on the streets and benches', paint: paintFlatSigns },
          ],
        },
        standing: {
          worldBuildings: [
            { name: 'houses', paint: paintHouses },
            { name: 'lots', paint: drawLots },
          ],
          worldWoods: [
            { name: 'shadows of the palms', paint: (view, tiles) => paintPalmShadows(tiles, view) },
            { name: 'trees, street lamps and signs', paint: (view, tiles, roads) => paintStanding(tiles, roads, view) },
          ],
        },
      }),
    },
    { name: 'water in the streets', paint: (_view, _t, camera) => drawFlood(camera, rainIntensity(), stormSeverity(), wetness()) },
    { name: 'palms', timed: 'worldFlora', paint: (view, t) => paintPalms(tilesIn(view), view, t) },
    { name: 'who names make way for', paint: (_view, _t, camera) => seeWhoMatters(camera) },
    { name: 'street names', timed: 'worldFlora', paint: paintStreetNames },
    { name: 'district outlines', when: debugging, paint: (view) => drawEditorFeatures(view, 'districts') },
    { name: 'place names', paint: drawPoiNames },
  ],
  setpieces: [
    { name: 'wake of the player', when: playing, paint: () => drawPlayerWake(state.p, state.veh) },
    { name: 'mangroves', paint: paintMangroves },
    { name: 'channel buoys', paint: drawChannelBuoys },
    { name: 'raised piers', paint: (view) => drawPiers(view) },
    { name: 'bridge', paint: drawBridge },
    { name: 'ferries', paint: drawFerries },
    things({ name: 'sandbanks', when: crossing, each: () => crossingThings, margin: sandbankInView, paint: drawSandbank }),
    things({ name: 'crossing hazards', when: crossing, each: () => crossingThings, margin: 70, paint: drawHazard }),
    { name: 'district barriers', paint: paintBarriers },
    { name: 'grandstands, entrances, lights', paint: (view) => drawEditorFeatures(view, 'elements') },
    { name: 'names of the lots', paint: drawLotNames },
    { name: 'sponsors on lots', paint: drawSponsorPlates },
    { name: 'fountains on lots', paint: drawParcelFountains },
  ],
  landmarks: [
    { name: 'road splashes', when: storming, paint: (view, t) => drawRoadSplashes(view, t, rainIntensity()) },
    { name: 'fair rides', paint: drawAttractions },
    { name: 'stadiums', paint: (_view, _t, camera) => drawStadiums(camera) },
    things({ name: 'landmarks', each: () => world.LANDMARKS, margin: landmarkInView, paint: drawLandmark }),
    things({ name: 'content lots', each: () => RemoteContent.lotes, margin: loteInView, paint: drawLote }),
  ],
  entities: [
    things({ name: 'boats at the baths', each: () => boats, margin: atTheBaths, paint: drawBoat }),
    things({ name: 'trains', each: () => trains, margin: 140, paint: drawTrain }),
    { name: 'what trains pass behind', timed: 'covers', paint: coverTrains },
    { name: 'where the customer waits', when: playing, paint: drawTargetPad },
    things({ name: 'pedestrians', each: () => pedestrians, margin: 20, counted: 'ped', paint: drawPedestrian }),
    things({ name: 'beach games', each: () => beachGames, margin: ballAcross, paint: drawBall }),
    things({ name: 'placed vehicles', each: () => placedVehicles, margin: 20, paint: drawCar }),
    things({ name: 'vendors', each: () => vendors, margin: 20, paint: drawVendor }),
    things({ name: 'animals', each: () => animals, margin: 20, paint: drawAnimal }),
    things({ name: 'traffic', each: () => traffic, margin: 20, counted: 'traffic', paint: drawCar }),
    { name: 'what they pass behind', timed: 'covers', paint: coverTownsfolk },
    things({ name: 'coins', when: playing, each: () => state.arcadeCoins, margin: 20, paint: drawCoin }),
    { name: 'particles', paint: paintParticles },
    { name: 'waiting customer', when: playing, paint: (_, t) => drawTargetCustomer(t) },
    { name: 'player', when: playing, paint: () => drawPlayerVehicle(state.p, state.veh) },
    { name: 'what the player passes behind', when: playing, timed: 'covers', paint: coverPlayer },
    { name: 'towers of the bridge', paint: drawBridgeTowers },
    { name: 'roofs', paint: (view) => drawEditorFeatures(view, 'roofs') },
    things({ name: 'gulls', each: () => gulls, margin: 30, paint: drawGull }),
    things({ name: 'gull flocks', each: () => gullFlocks, margin: flockInView, paint: drawGullFlock }),
    { name: 'tornado', paint: drawTornado },
    { name: 'debug grid', when: debugging, paint: drawDebugGrid },
    { name: 'debug place labels', when: debugging, paint: drawPoiDebugLabels },
  ],
}

/** The layers that lie on the screen, in CSS px. */
export const screenLayers: ScreenLayer[] = [
  { name: 'night', when: lampsAreLit, paint: paintNight },
  { name: 'tint', when: () => !lampsAreLit(), paint: (width, height) => fillScreen(width, height, blendWeatherPalette().tint) },
  { name: 'lights of the fair', when: lampsAreLit, paint: (_width, _height, t, view) => drawFairLights(view, t) },
  {
    name: 'ring of the waiting customer',
    when: () => playing() && lampsAreLit(),
    paint: (_width, _height, t, view) => drawTargetRing(view, t),
  },
  { name: 'rain', when: storming, paint: (width, height, t) => drawRain(width, height, t, rainIntensity()) },
  { name: 'rain splashes', when: storming, paint: (width, height, t) => drawRainSplashes(width, height, t, rainIntensity()) },
  { name: 'lightning', when: () => goesOn() && lightningFlash() > 0, paint: paintLightning },
  { name: 'gull blind', when: goesOn, paint: drawGullBlind },
  { name: 'speed lines', when: playing, paint: drawSpeedLines },
  { name: 'minimap', timed: 'minimap', when: () => playing() && globalThis.__perfFlags?.minimap !== false, paint: drawMinimap },
  { name: 'compass', when: playing, paint: drawCompass },
  { name: 'crossing card', when: () => playing() && crossing(), paint: drawCrossingCard },
  { name: 'floating texts', when: () => state.floats.length > 0, paint: (_width, _height, _t, view) => paintFloats(view) },
]

declare global {
  /** Switches that turn parts of the picture off, for measurements on a device. */
  var __perfFlags: { minimap?: boolean } | undefined
}

/** Draws one frame. `t` is its time in seconds. */
export function render(t: number, view: CameraView) {
  const ctx = drawing.currentContext
  // Browsers that never lose the context don't have `isContextLost`.
  if (!ctx || ctx.isContextLost?.()) return
  const { dpr } = drawing
  const { viewportWidth: width, viewportHeight: height } = view
  let mark = stopwatch()

  setRenderClock(t * 1000)
  ctx.setTransform(...deviceMatrix(view))
  for (const section in worldSections) {
    for (const layer of worldSections[section]) {
      if (layer.when && !layer.when()) continue
      const start = stopwatch()
      if (layer.each) paintThings(layer, view.view, t)
      else layer.paint(view.view, t, view)
      if (layer.timed) countSince(start, layer.timed)
    }
    mark = countSince(mark, section)
  }

  ctx.setTransform(dpr, 0, 0, dpr, 0, 0)
  for (const { paint, when, timed } of screenLayers) {
    if (when && !when()) continue
    const start = stopwatch()
    paint(width, height, t, view)
    if (timed) countSince(start, timed)
  }
  countSince(mark, 'overlays')
  count('n', 1)
}

function paintThings(layer: ThingsLayer<Point>, view: ViewRect, t: number) {
  const { margin, counted } = layer
  const things = layer.each()
  let acrossX = 0
  let passedY = 0
  for (let i = 0; i < things.length; i++) {
    const thing = things[i]
    if (typeof margin === 'function') {
      if (!margin(thing, view)) continue
    } else {
      if (thing.x < view.x0 - margin || thing.x > view.x1 + margin) continue
      acrossX++
      if (thing.y < view.y0 - margin || thing.y > view.y1 + margin) {
        passedY++
        continue
      }
    }
    layer.paint(thing, t)
  }
  if (!counted || !globalThis.__prof) return
  count(`${counted}Candidates`, things.length)
  count(`${counted}XPass`, acrossX)
  count(`${counted}YCulled`, passedY)
}

function fillScreen(width: number, height: number, ink: string) {
  const ctx = drawing.currentContext
  ctx.fillStyle = ink
  ctx.fillRect(0, 0, width, height)
}

function paintNight(width: number, height: number, _t: number, view: CameraView) {
  drawNightLightMask(width, height, view, blendWeatherPalette().tint)
}

function paintLightning(width: number, height: number) {
  const { rgb, alphaMax } = overlayTheme.weather.lightning
  fillScreen(width, height, toRgba(rgb, lightningFlash() * alphaMax))
}

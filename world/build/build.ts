// Makes the tile files and the manifest from the atlas. Each step only reads the results of earlier ones.
import { encodeManifest } from '../../src/world/manifestFormat.ts'
import { encodeTile } from '../../src/world/tileFormat.ts'
import type { FileRoad } from '../../src/world/tileTypes.ts'
import { type AreaUse, type AtlasRoad, readAtlas } from './atlas/read.ts'
import { cutGrid, cutLayers } from './cut.ts'
import { tileFrame } from './frame.ts'
import { findBlocks } from './ground/blocks.ts'
import { raiseGround, SAMPLES } from './ground/heights.ts'
import { assembleManifest } from './manifest.ts'
import { dealTown } from './town/deal.ts'
import { layStadiums } from './town/landmarks.ts'
import { layLots } from './town/lots.ts'
import { lineNewStreets, makeRoom } from './town/newStreets.ts'
import { placePois } from './town/pois.ts'
import { placeSigns } from './town/signs.ts'
import { layTown } from './town/town.ts'
import { layYards } from './town/yards.ts'

const fileRoad = ({ cls, w, pts, name, ref, gravel, barro, bridge, elev }: AtlasRoad): FileRoad => ({
  cls,
  w,
  pts,
  ...(name && { name }),
  ...(ref && { ref }),
  ...(gravel && { gravel: 1 }),
  ...(barro && { barro: 1 }),
  ...(bridge && { bridge: 1 }),
  ...(elev && { elev: 1 }),
})

/** Areas with a drawing of their own. No yards are laid there. */
const grounds: readonly AreaUse[] = ['promenade', 'esplanade', 'fair', 'pitch', 'ground', 'stand', 'marine', 'paving']

/** Builds the world, and calls `write` with each document and its file name. */
export function buildWorld(write: (name: string, document: unknown) => void) {
  const atlas = readAtlas()
  const venues = layStadiums(atlas.stadiums, atlas.areas)
  const lots = layLots(atlas.lots, venues)

  const oldStreets = atlas.roads.filter(({ isNew }) => !isNew)
  let town = layTown(atlas, oldStreets, lots)
  let dealt = dealTown(atlas, town)
  if (oldStreets.length < atlas.roads.length) {
    const before = town.ground
    town = layTown(atlas, atlas.roads, lots)
    dealt = lineNewStreets(makeRoom(dealt, atlas.places, before, town.ground), town)
  }
  const { ground, medianRuns, ways, lamps } = town
  const features = {
    ...dealt,
    roads: atlas.roads.map(fileRoad),
    rails: atlas.rails.map(({ pts }) => ({ pts })),
    medians: medianRuns.map(({ median }) => median),
    lamps: lamps.map(({ lamp }) => lamp),
  }
  const layers = cutLayers(features)
  const heights = raiseGround(atlas.heights, atlas.numbers)

  const cuadras = findBlocks(ground)
  const areas = atlas.areas.filter(({ use, w }) => !w && grounds.includes(use))
  const yards = layYards(ground, features, [
    ...cuadras.filter(({ wood }) => wood).map(({ poly }) => poly),
    ...lots.map(({ poly }) => poly),
    ...areas.map(({ pts }) => pts),
  ])
  const manifest = assembleManifest(atlas, ground, {
    stadiums: [...venues.values()],
    kioskPaths: ways.map(({ path }) => path),
    pois: placePois(atlas.places, atlas.pois, features.buildings, lots, yards),
    parcels: [...lots, ...yards],
    signs: placeSigns(atlas, ground),
    cuadras,
  })

  for (const tile of atlas.numbers.keys()) {
    const frame = tileFrame(tile)
    write(
      `${frame.tc}_${frame.tr}.json`,
      encodeTile(frame, { grid: cutGrid(ground, frame), z: heights[tile], zCols: SAMPLES, layers: layers[tile] }),
    )
  }
  write('manifest.json', encodeManifest(manifest))
}

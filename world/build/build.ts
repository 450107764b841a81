// Makes the tile files and the manifest from the atlas. Every step reads only what earlier ones made.
import { flora } from '../../src/assets/flora.ts'
import { encodeManifest } from '../../src/world/manifestFormat.ts'
import { encodeTile } from '../../src/world/tileFormat.ts'
import type { FileRoad } from '../../src/world/tileTypes.ts'
import { findBlocks } from './blocks.ts'
import { paintCoast } from './coast.ts'
import { layCourtyards } from './courtyards.ts'
import { cutGrid, cutLayers, type Features, nothing, tileOfPoint } from './cut.ts'
import { tileFrame } from './frame.ts'
import { dealGroups, type Grouped } from './groups.ts'
import { raiseGround, SAMPLES } from './heights.ts'
import { dealHouses, oldHouses, placeBuildings, sizesLeft, smallest } from './houses.ts'
import { readInventory, type TileInventory } from './inventory.ts'
import { kioskWays } from './kiosks.ts'
import { knownSizes, knownSpecies, readKnown } from './known.ts'
import { placeLamps } from './lamps.ts'
import { layStadiums } from './landmarks.ts'
import { keepFree, type Lattice, makeLattice, NO_HOUSES, occupy, plotOfTile, SQUARE_PX, STANDING, settle, take } from './lattice.ts'
import { readLots } from './lots.ts'
import { assembleManifest, coastSections, readGiven } from './manifest.ts'
import { cutMedians, type MedianRun } from './medians.ts'
import { readBuiltManifest } from './output.ts'
import { paintAreas, paintDecks, paintMedians, paintStreets } from './paving.ts'
import { dealMangroves, dealTilePalms, dealTrees, plantMedians, plantRows, takeMud } from './plants.ts'
import { placePois } from './pois.ts'
import { type Ground, makeGround } from './raster.ts'
import { type AreaUse, type Atlas, type AtlasRoad, readAtlas } from './read.ts'
import { atlasNear, meets, type Region, reachOf, slopesOf } from './regions.ts'
import { placeSigns } from './signs.ts'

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

/** Houses a lamp of a town that nobody has counted whole. */
const HOUSES_A_LAMP = 4.5

/** Fills the tiles up to what they are known to hold. */
function dealFeatures(
  atlas: Atlas,
  inventory: TileInventory[],
  tiles: Iterable<number>,
  ground: Ground,
  lattice: Lattice,
  medianRuns: MedianRun[],
): Features {
  const avenue = plantMedians(medianRuns)
  const known = readKnown()
  const [sizes, species] = [knownSizes(known), knownSpecies(known)]
  const drawn = plantRows(atlas.plants, (x, y) => species.get(tileOfPoint(x, y)))
  for (const { x, y } of [...drawn.trees, ...drawn.palms])
    occupy(lattice, [x - 4, y - 4, x + 4, y - 4, x + 4, y + 4, x - 4, y + 4], STANDING)

  const lamps = placeLamps(atlas.roads, ground).map(({ lamp }) => lamp)
  for (const { x, y } of lamps) take(lattice, Math.floor(x / SQUARE_PX), Math.floor(y / SQUARE_PX))

  // Mangroves have only the banks to stand on, so the houses make way for them.
  const { mangroves } = drawn
  for (const clump of mangroves) takeMud(lattice, clump)
  const planted = cutLayers({ ...nothing, mangroves })
  for (const tile of tiles)
    mangroves.push(...dealMangroves(lattice, tile, inventory[tile].counts.mangroves.n - (planted[tile].mangroves?.length ?? 0)))

  const old = atlas.areas.filter(({ use }) => use === 'casonas').flatMap((area) => oldHouses(area, lattice))
  const grouped: Grouped = {
    buildings: [...old, ...placeBuildings(atlas.places)],
    trees: [...avenue.trees, ...drawn.trees],
    palms: [...avenue.palms, ...drawn.palms],
  }
  const given = grouped.buildings.length
  dealGroups(atlas.groups, lattice, grouped, sizes, species)
  const features: Features = {
    roads: atlas.roads.map(fileRoad),
    rails: atlas.rails.map(({ pts }) => ({ pts })),
    medians: medianRuns.map(({ median }) => median),
    buildings: grouped.buildings.splice(given),
    trees: grouped.trees,
    palms: grouped.palms,
    mangroves,
    lamps,
  }
  const standing = cutLayers({ ...features, buildings: [...features.buildings, ...grouped.buildings] })

  for (const tile of tiles) {
    const { counts, done } = inventory[tile]
    const has = (layer: keyof Features) => standing[tile][layer]?.length ?? 0
    const left = (layer: keyof Features) => counts[layer].n - has(layer)
    const lit = Math.round(has('lamps') * HOUSES_A_LAMP)
    // A street of a town that is only sketched has the houses of a street, not those of the town.
    const houses = counts.buildings.sure === 'least' ? Math.max(left('buildings'), lit - has('buildings')) : left('buildings')
    const plot = plotOfTile(tile)
    const told = sizes.get(tile)
    const open = told && sizesLeft(told, standing[tile].buildings ?? [])
    const wanted = done ? houses : Math.min(houses, lit)
    const atStreets = dealHouses(lattice, plot, wanted, open)
    // Where the streets' fronts are full, the last and smallest houses stand behind them.
    features.buildings.push(...atStreets, ...dealHouses(lattice, plot, wanted - atStreets.length, smallest, false))
    const toPlant = species.get(tile) ?? []
    for (const { k = flora.defaults.treeSpecies, line } of standing[tile].trees ?? []) {
      if (line && toPlant.includes(k)) toPlant.splice(toPlant.indexOf(k), 1)
    }
    features.trees.push(...dealTrees(lattice, plot, left('trees'), toPlant))
    features.palms.push(...dealTilePalms(lattice, tile, left('palms')))
  }
  features.buildings.push(...grouped.buildings)
  return features
}

/**
 * Hands over every document of the world by its file name. With a region only its tiles are made, as if all of them were
 * done, and what the manifest lists in them; its blocks stay as they were.
 */
export function buildWorld(write: (name: string, document: unknown) => void, region?: Region) {
  const whole = readAtlas()
  const atlas = region ? atlasNear(whole, region) : whole
  const inventory = readInventory()
  for (const tile of region?.tiles ?? []) inventory[tile].done = true
  const given = readGiven()

  const ground = makeGround()
  paintCoast(ground, atlas.coast, region && reachOf(region))
  paintStreets(ground, atlas.roads)
  paintAreas(ground, atlas.areas)
  const medianRuns = cutMedians(atlas.medians, atlas.roads)
  const ways = kioskWays(given.landmarks, given.piers, atlas.roads)
  paintDecks(ground, atlas.roads, given.piers, ways)
  paintMedians(ground, medianRuns)

  const lattice = makeLattice(ground, atlas.roads, atlas.rails)
  for (const { pts } of atlas.places) occupy(lattice, pts, STANDING)
  const stadiums = layStadiums(given.stadiums, whole.areas)
  const parcels = readLots(stadiums)
  // Trees may grow in parks; on the other lots stands what the game draws there.
  for (const { use, poly } of parcels) occupy(lattice, poly, use === 'park' ? NO_HOUSES : STANDING)
  for (const { use, pts } of atlas.areas) {
    if (use === 'open') occupy(lattice, pts, NO_HOUSES)
    if (use === 'houses') settle(lattice, pts)
    if (use === 'ground') occupy(lattice, pts, STANDING)
  }
  const blocks = region ? undefined : findBlocks(ground)
  // Woodland hides what stands in it, so a sketched street gets its houses only where it has blocks.
  blocks?.eachWood((row, from, to) => keepFree(lattice, row, from, to, (x, y) => !inventory[tileOfPoint(x, y)].done))

  const tiles = region?.tiles ?? new Set(inventory.keys())
  const features = dealFeatures(atlas, inventory, tiles, ground, lattice, medianRuns)
  const heights = raiseGround(atlas.heights, inventory, region && slopesOf(region))
  const layers = cutLayers(features)

  for (const tile of tiles) {
    const frame = tileFrame(tile)
    write(
      `${frame.tc}_${frame.tr}.json`,
      encodeTile(frame, { grid: cutGrid(ground, frame), z: heights[tile], zCols: SAMPLES, layers: layers[tile] }),
    )
  }
  const elsewhere = new Set(whole.roads.filter((road) => !atlas.roads.includes(road)).map(({ id }) => id))
  // Beyond the region's edge no house is dealt in which a business could settle.
  const beyond = region ? atlas.roads.filter(({ pts }) => !meets(pts, region.box)).map(({ id }) => id) : []
  const pois = placePois(atlas.places, features.buildings, atlas.roads, new Set([...elsewhere, ...beyond]))
  const signs = placeSigns(atlas.roads, ground, elsewhere)
  if (!blocks) {
    const before = readBuiltManifest()
    const outside = ({ x, y }: { x: number; y: number }) => !tiles.has(tileOfPoint(x, y))
    const renew = <T extends { x: number; y: number }>(old: T[] = [], made: T[]) => [
      ...old.filter(outside),
      ...made.filter((one) => !outside(one)),
    ]
    write(
      'manifest.json',
      encodeManifest({
        ...before,
        ...coastSections(whole),
        parcels,
        pois: renew(before.pois, pois),
        signs: renew(before.signs, signs),
      }),
    )
    return
  }
  const areas = (...uses: AreaUse[]) => atlas.areas.filter(({ use, w }) => uses.includes(use) && !w).map(({ pts }) => pts)
  const yards = layCourtyards(
    lattice,
    features,
    [
      ...blocks.cuadras.filter(({ wood }) => wood).map(({ poly }) => poly),
      ...parcels.map(({ poly }) => poly),
      ...areas('promenade', 'esplanade', 'fair', 'pitch', 'ground', 'stand', 'marine', 'paving'),
    ],
    areas('open'),
    blocks.strips,
  )
  const manifest = assembleManifest(given, atlas, ground, {
    stadiums: [...stadiums.values()],
    kioskPaths: ways.map(({ path }) => path),
    pois,
    parcels: [...parcels, ...yards],
    signs,
    cuadras: blocks.cuadras,
  })
  write('manifest.json', encodeManifest(manifest))
}

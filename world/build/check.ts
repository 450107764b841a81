// Proves the built world with the game's own decoder. Every finding says where and what is wrong.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { feriaCatalog } from '../../src/assets/feriaCatalog.ts'
import { flora } from '../../src/assets/flora.ts'
import { lights } from '../../src/assets/lights.ts'
import materials from '../../src/assets/materials.json' with { type: 'json' }
import { products } from '../../src/assets/products.ts'
import { signs } from '../../src/assets/signs.ts'
import { Surface, SurfaceNames } from '../../src/world/enums.ts'
import { pointInFlatRing } from '../../src/world/polygon.ts'
import { flatBounds, LAYERS } from '../../src/world/tileFormat.ts'
import type { Box, FlatPoints, TileFile } from '../../src/world/tileTypes.ts'
import { buildWorld } from './build.ts'
import { tileOfPoint } from './cut.ts'
import { CELL, TILE_COLS, TILE_PX, TILE_ROWS, tileFrame } from './frame.ts'
import { countIn } from './groups.ts'
import type { Count } from './inventory.ts'
import { type KnownKind, readKnown, readKnownStreets, SOME_NAME, streetKey } from './known.ts'
import { placeLamps, proposeDark } from './lamps.ts'
import { type BuiltWorld, out, readBuiltWorld, worldGround } from './output.ts'
import { endFaults, overlapFaults } from './overlaps.ts'
import { COLS, eachSpan, groundAt } from './raster.ts'
import { reachFaults } from './reach.ts'
import { NOWHERE, type Region } from './regions.ts'

/** How many cells a tile has of each class, by code. */
function cellsByClass({ rle }: TileFile): number[] {
  // The bytes come in pairs, a run length and then the class of that run. A length is one byte, so
  // a stretch of more than 255 cells needs several pairs, and the sum joins them: 200,1,100,1
  // gives 300 cells of class 1.
  const runs = Buffer.from(rle, 'base64')
  const cells: number[] = new Array(256).fill(0)
  for (let at = 0; at < runs.length; at += 2) cells[runs[at + 1]] += runs[at]
  return cells
}

/**
 * Inventory and files share one index, the tile's number, from which tileFrame also works out the
 * place. A file is taken for every inventory entry without a test, so this needs the whole world
 * read and isn't among the steps run on a region.
 */
function* formFaults({ files, tiles, inventory }: BuiltWorld) {
  for (const [i, { tile, heights, counts }] of inventory.entries()) {
    const file = files[i]
    const frame = tileFrame(i)
    for (const [key, value] of Object.entries(frame)) {
      const given = file[key as keyof typeof frame]
      if (given !== value) yield `tile ${tile}: ${key} is ${given}, not ${value}`
    }
    const byClass = cellsByClass(file)
    const cells = byClass.reduce((sum, count) => sum + count)
    if (cells !== frame.cols * frame.rows) yield `tile ${tile}: its runs cover ${cells} cells, not ${frame.cols * frame.rows}`
    // Class codes index SurfaceNames, so a code at or past its length has no name. findIndex stops
    // at the lowest such code, which means one finding per tile even if several are unknown.
    const stranger = byClass.findIndex((count, surface) => count && surface >= SurfaceNames.length)
    if (stranger >= 0) yield `tile ${tile}: it holds the unknown class ${stranger}`
    if (!!file.zRle !== heights) yield `tile ${tile}: it has ${heights ? 'no heights' : 'heights'}, against tiles.tsv`
    // Zero has to be an exact count here. A tile whose zero is only "about" or "at least" isn't
    // held to having its ground alone.
    const bare = !heights && LAYERS.every((layer) => counts[layer].n === 0 && counts[layer].sure === 'exact')
    // Object.keys keeps the order in which the keys were written, so the first seven have to be
    // those that a bare tile has too. Whatever follows them is named in the finding; a new basic
    // field would have to raise both sevens.
    if (bare && Object.keys(file).length > 7)
      yield `tile ${tile}: it should hold its ground alone, and has ${Object.keys(file).slice(7).join(', ')}`
    for (const { type } of tiles[i].lamps) if (!(type in lights.types)) yield `tile ${tile}: the lamp type "${type}" is unknown`
    for (const { k } of tiles[i].trees) if (k && !(k in flora.species)) yield `tile ${tile}: the species "${k}" is unknown`
  }
}

/** Every feature stands in just the tiles that it touches, each time the same. */
function* storageFaults({ files, inventory }: BuiltWorld) {
  // Copies of one record are matched by layer and JSON text. If a single number differs between
  // two tiles, they become two entries, and each is then told as lacking the other's tile.
  const copies = new Map<string, { layer: string; box: Box; tiles: string[] }>()
  for (const [i, file] of files.entries()) {
    for (const layer of LAYERS) {
      for (const record of file[layer] ?? []) {
        if (layer === 'trees' || layer === 'palms' || layer === 'lamps') {
          const { x, y } = record as { x: number; y: number }
          // Rounding down gives a point on a shared edge to the tile right of it or below it: x
          // equal to TILE_PX belongs to column 1, not 0. Points therefore have one home and need
          // no comparing of copies.
          if (Math.floor(x / TILE_PX) !== file.tc || Math.floor(y / TILE_PX) !== file.tr)
            yield `tile ${inventory[i].tile}: ${layer} hold a point outside, ${x}, ${y}`
          continue
        }
        const key = `${layer} ${JSON.stringify(record)}`
        const found = copies.get(key)
        if (found) found.tiles.push(inventory[i].tile)
        else if ('r' in record) {
          // A record with a radius is boxed as the square around its disc, the same box by which
          // cutLayers deals out mangroves.
          const { x, y, r } = record
          copies.set(key, { layer, box: { x0: x - r, y0: y - r, x1: x + r, y1: y + r }, tiles: [inventory[i].tile] })
        } else copies.set(key, { layer, box: flatBounds((record as { pts: FlatPoints }).pts), tiles: [inventory[i].tile] })
      }
    }
  }
  for (const [key, { box, tiles }] of copies) {
    // The comparisons include equality, as the cutting does: a box that ends exactly at x =
    // TILE_PX touches columns 0 and 1. Changing one side to a strict comparison without the other
    // would turn every feature that ends on an edge into a finding.
    const touched = inventory.filter((_, i) => {
      const { x, y } = tileFrame(i)
      return box.x0 <= x + TILE_PX && box.x1 >= x && box.y0 <= y + TILE_PX && box.y1 >= y
    })
    // Both lists run by rising tile number, so their joined texts can be compared directly. A
    // record that stands twice in one tile lists that tile twice and is told as well.
    if (touched.map(({ tile }) => tile).join() !== tiles.join())
      yield `stored in ${tiles.join(' ')} and not in ${touched.map(({ tile }) => tile).join(' ')}: ${key.slice(0, 120)}`
  }
}

/** Whether a tile is to be held to all that is known of it. */
type Whole = (tile: number) => boolean

/**
 * The keys are also the layers that countFaults accepts, by way of its parameter type; the values
 * are only wording for the findings.
 */
const LAYER_NAMES = {
  roads: 'streets',
  rails: 'railways',
  medians: 'planted strips',
  buildings: 'houses',
  trees: 'trees',
  palms: 'palms',
  mangroves: 'mangroves',
  lamps: 'lamps',
}

/**
 * "About" allows 3 percent either way: for 100 anything from 97 to 103 passes. Below 34 that is
 * less than one whole thing, so the count has to match exactly.
 */
const keeps = (have: number, { n, sure }: Count) =>
  sure === 'exact' ? have === n : sure === 'least' ? have >= n : Math.abs(have - n) <= n * 0.03

/** Whether each tile has as many records of these layers as it is known to have. */
const countFaults = (...layers: (keyof typeof LAYER_NAMES)[]) =>
  function* ({ atlas: { roads }, files, tiles, inventory, read }: BuiltWorld, whole: Whole) {
    // Lamps are placed for the whole world at once, so this is put off until a tile has too many
    // of them and then kept for the tiles that follow.
    let lamps: ReturnType<typeof placeLamps> | undefined
    for (const i of read) {
      if (!whole(i)) continue
      const { tile, counts } = inventory[i]
      for (const layer of layers) {
        const have = files[i][layer]?.length ?? 0
        const { n, sure } = counts[layer]
        if (keeps(have, counts[layer])) continue
        const told = `tile ${tile}: ${have} ${LAYER_NAMES[layer]}, not ${{ exact: '', about: 'about ', least: 'at least ' }[sure]}${n}`
        // Too few lamps are told like any other layer. Past this test a tile has more than it
        // should, so have - n is positive and is the number of lamps to propose for going dark.
        if (layer !== 'lamps' || have < n) yield told
        else {
          lamps ??= placeLamps(roads, worldGround(tiles))
          const here = lamps.filter(({ lamp }) => tileOfPoint(lamp.x, lamp.y) === i)
          yield `${told}; these may go dark: ${proposeDark(here, roads, have - n)}`
        }
      }
    }
  }

function* knownRowFaults({ atlas, tiles, inventory }: BuiltWorld, whole: Whole) {
  // A known row is a stretch of class codes that starts at column "from" of one row of a tile's
  // grid. Cells are compared one by one, and at least 95 percent must agree: of 100 cells, 94 are
  // told and 96 pass.
  for (const { tc, tr, row, from, classes } of atlas.knownRows) {
    const i = tr * TILE_COLS + tc
    // When only a region is read, a known row may lie in a tile that isn't there.
    if (!tiles[i] || !whole(i)) continue
    const { grid, cols } = tiles[i]
    const same = classes.filter((surface, at) => grid[row * cols + from + at] === surface).length
    if (same < classes.length * 0.95)
      yield `tile ${inventory[i].tile}: row ${row} agrees with what is known on ${same} of ${classes.length} cells`
  }
}

/**
 * At most eight are written out: ten missing streets give eight names and "and 2 more".
 */
const listed = (missing: string[]) => missing.slice(0, 8).join(', ') + (missing.length > 8 ? `, and ${missing.length - 8} more` : '')
const times = (n: number, what: string) => (n > 1 ? `${n} × ${what}` : what)

/** Streets by class, flags and name. */
function* streetFaults({ files, inventory, read }: BuiltWorld, whole: Whole) {
  const known = readKnownStreets()
  for (const i of read) {
    const streets = known.get(i)
    if (!streets || !whole(i)) continue
    // Counts the tile's streets that no known street has claimed yet. The loop below takes from
    // it, and what remains at the end is surplus.
    const left = tally((files[i].roads ?? []).map(streetKey))
    const missing: string[] = []
    // Streets of which only the class is sure take what the others leave.
    for (const [key, n] of [...streets].sort(([a], [b]) => Number(a.endsWith(SOME_NAME)) - Number(b.endsWith(SOME_NAME)))) {
      const kind = key.endsWith(SOME_NAME) ? key.slice(0, -SOME_NAME.length) : undefined
      let found = 0
      for (const [have, count] of left) {
        // A full key takes only its equal, while a class alone takes any street of that class. The
        // quote closes the prefix, so a class can't match a longer one that begins with the same
        // letters.
        if (have !== key && (kind === undefined || !have.startsWith(`${kind}"`))) continue
        // With three known and two left under this key, two are taken and one is still sought
        // under the keys that follow. Once enough are found this is 0, and the rest of the loop
        // changes nothing.
        const taken = Math.min(count, n - found)
        found += taken
        left.set(have, count - taken)
      }
      if (found < n) missing.push(times(n - found, key))
    }
    const surplus = [...left].flatMap(([key, n]) => (n ? [times(n, key)] : []))
    if (missing.length) yield `tile ${inventory[i].tile}: these streets are missing: ${listed(missing)}`
    if (surplus.length) yield `tile ${inventory[i].tile}: these streets are not known there: ${listed(surplus)}`
  }
}

function tally(names: Iterable<string>): Map<string, number> {
  const counts = new Map<string, number>()
  for (const name of names) counts.set(name, (counts.get(name) ?? 0) + 1)
  return counts
}

/** Counts over several tiles may be off by what falls on their edges. */
const SHARED_SLACK = 0.04

/** What tiles hold of each size, species or kind. */
const kindFaults = (kind: KnownKind, found: (world: BuiltWorld, tile: number) => Iterable<[key: string, what: string]>, exact = false) =>
  function* (world: BuiltWorld, whole: Whole) {
    const { inventory, read } = world
    // Holds the tiles that some entry of this kind speaks of. They are noted before the entry can
    // be skipped, so the surplus test further down doesn't call a tile unknown whose entry merely
    // couldn't be compared.
    const told = new Set<number>()
    for (const { tiles, counts } of readKnown().filter((known) => known.kind === kind && known.tiles.length)) {
      for (const tile of tiles) told.add(tile)
      // An entry counts its tiles together, so it can be compared only when all of them are read
      // and held to what is known. With one missing, the sum would come out too low.
      if (!counts.size || !tiles.every((tile) => world.files[tile] && whole(tile))) continue
      // What stands in two tiles is one thing.
      const have = tally(new Map(tiles.flatMap((tile) => [...found(world, tile)])).values())
      // For 30 things over two tiles the slack is 30 × 0.04 = 1.2, rounded up to 2, so 28 are
      // enough; in a single tile all 30 are needed. Without "exact", more than the known number is
      // no fault.
      const slack = tiles.length > 1 ? SHARED_SLACK : 0
      const wrong = [...counts].flatMap(([what, n]) => {
        const count = have.get(what) ?? 0
        const fits = exact ? count === n : count >= n - Math.ceil(n * slack)
        return fits ? [] : [`${count}${what && ` ${what}`}, not ${n}`]
      })
      const where = `tile${tiles.length > 1 ? 's' : ''} ${listed(tiles.map((tile) => inventory[tile].tile))}`
      if (wrong.length) yield `${where}: of the ${kind} ${listed(wrong)}`
    }
    // Only exact kinds go on to the reverse test: things found in a tile of which no entry speaks.
    if (!exact) return
    for (const tile of read) {
      const surplus = told.has(tile) || !whole(tile) ? 0 : [...found(world, tile)].length
      if (surplus) yield `tile ${inventory[tile].tile}: ${surplus} ${kind}, and none are known there`
    }
  }

/**
 * The corner list serves as the key, so a house stored in two tiles counts once. Its size is that
 * of its upright box, width first: 12x8 and 8x12 are different sizes.
 */
const houseSizes = kindFaults('houses', ({ files }, tile) =>
  (files[tile].buildings ?? []).map(({ pts }) => {
    const { x0, y0, x1, y1 } = flatBounds(pts)
    return [pts.join(), `${x1 - x0}x${y1 - y0}`]
  }),
)
/**
 * A tree without a species of its own counts as the default one. The key is its place, so two
 * trees on the same spot count as one.
 */
const species = kindFaults('trees', ({ files }, tile) =>
  (files[tile].trees ?? []).map(({ x, y, k = flora.defaults.treeSpecies }) => [`${x} ${y}`, k]),
)
const within = <T extends { x: number; y: number }>(list: T[] = [], tile: number) => list.filter(({ x, y }) => tileOfPoint(x, y) === tile)
const signKinds = kindFaults(
  'signs',
  ({ manifest }, tile) => within(manifest.signs, tile).map(({ x, y, kind }) => [`${x} ${y}`, kind]),
  true,
)
const pointCounts = kindFaults('points', ({ manifest }, tile) => within(manifest.pois, tile).map(({ x, y }) => [`${x} ${y}`, '']), true)

/** How far the box of a woodland may be off. */
const WOOD_PX = 400

/** The large blocks that are woodland, by their boxes. */
function* woodFaults({ manifest, inventory }: BuiltWorld) {
  for (const { what } of readKnown().filter(({ kind }) => kind === 'woods')) {
    // The text holds the kind of woodland and then two corners, split at spaces and commas into
    // x0, y0, x1 and y1.
    const [wood, ...corners] = what.split(/[ ,]/)
    const [x0, y0, x1, y1] = corners.map(Number)
    const inside = inventory.filter((_, i) => {
      const { x, y } = tileFrame(i)
      return x < x1 && x + TILE_PX > x0 && y < y1 && y + TILE_PX > y0
    })
    // A block can reach over several tiles, so it is looked for only once every tile under its box
    // is done. This goes by the status itself, not by the "whole" that the steps are given.
    if (!inside.every(({ done }) => done)) continue
    // The side that is furthest off decides: 399 on all four sides passes, 400 on one of them
    // fails.
    const found = (manifest.cuadras ?? []).some(
      (block) =>
        block.wood === wood &&
        Math.max(Math.abs(block.x0 - x0), Math.abs(block.y0 - y0), Math.abs(block.x1 - x1), Math.abs(block.y1 - y1)) < WOOD_PX,
    )
    if (!found) yield `no block between ${x0},${y0} and ${x1},${y1} is woodland of the kind ${wood}`
  }
}

/** Whatever names something else names something that is there. */
function* nameFaults({ manifest }: BuiltWorld) {
  const { districts, landmarks, customers, stages, cuadras = [], greens = [], plazas = [], parcels = [], ferries = [] } = manifest
  const known: Record<string, Set<string>> = {
    district: new Set(districts.map(({ id }) => id)),
    kiosk: new Set(landmarks.filter(({ type }) => type === 'kiosk').map(({ id }) => id)),
    customer: new Set(customers.map(({ id }) => id)),
    ferry: new Set(ferries.map(({ id }) => id)),
    product: new Set(Object.keys(products)),
    woodland: new Set(Object.keys(flora.mixes)),
    green: new Set(Object.keys(materials.green)),
    use: new Set(Object.keys(materials.parcel)),
    attraction: new Set(Object.keys(feriaCatalog)),
    food: new Set(Object.keys(feriaCatalog.chinamo.foods)),
  }
  // Null, undefined and empty names mean that nothing is referred to, and they pass. The kind must
  // be a key of "known", or the lookup throws.
  const missing = (by: string, kind: string, ...names: (string | null | undefined)[]) =>
    names.filter((name) => name && !known[kind].has(name)).map((name) => `${by} names the ${kind} "${name}", which is not there`)
  for (const { id, district } of [...landmarks, ...customers, ...stages]) yield* missing(id, 'district', district)
  for (const { id, product } of landmarks) yield* missing(id, 'product', product)
  for (const stage of stages) {
    yield* missing(stage.id, 'kiosk', ...stage.kiosks)
    yield* missing(stage.id, 'customer', ...stage.customers)
    yield* missing(stage.id, 'ferry', stage.ferry)
    yield* missing(stage.id, 'district', stage.unlock)
  }
  for (const { id, wood } of cuadras) yield* missing(id, 'woodland', wood)
  for (const { id, use } of parcels) yield* missing(id, 'use', use)
  for (const { id, kind, food } of manifest.attractions ?? []) yield* [...missing(id, 'attraction', kind), ...missing(id, 'food', food)]
  for (const { type } of greens) yield* missing('a green', 'green', type)
  for (const [x, y, , , kind] of plazas) yield* missing(`the plaza at ${x}, ${y}`, 'green', kind)
}

/** What the game draws at a place and what a vehicle feels there have to be the same. */
function* pictureFaults({ atlas, tiles, manifest, inventory, read }: BuiltWorld) {
  // Places inside coast rings that carry a picture are left out of the comparison, because there
  // the drawing and the ground may differ.
  const unfelt = atlas.coast.filter((ring) => ring.picture).map(({ pts }) => pts)
  const boxed = (rings: FlatPoints[] = []) => rings.map((pts) => ({ pts, box: flatBounds(pts) }))
  const [land, waters, beaches, hidden] = [manifest.landPolys, manifest.waters, manifest.beaches, unfelt].map(boxed)
  // This is in world units and has to be a multiple of CELL. Otherwise row and col become
  // fractions, the grid lookup gives undefined, and those places drop out of the comparison
  // without a word.
  const step = 52
  for (const i of read) {
    const tile = tiles[i]
    // Rings are sorted out by their boxes for each tile first, so that the costlier point tests
    // run only on those that can matter.
    const near = (rings: ReturnType<typeof boxed>) =>
      rings.filter(({ box }) => box.x1 >= tile.x && box.x0 <= tile.x + TILE_PX && box.y1 >= tile.y && box.y0 <= tile.y + TILE_PX)
    const [nearLand, nearWaters, nearBeaches, nearHidden] = [land, waters, beaches, hidden].map(near)
    let points = 0
    let agreeing = 0
    for (let row = 3; row < tile.rows; row += step / CELL) {
      for (let col = 3; col < tile.cols; col += step / CELL) {
        const felt = tile.grid[row * tile.cols + col]
        // Only land, water and beach are compared; a cell of any other class, such as a road,
        // counts neither for nor against the tile.
        if (felt !== Surface.LAND && felt !== Surface.WATER && felt !== Surface.BEACH) continue
        const [x, y] = [tile.x + (col + 0.5) * CELL, tile.y + (row + 0.5) * CELL]
        if (nearHidden.some(({ pts }) => pointInFlatRing(x, y, pts))) continue
        // Later lines win: water covers land, and beach covers both. Anything outside all land is
        // water to begin with.
        let drawn: number = nearLand.some(({ pts }) => pointInFlatRing(x, y, pts)) ? Surface.LAND : Surface.WATER
        if (nearWaters.some(({ pts }) => pointInFlatRing(x, y, pts))) drawn = Surface.WATER
        // Beach rings count by even and odd, so a ring inside another cuts a hole. A place within
        // two of them keeps the land or water found before.
        if (nearBeaches.filter(({ pts }) => pointInFlatRing(x, y, pts)).length % 2) drawn = Surface.BEACH
        points++
        if (drawn === felt) agreeing++
      }
    }
    // One place in a hundred may differ, which leaves room for samples right at a shore. A tile
    // without any compared place gives 0 < 0 and passes.
    if (agreeing < points * 0.99) yield `tile ${inventory[i].tile}: picture and ground agree on ${agreeing} of ${points} places`
  }
}

/** Tiles that are known to be one thing are that, but for what is built on them. */
function* groundFaults({ files, inventory, read }: BuiltWorld) {
  for (const i of read) {
    const { tile, ground } = inventory[i]
    if (!ground) continue
    // Only the opposite class counts as wrong. Roads, beaches and other classes may lie on a tile
    // of either ground.
    const [other, name] = ground === 'land' ? [Surface.WATER, 'water'] : [Surface.LAND, 'land']
    const wrong = cellsByClass(files[i])[other]
    // The allowance is 0.2 percent of a full square tile: one of 500 by 500 cells would be allowed
    // 500 wrong ones.
    if (wrong > (TILE_PX / CELL) ** 2 * 0.002) yield `tile ${tile}: it is all ${ground}, and ${wrong} cells are ${name}`
  }
}

const driven: readonly number[] = [Surface.ROAD, Surface.BARRO, Surface.GRAVEL]
/**
 * These kinds of sign may lie in the carriageway, so the test of where signs stand passes over
 * them.
 */
const painted = ['crossing', 'tope']

/** Signs stand beside the streets, no lot lies across one, and a planted strip has no gap that nobody sees. */
function* placeFaults({ manifest, tiles }: BuiltWorld) {
  const ground = worldGround(tiles)
  for (const { kind, x, y } of manifest.signs ?? []) {
    // Object.hasOwn rather than "in", so that a kind such as "toString", which every object
    // inherits, doesn't pass for a drawing.
    if (!Object.hasOwn(signs, kind)) yield `the sign at ${x}, ${y} is a "${kind}", which has no drawing`
    if (!painted.includes(kind) && driven.includes(groundAt(ground, x, y))) yield `the sign "${kind}" at ${x}, ${y} stands in a carriageway`
  }
  for (const { pts } of tiles.flatMap(({ medians }) => medians)) {
    // Its very ends may share a cell with the street.
    const open = pts.findIndex((x, i) => i % 2 === 0 && i > 0 && i < pts.length - 2 && driven.includes(groundAt(ground, x, pts[i + 1])))
    if (open >= 0) yield `the planted strip at ${pts[open]}, ${pts[open + 1]} lets vehicles through`
  }
  for (const { id, poly } of manifest.parcels ?? []) {
    let cells = 0
    // Spans are given in rows and columns of the whole world's raster, hence COLS and not a tile's
    // own width. The end of a span isn't part of it.
    eachSpan([poly], (row, from, to) => {
      for (let col = from; col < to; col++) if (driven.includes(ground[row * COLS + col])) cells++
    })
    // Up to four cells are let pass, so a lot may brush a street at its edge.
    if (cells > 4) yield `the lot "${id}" lies on ${cells} cells of a street`
  }
}

/** The files are those that the atlas makes now; a second build makes the same bytes. */
function staleFaults(): string[] {
  const faults: string[] = []
  // The callback takes the place of writing: each document is compared with the file of that name
  // as text, so even another key order or added spaces count as stale. A file that isn't there
  // makes readFileSync throw and ends the check.
  buildWorld((name, document) => {
    if (JSON.stringify(document) !== readFileSync(join(out, name), 'utf8'))
      faults.push(`${name} is not what the atlas makes now: build the world again`)
  })
  return faults
}

/** What the whole world holds of each kind, beside what it has in all: rings, signs, and points of interest by category. */
function worldTotals({ manifest }: BuiltWorld) {
  const found: Partial<Record<KnownKind, string[]>> = {
    rings: [
      ...(manifest.landPolys ?? []).map(() => 'land'),
      ...(manifest.waters ?? []).map(() => 'water'),
      ...(manifest.beaches ?? []).map(() => 'beach'),
    ],
    signs: (manifest.signs ?? []).map(({ kind }) => kind),
    points: (manifest.pois ?? []).map(({ cat }) => cat),
  }
  // Entries without tiles are totals for the whole world; those with tiles are handled by
  // kindFaults and woodFaults.
  return readKnown()
    .filter(({ tiles }) => !tiles.length)
    .flatMap(({ kind, counts }) => {
      const have = tally(found[kind] ?? [])
      // Names from both sides are taken, so something found but not known counts as well: known 0
      // and found 2 leaves -2. Below zero is a fault for totalFaults, above zero is what
      // whatIsLeft lists.
      return [...new Set([...counts.keys(), ...have.keys()])].map((what) => ({
        kind,
        what,
        left: (counts.get(what) ?? 0) - (have.get(what) ?? 0),
      }))
    })
}

function* totalFaults(world: BuiltWorld) {
  for (const { kind, what, left } of worldTotals(world)) if (left < 0) yield `the world has ${-left} ${kind} of the kind ${what} too many`
}

/** What the regions that aren't drawn yet may still hold. */
export function whatIsLeft(): string {
  // The totals need only the manifest, so no tile has to be read for them.
  const left = worldTotals(readBuiltWorld(NOWHERE)).filter((total) => total.left > 0)
  const byKind = [...new Set(left.map(({ kind }) => kind))].map(
    (kind) => `  ${kind}: ${left.flatMap((total) => (total.kind === kind ? [`${total.what} ${total.left}`] : [])).join(', ')}`,
  )
  return byKind.length ? ['Left of the totals:', ...byKind].join('\n') : ''
}

/** Groups for which their place has no room. */
function* groupFaults({ atlas, files, inventory }: BuiltWorld) {
  for (const group of atlas.groups) {
    const box = flatBounds(group.pts)
    const touched = [...inventory.keys()].filter((tile) => {
      const { x, y } = tileFrame(tile)
      return x < box.x1 && x + TILE_PX > box.x0 && y < box.y1 && y + TILE_PX > box.y0
    })
    const tiles = touched.map((tile) => files[tile])
    // A group that reaches into a tile that wasn't read can't be counted in full and is passed
    // over.
    if (!tiles.every(Boolean)) continue
    // Houses are stored in every tile they touch and would be counted twice without this. Trees
    // and palms stand in one tile each and need no such step.
    const unique = <T extends object>(list: T[]) => [...new Map(list.map((one) => [JSON.stringify(one), one])).values()]
    const standing = {
      buildings: unique(tiles.flatMap(({ buildings = [] }) => buildings)),
      trees: tiles.flatMap(({ trees = [] }) => trees),
      palms: tiles.flatMap(({ palms = [] }) => palms),
    }
    const have = countIn(group, standing)
    if (have !== group.n) yield `${group.at}: ${have} ${group.what} stand there, not ${group.n}`
  }
}

interface Step {
  name: string
  faults: ((world: BuiltWorld, whole: Whole) => Iterable<string>)[]
}

/** What a tile is held to, in the order in which a region is drawn. */
const steps: Step[] = [
  { name: 'ground', faults: [groundFaults, pictureFaults] },
  { name: 'streets', faults: [countFaults('roads', 'rails', 'medians'), streetFaults, knownRowFaults] },
  { name: 'lamps', faults: [countFaults('lamps')] },
  { name: 'houses', faults: [countFaults('buildings'), houseSizes] },
  { name: 'plants', faults: [countFaults('trees', 'palms', 'mangroves'), species] },
  { name: 'signs and points', faults: [signKinds, pointCounts] },
  { name: 'places', faults: [overlapFaults, endFaults, groupFaults] },
]

export function checkWorld(): string[] {
  const names = readdirSync(out).filter((name) => /^\d+_\d+\.json$/.test(name))
  // The checks below look up files by tile number, so with tiles missing or to spare there is no
  // point in going on, and this is the sole finding.
  if (names.length !== TILE_COLS * TILE_ROWS) return [`${names.length} tile files, not ${TILE_COLS * TILE_ROWS}`]
  const built = readBuiltWorld()
  // In the full check only tiles marked as done are held to all that is known, so a world that is
  // still being drawn can pass.
  const whole: Whole = (tile) => built.inventory[tile].done
  return [
    formFaults,
    nameFaults,
    storageFaults,
    ...steps.flatMap(({ faults }) => faults),
    placeFaults,
    woodFaults,
    totalFaults,
    reachFaults,
  ]
    .flatMap((faults) => [...faults(built, whole)])
    .concat(staleFaults())
}

const SHOWN = 40
/**
 * Numbers within the text compare by value, which puts "tile 9" before "tile 10".
 */
const byTile = (a: string, b: string) => a.localeCompare(b, 'en', { numeric: true })

/** How far a region is, and what comes next. Its tiles are held to all that is known, whatever their status. */
export function reviewRegion(region: Region): string {
  const built = readBuiltWorld(region)
  const open = steps.map(({ name, faults }) => ({
    name,
    told: faults.flatMap((find) => [...find(built, () => true)]).sort(byTile),
  }))
  const tiles = region.tiles.size
  const lines = [
    `${region.name}, ${tiles} ${tiles > 1 ? 'tiles' : 'tile'}:`,
    ...open.map(({ name, told }) => `  ${name}: ${told.length ? `${told.length} open` : 'whole'}`),
  ]
  const left = open.filter(({ told }) => told.length)
  if (!left.length) return [...lines, 'All is as it is known: set it to "done" in tiles.tsv and check the whole world.'].join('\n')
  // A few findings are told at once, many step by step.
  const few = left.reduce((sum, { told }) => sum + told.length, 0) <= SHOWN
  for (const { name, told } of few ? left : left.slice(0, 1)) {
    lines.push(`Next, the ${name}:`, ...told.slice(0, SHOWN).map((fault) => `  ${fault}`))
    // This is reached only when a single step is shown; if all are, they hold no more than SHOWN
    // together.
    if (told.length > SHOWN) lines.push(`  and ${told.length - SHOWN} more`)
  }
  return lines.join('\n')
}

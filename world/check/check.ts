// Checks the built world with the game's own decoder. Every fault is reported with its place and reason.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { flora } from '../../src/assets/flora.ts'
import { lights } from '../../src/assets/lights.ts'
import materials from '../../src/assets/materials.json' with { type: 'json' }
import { signs } from '../../src/assets/signs.ts'
import { Surface, SurfaceNames } from '../../src/world/enums.ts'
import { pointInFlatRing } from '../../src/world/polygon.ts'
import { flatBounds, LAYERS } from '../../src/world/tileFormat.ts'
import type { Box, FlatPoints, TileFile } from '../../src/world/tileTypes.ts'
import { buildWorld } from '../build/build.ts'
import { CELL, TILE_COLS, TILE_PX, TILE_ROWS, tileFrame } from '../build/frame.ts'
import { groundAt } from '../build/ground/raster.ts'
import { type BuiltWorld, out, readBuiltWorld, worldGround } from '../build/output.ts'
import { carriagewayFaults } from './carriageways.ts'
import { drawingFaults } from './drawings.ts'
import { cellsOfStreets, driven, endFaults, overlapFaults } from './overlaps.ts'
import { reachFaults } from './reach.ts'

/** The number of a tile's cells of each class, by the class's code. */
function cellsByClass({ rle }: TileFile): number[] {
  const runs = Buffer.from(rle, 'base64')
  const cells: number[] = new Array(256).fill(0)
  for (let at = 0; at < runs.length; at += 2) cells[runs[at + 1]] += runs[at]
  return cells
}

function* formFaults({ files, tiles, numbers }: BuiltWorld) {
  for (const [i, { tile, heights }] of numbers.entries()) {
    const file = files[i]
    const frame = tileFrame(i)
    for (const [key, value] of Object.entries(frame)) {
      const given = file[key as keyof typeof frame]
      if (given !== value) yield `tile ${tile}: ${key} is ${given}, not ${value}`
    }
    const byClass = cellsByClass(file)
    const cells = byClass.reduce((sum, count) => sum + count)
    if (cells !== frame.cols * frame.rows) yield `tile ${tile}: its runs cover ${cells} cells, not ${frame.cols * frame.rows}`
    const stranger = byClass.findIndex((count, surface) => count && surface >= SurfaceNames.length)
    if (stranger >= 0) yield `tile ${tile}: it holds the unknown class ${stranger}`
    if (!!file.zRle !== heights) yield `tile ${tile}: it has ${heights ? 'no heights' : 'heights'}, against tiles.tsv`
    for (const { type } of tiles[i].lamps) if (!(type in lights.types)) yield `tile ${tile}: the lamp type "${type}" is unknown`
    for (const { k } of tiles[i].trees) if (k && !(k in flora.species)) yield `tile ${tile}: the species "${k}" is unknown`
  }
}

/** Every feature has to be stored in exactly the tiles that it touches, with the same numbers. */
function* storageFaults({ files, numbers }: BuiltWorld) {
  const copies = new Map<string, { layer: string; box: Box; tiles: string[] }>()
  for (const [i, file] of files.entries()) {
    for (const layer of LAYERS) {
      for (const record of file[layer] ?? []) {
        if (layer === 'trees' || layer === 'palms' || layer === 'lamps') {
          const { x, y } = record as { x: number; y: number }
          if (Math.floor(x / TILE_PX) !== file.tc || Math.floor(y / TILE_PX) !== file.tr)
            yield `tile ${numbers[i].tile}: ${layer} hold a point outside, ${x}, ${y}`
          continue
        }
        const key = `${layer} ${JSON.stringify(record)}`
        const found = copies.get(key)
        if (found) found.tiles.push(numbers[i].tile)
        else if ('r' in record) {
          const { x, y, r } = record
          copies.set(key, { layer, box: { x0: x - r, y0: y - r, x1: x + r, y1: y + r }, tiles: [numbers[i].tile] })
        } else copies.set(key, { layer, box: flatBounds((record as { pts: FlatPoints }).pts), tiles: [numbers[i].tile] })
      }
    }
  }
  for (const [key, { box, tiles }] of copies) {
    const touched = numbers.filter((_, i) => {
      const { x, y } = tileFrame(i)
      return box.x0 <= x + TILE_PX && box.x1 >= x && box.y0 <= y + TILE_PX && box.y1 >= y
    })
    if (touched.map(({ tile }) => tile).join() !== tiles.join())
      yield `stored in ${tiles.join(' ')} and not in ${touched.map(({ tile }) => tile).join(' ')}: ${key.slice(0, 120)}`
  }
}

/** Everything that the builder makes needs its colours and plants in the game's documents. */
function* inkFaults({ manifest: { cuadras = [], greens = [], plazas = [], parcels = [] } }: BuiltWorld) {
  const missing = (by: string, kind: string, table: object, name: string | undefined) =>
    name && !Object.hasOwn(table, name) ? [`${by} names the ${kind} "${name}", which is not there`] : []
  for (const { id, wood } of cuadras) yield* missing(id, 'woodland', flora.mixes, wood)
  for (const { id, use } of parcels) yield* missing(id, 'use', materials.parcel, use)
  for (const { type } of greens) yield* missing('a green', 'green', materials.green, type)
  for (const [x, y, , , kind] of plazas) yield* missing(`the plaza at ${x}, ${y}`, 'green', materials.green, kind)
}

/** The ground that the game draws at a place has to be the ground that a vehicle feels there. */
function* pictureFaults({ atlas, tiles, manifest, numbers }: BuiltWorld) {
  const unfelt = atlas.coast.filter((ring) => ring.picture).map(({ pts }) => pts)
  const boxed = (rings: FlatPoints[] = []) => rings.map((pts) => ({ pts, box: flatBounds(pts) }))
  const [land, waters, beaches, hidden] = [manifest.landPolys, manifest.waters, manifest.beaches, unfelt].map(boxed)
  const step = 52
  for (const [i, tile] of tiles.entries()) {
    const near = (rings: ReturnType<typeof boxed>) =>
      rings.filter(({ box }) => box.x1 >= tile.x && box.x0 <= tile.x + TILE_PX && box.y1 >= tile.y && box.y0 <= tile.y + TILE_PX)
    const [nearLand, nearWaters, nearBeaches, nearHidden] = [land, waters, beaches, hidden].map(near)
    let points = 0
    let agreeing = 0
    for (let row = 3; row < tile.rows; row += step / CELL) {
      for (let col = 3; col < tile.cols; col += step / CELL) {
        const felt = tile.grid[row * tile.cols + col]
        if (felt !== Surface.LAND && felt !== Surface.WATER && felt !== Surface.BEACH) continue
        const [x, y] = [tile.x + (col + 0.5) * CELL, tile.y + (row + 0.5) * CELL]
        if (nearHidden.some(({ pts }) => pointInFlatRing(x, y, pts))) continue
        let drawn: number = nearLand.some(({ pts }) => pointInFlatRing(x, y, pts)) ? Surface.LAND : Surface.WATER
        if (nearWaters.some(({ pts }) => pointInFlatRing(x, y, pts))) drawn = Surface.WATER
        if (nearBeaches.filter(({ pts }) => pointInFlatRing(x, y, pts)).length % 2) drawn = Surface.BEACH
        points++
        if (drawn === felt) agreeing++
      }
    }
    if (agreeing < points * 0.99) yield `tile ${numbers[i].tile}: picture and ground agree on ${agreeing} of ${points} places`
  }
}

/** Tiles that the atlas calls all land or all water have to be that, apart from the things built on them. */
function* groundFaults({ files, numbers }: BuiltWorld) {
  for (const [i, { tile, ground }] of numbers.entries()) {
    if (!ground) continue
    const [other, name] = ground === 'land' ? [Surface.WATER, 'water'] : [Surface.LAND, 'land']
    const wrong = cellsByClass(files[i])[other]
    if (wrong > (TILE_PX / CELL) ** 2 * 0.002) yield `tile ${tile}: tiles.tsv calls it all ${ground}, and ${wrong} cells are ${name}`
  }
}

const painted = ['crossing', 'tope']

/** Signs have to stand beside the streets, lots may not lie on one, and planted strips may not have hidden gaps. */
function* placeFaults({ manifest, tiles }: BuiltWorld) {
  const ground = worldGround(tiles)
  for (const { kind, x, y } of manifest.signs ?? []) {
    if (!Object.hasOwn(signs, kind)) yield `the sign at ${x}, ${y} is a "${kind}", which has no drawing`
    if (!painted.includes(kind) && driven.includes(groundAt(ground, x, y))) yield `the sign "${kind}" at ${x}, ${y} stands in a carriageway`
  }
  for (const { pts } of tiles.flatMap(({ medians }) => medians)) {
    // The strip's two end points may share a cell with the street.
    const open = pts.findIndex((x, i) => i % 2 === 0 && i > 0 && i < pts.length - 2 && driven.includes(groundAt(ground, x, pts[i + 1])))
    if (open >= 0) yield `the planted strip at ${pts[open]}, ${pts[open + 1]} lets vehicles through`
  }
  for (const { id, poly } of manifest.parcels ?? []) {
    const cells = cellsOfStreets(ground, poly)
    if (cells > 4) yield `the lot "${id}" lies on ${cells} cells of a street`
  }
}

/** The files have to be the same, to the byte, as those that a new build makes from the atlas. */
function staleFaults(): string[] {
  const faults: string[] = []
  buildWorld((name, document) => {
    if (JSON.stringify(document) !== readFileSync(join(out, name), 'utf8'))
      faults.push(`${name} is not what the atlas makes now: build the world again`)
  })
  return faults
}

const proofs: ((world: BuiltWorld) => Iterable<string>)[] = [
  formFaults,
  storageFaults,
  inkFaults,
  groundFaults,
  pictureFaults,
  placeFaults,
  carriagewayFaults,
  overlapFaults,
  endFaults,
  drawingFaults,
  reachFaults,
]

export function checkWorld(): string[] {
  const names = readdirSync(out).filter((name) => /^\d+_\d+\.json$/.test(name))
  if (names.length !== TILE_COLS * TILE_ROWS) return [`${names.length} tile files, not ${TILE_COLS * TILE_ROWS}`]
  const built = readBuiltWorld()
  return [...proofs.flatMap((faults) => [...faults(built)]), ...staleFaults()]
}

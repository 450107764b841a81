// Makes the tile files and the manifest from the atlas. Every step reads only what earlier ones made.
import type { Landmark, Manifest, Pier } from '../../src/world/manifestTypes.ts'
import { encodeTile } from '../../src/world/tileFormat.ts'
import type { FileRoad } from '../../src/world/tileTypes.ts'
import { readJson } from './atlas.ts'
import { paintCoast } from './coast.ts'
import { cutLayers } from './cut.ts'
import { TILE_COLS, TILE_ROWS, tileFrame } from './frame.ts'
import { kioskWays } from './kiosks.ts'
import { writeBuilt } from './output.ts'
import { paintAreas, paintDecks, paintStreets } from './paving.ts'
import { COLS, makeGround } from './raster.ts'
import { type AtlasRoad, readAtlas } from './read.ts'

const sections = [
  'meta',
  'districts',
  'landmarks',
  'customers',
  'stages',
  'bridge',
  'estuary',
  'hills',
  'attractions',
  'balneario',
  'piers',
] as const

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

export function buildWorld() {
  const atlas = readAtlas()
  const given = Object.fromEntries(sections.map((name) => [name, readJson(`manifest/${name}.json`)])) as unknown as Manifest
  const landmarks = given.landmarks as Landmark[]
  const piers = given.piers as Pier[]

  const ground = makeGround()
  paintCoast(ground, atlas.coast)
  paintStreets(ground, atlas.roads)
  paintAreas(ground, atlas.areas)
  const ways = kioskWays(landmarks, piers, atlas.roads)
  paintDecks(ground, atlas.roads, piers, ways)

  const layers = cutLayers({
    roads: atlas.roads.map(fileRoad),
    rails: atlas.rails.map(({ pts }) => ({ pts })),
    medians: [],
    buildings: [],
    trees: [],
    palms: [],
    mangroves: [],
    lamps: [],
  })
  for (let tr = 0; tr < TILE_ROWS; tr++) {
    for (let tc = 0; tc < TILE_COLS; tc++) {
      const frame = tileFrame(tc, tr)
      const grid = new Uint8Array(frame.cols * frame.rows)
      for (let row = 0; row < frame.rows; row++) {
        const start = (frame.y / 4 + row) * COLS + frame.x / 4
        grid.set(ground.subarray(start, start + frame.cols), row * frame.cols)
      }
      writeBuilt(`${tc}_${tr}.json`, encodeTile(frame, { grid, layers: layers[tr * TILE_COLS + tc] }))
    }
  }
  const rings = (kind: string) => atlas.coast.filter((ring) => ring.kind === kind).map(({ pts }) => pts)
  writeBuilt('manifest.json', {
    ...given,
    beaches: rings('beach'),
    waters: rings('water'),
    landPolys: rings('land'),
    kioskPaths: ways.map(({ path }) => path),
  })
}

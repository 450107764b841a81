// Puts the world together from its manifest and the source of its tiles.
import { editorAdditions, usableFeatures } from './editor.ts'
import { createElevationMeshes } from './elevationMesh.ts'
import type { Manifest } from './manifestTypes.ts'
import { createDistrictAt, createReachablePointNear } from './places.ts'
import { createProjection } from './projection.ts'
import { sportsFields } from './sportsFields.ts'
import { createTerrain } from './terrain.ts'
import { createTileStore } from './tileStore.ts'
import type { TileIndex } from './tileTypes.ts'
import type { World } from './world.ts'

export function createWorld(manifest: Manifest, tileIndex: TileIndex): World {
  const { meta } = manifest
  const editorFeatures = usableFeatures(manifest.editorFeatures)
  const editor = editorAdditions(editorFeatures, manifest.stages.length)
  const districts = [...manifest.districts, ...editor.districts]
  const customers = [...manifest.customers, ...editor.customers]
  const pxPerMeter = meta.pxPerMeter || 2.5
  const store = createTileStore(meta, tileIndex)
  const terrain = createTerrain(meta, pxPerMeter, store, editor.roofs)
  const { ready, update, retryTiles, ensureView, visibleTiles, loadTile, tileResident, groundKnown, groundFailed, lampsIn } = store

  return {
    W: meta.W,
    H: meta.H,
    META: meta,
    CELL: meta.cell,
    TILE_PX: meta.tilePx,
    TCOLS: meta.tileCols,
    TROWS: meta.tileRows,
    CLASSES: manifest.grid?.classes ?? [],
    ACERA_PX: meta.aceraPx || 12,
    CUAD: meta.cuad || 20,
    PX_PER_M: pxPerMeter,
    DISTRICTS: districts,
    LANDMARKS: manifest.landmarks,
    CUSTOMERS: customers,
    STAGES: [...manifest.stages, ...editor.stages],
    EDITOR_UI: manifest.editorUI ?? {},
    EDITOR_CONTENT: manifest.editorContent ?? {},
    WATERS: manifest.waters ?? [],
    BEACHES: manifest.beaches ?? [],
    LAND_POLYS: manifest.landPolys ?? [],
    HILLS: manifest.hills ?? [],
    BRIDGE: manifest.bridge ?? null,
    ESTUARY: manifest.estuary ?? null,
    PIERS: manifest.piers ?? [],
    STADIUMS: manifest.stadiums ?? [],
    BALNEARIO: manifest.balneario ?? null,
    KIOSK_PATHS: manifest.kioskPaths ?? [],
    PLAZAS: manifest.plazas ?? [],
    GREENS: manifest.greens ?? [],
    MALECON: manifest.malecon ?? [],
    ASPHALT: manifest.asphalt ?? [],
    ATTRACTIONS: manifest.attractions ?? [],
    FERIA: manifest.feria ?? [],
    CUADRAS: manifest.cuadras ?? [],
    SURFACE_STYLES: manifest.surfaceStyles ?? [],
    EDITOR_FEATURES: editorFeatures,
    POIS: manifest.pois ?? [],
    PARCELS: manifest.parcels ?? [],
    FERRIES: manifest.ferries ?? [],
    FIELDS: sportsFields(manifest),
    SIGNS: [...(manifest.signs ?? []), ...editor.signs],
    LIGHTS: editor.lights,
    ROOFS: editor.roofs,
    NPCS: editor.npcs,
    COIN_SPAWNS: editor.coinSpawns,
    WEATHER_ZONES: editor.weatherZones,

    get changes() {
      return store.changes
    },
    get requests() {
      return store.requests
    },

    ready,
    update,
    ensureView,
    retryTiles,
    visibleTiles,
    residentElevationTiles: createElevationMeshes(meta, store, terrain.groundZAt),
    loadTile,
    tileResident,
    groundKnown,
    groundFailed,
    lampsIn,

    ...terrain,
    districtAt: createDistrictAt(districts, manifest.landmarks, customers, meta.H),
    landmarkById: (id) => manifest.landmarks.find((landmark) => landmark.id === id),
    customerById: (id) => customers.find((customer) => customer.id === id),
    reachablePointNear: createReachablePointNear(terrain.onRoad),
    geoToWorld: createProjection(meta),
  }
}

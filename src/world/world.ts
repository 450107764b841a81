// Everything that the rest of the game may ask the world. Queries answer at once from the loaded tiles; a place whose tile
// is missing is open sea at sea level.
import type { Surface } from './enums.ts'
import type {
  Attraction,
  BalnearioArea,
  Bridge,
  Cuadra,
  Customer,
  District,
  EditorContent,
  EditorFeature,
  EditorUi,
  Estuary,
  Fairground,
  FerryRoute,
  GreenArea,
  HillBand,
  KioskPath,
  Landmark,
  MaleconArea,
  Parcel,
  Pier,
  PlazaRow,
  Poi,
  Sign,
  SportsField,
  Stadium,
  Stage,
  SurfaceStyle,
  WorldMeta,
} from './manifestTypes.ts'
import type { Box, ElevationMesh, FlatPoints, Lamp, TileBuilding, TileRecord } from './tileTypes.ts'

export interface World {
  readonly W: number
  readonly H: number
  readonly META: WorldMeta
  readonly CELL: number
  readonly TILE_PX: number
  readonly TCOLS: number
  readonly TROWS: number
  readonly CLASSES: string[]
  readonly ACERA_PX: number
  readonly CUAD: number
  readonly PX_PER_M: number
  readonly DISTRICTS: District[]
  readonly LANDMARKS: Landmark[]
  readonly CUSTOMERS: Customer[]
  readonly STAGES: Stage[]
  readonly EDITOR_UI: EditorUi
  readonly EDITOR_CONTENT: EditorContent
  readonly WATERS: FlatPoints[]
  readonly BEACHES: FlatPoints[]
  readonly LAND_POLYS: FlatPoints[]
  readonly HILLS: HillBand[]
  readonly BRIDGE: Bridge | null
  readonly ESTUARY: Estuary | null
  readonly PIERS: Pier[]
  readonly STADIUMS: Stadium[]
  readonly BALNEARIO: BalnearioArea | null
  readonly KIOSK_PATHS: KioskPath[]
  readonly PLAZAS: PlazaRow[]
  readonly GREENS: GreenArea[]
  readonly MALECON: MaleconArea[]
  readonly ASPHALT: FlatPoints[]
  readonly ATTRACTIONS: Attraction[]
  readonly FERIA: Fairground[]
  readonly CUADRAS: Cuadra[]
  readonly SURFACE_STYLES: SurfaceStyle[]
  readonly EDITOR_FEATURES: EditorFeature[]
  readonly POIS: Poi[]
  readonly PARCELS: Parcel[]
  readonly FERRIES: FerryRoute[]
  readonly FIELDS: SportsField[]
  readonly SIGNS: Sign[]
  readonly LIGHTS: EditorFeature[]
  readonly ROOFS: EditorFeature[]
  readonly NPCS: EditorFeature[]
  readonly COIN_SPAWNS: EditorFeature[]
  readonly WEATHER_ZONES: EditorFeature[]

  /** Grows with every tile that arrives or goes; caches made from tiles carry it in their key. */
  readonly changes: number
  /** Grows with every tile that is asked for. */
  readonly requests: number

  /** Loads the tiles around the point. The promise settles when they are there, and never rejects. */
  ready(x: number, y: number, w?: number, h?: number): Promise<(TileRecord | null | undefined)[]>
  /** Called every frame with the camera's place: loads near tiles and drops far ones. */
  update(x: number, y: number): void
  /** To be called when the network is back: the next `update` asks again for every tile that failed. */
  retryTiles(): void
  ensureView(x0: number, y0: number, x1: number, y1: number, margin?: number): Promise<(TileRecord | null | undefined)[]>
  /** The loaded tiles in the rectangle, row by row from the north-west. The very same list until a tile arrives or goes. */
  visibleTiles(x0: number, y0: number, x1: number, y1: number): readonly TileRecord[]
  residentElevationTiles(rect: Box): ElevationMesh[]
  loadTile(tc: number, tr: number): TileRecord | Promise<TileRecord | undefined> | null
  tileResident(x: number, y: number): boolean
  /** Whether the ground under the point is final: its tile is loaded, or has no file to wait for. */
  groundKnown(x: number, y: number): boolean
  /** Whether the ground under the point couldn't be loaded in three tries, so that the network isn't just gone for a moment. */
  groundFailed(x: number, y: number): boolean
  lampsIn(rect: Box, pad?: number): Lamp[]

  surfaceAt(x: number, y: number): Surface
  onRoad(x: number, y: number): boolean
  onPaseo(x: number, y: number): boolean
  inWater(x: number, y: number): boolean
  onBeach(x: number, y: number): boolean
  onElevated(x: number, y: number): boolean
  driveUnderAt(x: number, y: number): boolean
  /** The height of a sample in decimetres; null while its tile is still loading. */
  zSampleAt(i: number, j: number): number | null
  /** The height of the ground in metres. */
  groundZAt(x: number, y: number): number
  groundGradeAt(x: number, y: number, d?: number): { dzdx: number; dzdy: number }
  buildingsNear(x: number, y: number): readonly TileBuilding[]
  districtAt(x: number, y: number): District
  landmarkById(id: string): Landmark | undefined
  customerById(id: string): Customer | undefined
  reachablePointNear(x: number, y: number, radius?: number, accept?: (x: number, y: number) => boolean): { x: number; y: number }
  geoToWorld(lat: number, lon: number): { x: number; y: number } | null
}

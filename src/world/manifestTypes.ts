// The world manifest: everything about the world that isn't cut into tiles. Coordinates are world pixels. Polylines and
// polygons are flat lists; a polygon's first point isn't repeated at its end.
import type { Weather } from '../assets/weathers.ts'
import type { GeometryKind, Medium, StageKind } from './enums.ts'
import type { Box, FlatPoints } from './tileTypes.ts'

export type XY = [number, number]

export interface WarpGrid {
  x: number
  y: number
  cols: number
  rows: number
  step: number
  /** Base64 of dx and dy for each node, as signed 16-bit little-endian numbers. A grid that moves nothing has none. */
  d?: string
}

export interface WorldMeta {
  W: number
  H: number
  centerY: number
  cell: number
  cuad: number
  cuadsPerView: number
  aceraPx: number
  pxPerMeter: number
  geo?: { ax: number; bx: number; ay: number; by: number }
  warp?: WarpGrid[]
  tilePx: number
  tileCells: number
  tileCols: number
  tileRows: number
  elevSamplesPerTile: number
}

export interface District extends Box {
  id: string
  name: string
  short: string
  tone: string
  poly: FlatPoints
  editorPoly?: XY[]
  editorId?: string
}

export interface StadiumStands {
  side?: string
  sides?: string[]
  palette?: { tierA: string; tierB: string; structure: string }
  quads: FlatPoints[]
}

export interface Landmark {
  id: string
  name: string
  x: number
  y: number
  type: string
  district: string
  osmRef?: string
  /** The dish that a kiosk sells. */
  product?: string
  spawn?: XY
  /** The square around the lighthouse. */
  plaza?: [number, number, number, number]
  commas?: XY[]
  rim?: XY[]
  /** The size of a pool or a park. */
  w?: number
  h?: number
  marine?: boolean
  pools?: XY[]
  poolScale?: number
  parkCells?: number
  /** The ground that a stadium covers. */
  footprint?: FlatPoints
  outline?: FlatPoints
  stands?: StadiumStands | StadiumStands[]
  towers?: { type: string; inset: number; radius?: number }
}

export interface Customer {
  id: string
  name: string
  x: number
  y: number
  district: string
  line: string
  /** The dish they like best. */
  product?: string
  editorId?: string
}

export interface Stage {
  id: string
  num: number
  name: string
  district: string
  brief?: string
  kiosks: string[]
  customers: string[]
  targetDeliveries: number
  timeLimit?: number
  weather: Weather
  unlock: string | null
  hazards?: { gullFlocks?: number }
  /** Map rotation in degrees. */
  rotate?: number
  kind?: StageKind
  ferry?: string
  openAlways?: true
  after?: string
  editorId?: string
}

export interface Bridge {
  x0: number
  x1: number
  cy: number
  deckW: number
  towers: number[]
  towerH: number
  pts: FlatPoints
}

export interface Estuary {
  cx: number
  cy: number
  rx: number
  ry: number
}

export interface HillBand {
  x0: number
  x1: number
  baseY: number
  color: string
}

/** [x, y, w, h, kind]. */
export type PlazaRow = [number, number, number, number, string]

export interface GreenArea {
  pts: FlatPoints
  type: string
  polys?: FlatPoints[]
}

export interface MaleconArea extends Box {
  polys?: FlatPoints[]
  poly?: FlatPoints
  /** Lines across the paving where vehicles have to stop. */
  kerbs?: FlatPoints[]
  ang: number
  cells: number
  style?: string
}

export interface Attraction {
  id: string
  name: string
  kind: string
  x: number
  y: number
  r?: number
  food?: string
  ang?: number
}

export interface Fairground extends Box {
  id: string
  name: string
  polys: FlatPoints[]
  ang: number
  cx: number
  cy: number
  cells: number
}

interface CrowdEntry {
  type: string
  count?: number
}

export interface SportsField extends Box {
  cx: number
  cy: number
  footprint: FlatPoints
  outline: FlatPoints
  ang: number
  hw?: number
  hh?: number
  sport?: string
  aceras?: boolean
  aceraColor?: string
  crowd?: CrowdEntry[]
}
export type Stadium = SportsField

export interface BalnearioArea extends Box {
  cx: number
  cy: number
}

export interface KioskPath {
  pts: FlatPoints
  surface: string
}

export interface Pier {
  id: string
  name: string
  pts: FlatPoints
  w: number
  style: string
  surface: string
  seaEnd: string | null
}

export interface Poi {
  x: number
  y: number
  name: string
  /** An OpenStreetMap tag, "key=value". */
  cat: string
}

export interface Parcel extends Box {
  id: string
  name: string
  use: string
  whole?: true
  poly: FlatPoints
  polys?: FlatPoints[]
  cx: number
  cy: number
  slot: [number, number, number, number]
  ang?: number
  osmId?: number
  hw?: number
  hh?: number
  sport?: string
  lm?: string
  groundColor?: string
  kerbColor?: string
  river?: true
  statue?: string
  bus?: [number, number, number, number]
  kiosco?: true
  fountain?: true
  built?: boolean
  label?: boolean
  decor?: boolean
}

export interface Sign {
  x: number
  y: number
  kind: string
  ang: number
  side?: 1 | -1
  hw?: number
  id?: string
  name?: string
  value?: string | number
  signalStyle?: string
  editorId?: string
}

export interface ChannelData {
  pitch: number
  hw: number[]
  off: number[]
}

export interface FerryRoute {
  id: string
  name: string
  destination?: string
  vesselName?: string
  doubleEnded?: boolean
  terminalOsmName?: string
  routeOsmName?: string
  berth: XY
  ang: number
  deck?: XY
  dockS?: number
  route: FlatPoints
  oneWay?: boolean
  speed?: number
  channel?: ChannelData
}

export interface Cuadra extends Box {
  id: string
  name: string
  poly: FlatPoints
  cx: number
  cy: number
  surfaceClass: string
  groundPreset: string
  wood?: string
}

export interface SurfaceStyle {
  id: string
  pts: FlatPoints
  surfaceClass: string | null
  groundPreset: string
  groundColor?: string
  aceraColor?: string
  aceraWidthCells?: number
  collisionMode: string
}

export interface EditorFeature {
  id: string
  type: string
  name?: string
  geometry: { kind: GeometryKind; point?: XY; points?: XY[] }
  properties?: Record<string, unknown>
  style?: { color?: string }
}

export interface EditorUi {
  screens?: Record<string, { accent?: string; background?: string; title?: string; subtitle?: string }>
}

interface EditorShopTab {
  id?: string
  label?: string
  name?: string
  enabled?: boolean
  medium?: Medium
}

interface EditorShopItem {
  id?: string
  kind?: string
  name?: string
  description?: string
  tab?: string
  price?: number
  enabled?: boolean
  color?: string
  config?: Record<string, unknown>
}

export interface EditorContent {
  shop?: { tabs?: EditorShopTab[]; items?: EditorShopItem[] }
  world?: { weather?: { default?: string } }
}

export interface Manifest {
  meta: WorldMeta
  grid?: { classes: string[] }
  districts: District[]
  landmarks: Landmark[]
  customers: Customer[]
  stages: Stage[]
  bridge?: Bridge
  estuary?: Estuary
  hills?: HillBand[]
  beaches?: FlatPoints[]
  waters?: FlatPoints[]
  landPolys?: FlatPoints[]
  plazas?: PlazaRow[]
  greens?: GreenArea[]
  malecon?: MaleconArea[]
  /** Kerb that is paved over: ways in, and scraps between carriageways. */
  asphalt?: FlatPoints[]
  attractions?: Attraction[]
  feria?: Fairground[]
  stadiums?: Stadium[]
  balneario?: BalnearioArea
  kioskPaths?: KioskPath[]
  piers?: Pier[]
  pois?: Poi[]
  parcels?: Parcel[]
  signs?: Sign[]
  ferries?: FerryRoute[]
  cuadras?: Cuadra[]
  surfaceStyles?: SurfaceStyle[]
  editorFeatures?: EditorFeature[]
  editorUI?: EditorUi
  editorContent?: EditorContent
}

// One vocabulary for the whole game. Numbers and texts are the contract: tiles, documents and storage hold them.

export const Surface = Object.freeze({
  WATER: 0,
  LAND: 1,
  BEACH: 2,
  ROAD: 3,
  PASEO: 4,
  BRIDGE: 5,
  ACERA: 6,
  BOULEVARD: 7,
  BARRO: 8,
  GRAVEL: 9,
  MALECON: 10,
} as const)
export type Surface = (typeof Surface)[keyof typeof Surface]

export const SurfaceNames = Object.freeze([
  'water',
  'land',
  'beach',
  'road',
  'paseo',
  'bridge',
  'acera',
  'boulevard',
  'barro',
  'gravel',
  'malecon',
] as const)
export type SurfaceName = (typeof SurfaceNames)[number]

export const StageKind = Object.freeze({ DELIVERY: 'delivery', CROSSING: 'crossing' } as const)
export type StageKind = (typeof StageKind)[keyof typeof StageKind]

export const Medium = Object.freeze({ LAND: 'land', WATER: 'water' } as const)
export type Medium = (typeof Medium)[keyof typeof Medium]

export const GameMode = Object.freeze({ STORY: 'story', ARCADE: 'arcade', EXPLORE: 'explore', TUTORIAL: 'tutorial' } as const)
export type GameMode = (typeof GameMode)[keyof typeof GameMode]

export const Screen = Object.freeze({
  BOOT: 'boot',
  INTRO: 'intro',
  TITLE: 'title',
  STAGEPICK: 'stagepick',
  BRIEF: 'brief',
  MODEBRIEF: 'modebrief',
  TUTBRIEF: 'tutbrief',
  VEHPICK: 'vehpick',
  LANCHAPICK: 'lanchapick',
  PLAYING: 'playing',
  PAUSED: 'paused',
  OVER: 'over',
  SETTINGS: 'settings',
  SUPPORTERS: 'supporters',
  SHOP: 'shop',
} as const)
export type Screen = (typeof Screen)[keyof typeof Screen]

export const CrossingOutcome = Object.freeze({ LANDED: 'landed', SWAMPED: 'swamped' } as const)
export type CrossingOutcome = (typeof CrossingOutcome)[keyof typeof CrossingOutcome]

export const CrossingThingKind = Object.freeze({
  PANGA: 'panga',
  FISH: 'fish',
  GULLS: 'gulls',
  ROOTS: 'roots',
  REMOLINO: 'remolino',
  PESCADOR: 'pescador',
  YATE: 'yate',
  BANCO: 'banco',
} as const)
export type CrossingThingKind = (typeof CrossingThingKind)[keyof typeof CrossingThingKind]

export const GeometryKind = Object.freeze({ POINT: 'point', LINE: 'line', POLYGON: 'polygon' } as const)
export type GeometryKind = (typeof GeometryKind)[keyof typeof GeometryKind]

/** Drawing order of road classes; a class that is missing counts as 0. */
export const RoadClassRank: Readonly<Record<string, number>> = Object.freeze({
  service: 0,
  pedestrian: 1,
  living_street: 2,
  residential: 2,
  unclassified: 3,
  tertiary: 4,
  tertiary_link: 4,
  secondary: 5,
  primary_link: 6,
  primary: 7,
  trunk_link: 8,
  trunk: 9,
  paseo: 10,
  bridge: 11,
})

export const RoadRules = Object.freeze({
  TRAFFIC_MAIN: Object.freeze(['trunk', 'trunk_link', 'primary', 'primary_link', 'secondary']) as readonly string[],
})

export const SportGroups = Object.freeze({ COURT: Object.freeze(['basketball', 'skateboard']) as readonly string[] })

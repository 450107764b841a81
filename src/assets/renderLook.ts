// The look that several painters share: the effects around a vehicle, how it carries an order, the sun's shadows, the
// heights of buildings.

export interface LookEffect {
  name: string
  /** 'water' is painted under everything that rises from the water, 'under' just before the body; 'transform' bends the body. */
  layer: 'water' | 'under' | 'transform' | 'screen'
  space: 'world' | 'body' | 'vehicle' | 'screen'
  medium?: ('land' | 'water')[]
  /** Colours are "r,g,b": the painter adds the alpha. */
  params: Record<string, number | string>
}

/** The order's place on a vehicle, measured from the body's centre; x points forward. */
export interface CargoMount {
  x: number
  y: number
  scale: number
  straps: boolean
}

export type CargoStyle = 'bag' | 'cooler' | 'freezer'

/** The order of the effects is the order in which they are painted. */
const vehicle = {
  turnWind: {
    name: 'Remolino de giro',
    layer: 'under',
    space: 'world',
    medium: ['land'],
    params: {
      minRate: 1.2,
      rampRate: 4,
      arcs: 3,
      arcGap: 3,
      radiusK: 0.75,
      radiusPad: 6,
      span: 0.7,
      spanK: 0.8,
      drift: 0.02,
      alpha: 0.1,
      alphaK: 0.22,
      width: 1.4,
      color: '255,255,255',
    },
  },
  wake: {
    name: 'Olas / estela',
    layer: 'water',
    space: 'body',
    medium: ['water'],
    params: {
      refSpeed: 260,
      minSpeed: 0.08,
      spread: 0.7,
      spreadK: 1.1,
      length: 14,
      lengthK: 46,
      mouth: 0.4,
      alpha: 0.1,
      alphaK: 0.22,
      churn: 4,
      churnGap: 5,
      churnLead: 3,
      churnR: 2.2,
      churnTaper: 0.4,
      churnSpread: 0.3,
      churnRate: 0.012,
      churnPhase: 1.7,
      churnAlpha: 0.18,
      churnAlphaK: 0.3,
      color: '255,255,255',
    },
  },
  shadow: {
    name: 'Sombra',
    layer: 'under',
    space: 'world',
    params: {
      offX: 4,
      offY: 6,
      color: '0,0,0',
      alpha: 0.35,
      liftX: 0.6,
      liftY: 1,
      liftFade: 0.02,
    },
  },
  headlights: {
    name: 'Faros',
    layer: 'under',
    space: 'vehicle',
    params: {
      /** The distance of the lamps from the middle, as a share of half the vehicle's width. */
      apart: 0.55,
      beam: 74,
      spread: 0.42,
      color: '255,238,190',
      alpha: 0.2,
      lampR: 2.1,
      lampAlpha: 0.92,
      tailColor: '255,90,70',
      tailAlpha: 0.55,
    },
  },
  speedLines: {
    name: 'Viento de velocidad',
    layer: 'screen',
    space: 'screen',
    params: {
      minSpeed: 240,
      count: 12,
      margin: 20,
      length: 40,
      lengthSpread: 60,
      alpha: 0.22,
      width: 1,
      color: '255,255,255',
      edge: 'right',
    },
  },
  heel: {
    name: 'Escora y cabeceo',
    layer: 'transform',
    space: 'body',
    medium: ['water'],
    params: {
      maxRate: 2.2,
      shift: 0.16,
      squash: 0.16,
      swellRate: 0.0016,
      swellSpace: 0.004,
      swellShift: 0.7,
      swellSquash: 0.02,
    },
  },
} satisfies Record<string, LookEffect>

/** The effects of one vehicle, with the parameters in which it differs. */
export type EffectTuning = { [Id in keyof typeof vehicle]?: Partial<(typeof vehicle)[Id]['params']> }

interface RenderLook {
  assetPreview: { missingColor: string }
  vehicle: typeof vehicle
  cargo: { _fallback: CargoStyle } & Record<CargoStyle, { name: string; mount: CargoMount }>
  sunShadow: {
    /** The shadow's length, as a multiple of the height of the thing that casts it. */
    reachAtNoon: number
    reachAtDusk: number
    alphaAtDusk: number
    alphaAtNoon: number
    /** Factor on the shadow's length from north to south. */
    squashY: number
    color: string
    figureHeightM: number
  }
  buildingHeight: {
    storeyM: number
    windowlessScale: number
    /** The storeys of a house by its area, smallest first. The last band has no limit. */
    bands: { maxAreaM2: number | null; storeys: number }[]
  }
}

export const renderLook = {
  assetPreview: { missingColor: '#ff00ff' },
  vehicle,
  cargo: {
    _fallback: 'bag',
    bag: { name: 'Mochila térmica', mount: { x: -4.4, y: 0, scale: 0.75, straps: true } },
    cooler: { name: 'Hielera', mount: { x: -8, y: 0, scale: 1, straps: false } },
    freezer: { name: 'Congelador del carretillo', mount: { x: 0, y: 0, scale: 1, straps: false } },
  },
  sunShadow: {
    reachAtNoon: 0.18,
    reachAtDusk: 0.95,
    alphaAtDusk: 0.45,
    alphaAtNoon: 1,
    squashY: 0.62,
    color: '0,0,0',
    figureHeightM: 1.7,
  },
  buildingHeight: {
    storeyM: 3.2,
    windowlessScale: 0.62,
    bands: [
      { maxAreaM2: 60, storeys: 1 },
      { maxAreaM2: 140, storeys: 1 },
      { maxAreaM2: 320, storeys: 2 },
      { maxAreaM2: 900, storeys: 3 },
      { maxAreaM2: 2500, storeys: 4 },
      { maxAreaM2: null, storeys: 5 },
    ],
  },
} satisfies RenderLook

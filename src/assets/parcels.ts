// Things that stand on the town's lots: one by the lot's use, and others that its record names.

export interface ParcelUse {
  readonly prop?: string
  /** The prop is drawn at full size on lots of at least this half width, and smaller on smaller ones. */
  readonly fit?: number
  /** How far the prop reaches above and below the lot's middle, at full size. */
  readonly rises?: readonly [above: number, below: number]
  readonly scene?: string
  /** The share of the lot that the scene's building covers. Names keep off it. */
  readonly covers?: number
  /** The lot shows the building, so a landmark on it only shows its name. */
  readonly drawsBuilding?: true
  readonly pill?: { readonly text: string; readonly tone: string }
  readonly tone?: string
  /** False if the lot's name isn't shown. */
  readonly label?: false
  /** Colours that a scene uses as "$useWall" and "$useRoof". */
  readonly wall?: string
  readonly roof?: string
}

interface Decor {
  readonly prop?: string
  readonly scene?: string
  /** The thing's place in the lot's box, as shares of the box. */
  readonly at?: readonly [x: number, y: number]
  /** How far the prop reaches from that place. */
  readonly reach?: readonly [aside: number, above: number, below: number]
}

const uses: Readonly<Record<string, ParcelUse>> = {
  church: { prop: 'churchLot', fit: 60, rises: [77, 41], drawsBuilding: true, pill: { text: 'IGLESIA', tone: '#9e6f4a' } },
  cathedral: { scene: 'cathedral', covers: 0.86, drawsBuilding: true, pill: { text: 'CATEDRAL', tone: '#9e6f4a' } },
  civic: { scene: 'civicBuilding', covers: 0.82, drawsBuilding: true, pill: { text: 'CULTURA', tone: '#2e7d44' } },
  market: { pill: { text: 'MERCADO', tone: '#3a3540' } },
  plaza: { tone: '#2e7d44' },
  stadium: { tone: '#2e7d44' },
  school: { scene: 'school', covers: 0.66, tone: '#3a6f8a', wall: '#f0e4c4', roof: '#7f93a6' },
  kinder: { scene: 'school', covers: 0.66, tone: '#3a6f8a', wall: '#f6dcc0', roof: '#c98a6a' },
  campus: { scene: 'school', covers: 0.66, tone: '#3a6f8a', wall: '#e6e0cb', roof: '#6f8496' },
  park: { scene: 'garden', label: false },
  garden: { scene: 'garden', label: false },
  fuel: { scene: 'fuel', covers: 1 },
  boulevard: { label: false },
  patio: { scene: 'patio', label: false },
}

/** Further things on a lot, in drawing order. */
const decor = {
  statue: { prop: 'statue', at: [0.5, 0.2], reach: [10, 27, 10] },
  bus: { prop: 'parada' },
  kiosco: { scene: 'kiosco' },
  river: { scene: 'parkRiver' },
  fountain: { scene: 'fountain' },
} satisfies Record<string, Decor>

export const parcels = {
  defaultTone: '#8a6f4a',
  labelFg: '#fff',
  sponsor: { plate: 'rgba(12,10,22,0.55)', defaultTone: '#f3c969', text: '#26222c' },
  uses,
  decor,
}

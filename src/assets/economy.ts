// The pay of a delivery, and the goods of the shop.

export interface UpgradeLine {
  name: string
  icon: string
  /** The first level is that of a new vehicle, so there is one level more than prices. */
  levels: number[]
  prices: number[]
}

export interface BoostKind {
  name: string
  icon: string
  price: number
  desc: string
}

export interface PaintColor {
  id: string
  name: string
  hex: string
  price: number
}

interface Economy {
  earn: Record<'perDelivery' | 'perfectBonus' | 'perPickup', number> & {
    /** Points for the delivery itself, for every px/s of speed on arrival, and for a dish as good as new. */
    points: Record<'delivery' | 'speed' | 'freshness', number>
    /** Seconds that a delivery adds to the clock. */
    seconds: Record<'fresh' | 'spoiling', number>
  }
  upgrades: Record<string, UpgradeLine>
  boosts: Record<string, BoostKind>
  colors: { list: PaintColor[] }
}

export const economy = {
  earn: {
    perDelivery: 50,
    perfectBonus: 25,
    perPickup: 10,
    points: { delivery: 250, speed: 0.4, freshness: 500 },
    seconds: { fresh: 10, spoiling: 5 },
  },
  upgrades: {
    /** The cooler's levels are factors on how fast the order spoils. */
    cooler: {
      name: 'Cooler pro',
      icon: 'cube',
      levels: [1, 0.9, 0.8, 0.7],
      prices: [200, 500, 1000],
    },
    /** The tank's levels are factors on the top speed while boosting. */
    turbotank: {
      name: 'Turbo tank',
      icon: 'flame',
      levels: [1.35, 1.42, 1.48, 1.55],
      prices: [200, 500, 1000],
    },
  },
  boosts: {
    icepack: { name: 'Ice pack', icon: 'snow', price: 60, desc: '30s sin derretir' },
    headstart: { name: 'Head start', icon: 'rocket', price: 40, desc: '5s de turbo gratis' },
  },
  colors: {
    list: [
      { id: 'col_rojo', name: 'Rojo porteño', hex: '#d63a30', price: 80 },
      { id: 'col_azul', name: 'Azul gulf', hex: '#2e8bd6', price: 80 },
      { id: 'col_verde', name: 'Verde manglar', hex: '#2e7d44', price: 80 },
      { id: 'col_morado', name: 'Morado feria', hex: '#8a4fd6', price: 80 },
      { id: 'col_negro', name: 'Negro noche', hex: '#26222c', price: 80 },
      { id: 'col_dorado', name: 'Dorado leyenda', hex: '#e8b53a', price: 80 },
    ],
  },
} satisfies Economy

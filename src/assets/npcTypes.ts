// The kinds of people in the town.

export interface NpcType {
  id: string
  name: string
  movement: 'rail' | 'bounded-random' | 'route' | 'stationary'
  /** The places where they live: names of surfaces, or "parcel" or "cuadra", with a use after a colon if only that one will do. */
  hosts: string[]
  /**
   * `target` is their number near the camera, `count` the number in one place. Without `count`, the others tell how many a
   * place has room for.
   */
  density?: { target?: number; count?: number; perBox?: number; boxes?: number; min?: number; max?: number }
  /** The slowest and the fastest pace, in px/s. */
  speed: [number, number]
  art: string
  /** Px between two people of a crowd, to the edge of their field (`inset`), and from a body's middle to its side (`radius`). */
  gap?: number
  inset?: number
  radius?: number
  temporary?: boolean
  builtin?: boolean
}

export const npcTypes = {
  types: [
    {
      id: 'walker',
      name: 'Peatón',
      movement: 'rail',
      hosts: ['acera'],
      density: { target: 64 },
      speed: [14, 26],
      art: 'walker',
      builtin: true,
    },
    {
      id: 'fan',
      name: 'Aficionado',
      movement: 'bounded-random',
      hosts: ['parcel:stadium', 'parcel:plaza', 'road'],
      density: { perBox: 17, boxes: 6, min: 3, max: 12 },
      speed: [7, 16],
      art: 'fan',
      gap: 17,
      inset: 26,
      builtin: true,
    },
    {
      id: 'swimmer',
      name: 'Bañista',
      movement: 'bounded-random',
      hosts: ['water'],
      density: { count: 6 },
      speed: [5, 11],
      art: 'swimmer',
      radius: 6,
      builtin: true,
    },
    {
      id: 'passenger',
      name: 'Pasajero',
      movement: 'route',
      hosts: ['acera'],
      speed: [14, 22],
      art: 'passenger',
      temporary: true,
      builtin: true,
    },
    {
      id: 'playero',
      name: 'Playero',
      movement: 'bounded-random',
      hosts: ['beach'],
      density: { target: 16 },
      speed: [6, 14],
      art: 'playero',
      builtin: true,
    },
    {
      id: 'jugador',
      name: 'Jugador de playa',
      movement: 'bounded-random',
      hosts: ['beach'],
      density: { perBox: 22, boxes: 5, min: 4, max: 8 },
      speed: [14, 26],
      art: 'jugador',
      gap: 20,
      builtin: true,
    },
    {
      id: 'paseante',
      name: 'Paseante',
      movement: 'bounded-random',
      hosts: ['malecon', 'boulevard'],
      density: { target: 22 },
      speed: [10, 20],
      art: 'paseante',
      builtin: true,
    },
    { id: 'fisher', name: 'Pescador', movement: 'stationary', hosts: ['water'], speed: [0, 0], art: 'fisher', builtin: true },
    {
      id: 'muellero',
      name: 'Pescador de muelle',
      movement: 'stationary',
      hosts: ['bridge'],
      speed: [0, 0],
      art: 'muellero',
      gap: 46,
      builtin: true,
    },
    {
      id: 'resident',
      name: 'Vecino',
      movement: 'stationary',
      hosts: ['acera', 'boulevard', 'malecon', 'paseo', 'beach', 'parcel', 'cuadra'],
      speed: [0, 0],
      art: 'person',
    },
    {
      id: 'tourist',
      name: 'Turista',
      movement: 'route',
      hosts: ['acera', 'boulevard', 'malecon', 'paseo', 'beach'],
      speed: [16, 22],
      art: 'person',
    },
    {
      id: 'vendor',
      name: 'Vendedor',
      movement: 'stationary',
      hosts: ['acera', 'beach', 'boulevard', 'malecon', 'paseo', 'parcel'],
      speed: [0, 0],
      art: 'vendor',
    },
    {
      id: 'worker',
      name: 'Trabajador',
      movement: 'route',
      hosts: ['acera', 'road', 'boulevard', 'malecon', 'paseo'],
      speed: [14, 20],
      art: 'worker',
    },
    {
      id: 'supporter',
      name: 'Hincha',
      movement: 'bounded-random',
      hosts: ['parcel:stadium', 'parcel:plaza', 'acera'],
      density: { perBox: 20, boxes: 6, min: 2, max: 10 },
      speed: [8, 15],
      art: 'fan',
    },
    {
      id: 'mascot',
      name: 'Mascota',
      movement: 'stationary',
      hosts: ['parcel:stadium', 'parcel:plaza', 'acera', 'beach'],
      speed: [0, 0],
      art: 'mascot',
    },
  ],
} satisfies { types: NpcType[] }

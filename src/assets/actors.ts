// Everybody and everything that moves in the town: a form and its colours. [s, l] is a colour in the figure's own hue.
import type { ActorArt, CargoRecipe, CoinPalette } from './actorTypes.ts'
import { add, sub } from './formulas.ts'

const skin = '#f1c8a4'
/** On sand and on the promenade's paving people are tanned, since a fair head has the ground's colour there. */
const tan = '#c98a63'
const fishing = { shirt: [70, 60], arm: skin, rod: '#8a5f33', skin, hatBrim: '#e0cf9e', hatCrown: '#f4d77a' }
const whenStationary = [{ field: 'stationary', equals: true, pose: 'stationary' }]

const bob = (amplitude: number) => ({ animations: { bob: { amplitude } } })

export const actors = {
  walker: { form: 'walker', heightM: 1.7, shadow: 'rgba(0,0,0,0.3)', shirt: [70, 60], skin },
  fan: {
    sameAs: 'walker',
    animations: { bob: { wave: 'abs-sin', rate: 1.7, amplitude: -3.2 }, sway: { wave: 'sin', rate: 2.3, amplitude: 1.1 } },
    values: { raised: true },
  },
  paseante: { sameAs: 'walker', ...bob(0.5), skin: tan },
  playero: {
    form: 'playeroWalk',
    heightM: 1.7,
    poses: { stationary: 'playeroRest' },
    statePoses: whenStationary,
    poseRotation: { stationary: 'ang' },
    skin: tan,
    towelShadow: 'rgba(0,0,0,0.16)',
    towel: [72, 62],
    shadow: 'rgba(0,0,0,0.28)',
    swimsuit: [78, 58],
  },
  jugador: { form: 'jugador', heightM: 1.7, shadow: 'rgba(0,0,0,0.28)', shirt: [76, 58], limbs: tan, skin: tan },
  ball: { form: 'ball', heightM: 0.6, shadow: 'rgba(0,0,0,0.22)', body: '#f6f2e6', panels: '#2f3540' },
  passenger: {
    form: 'passenger',
    heightM: 1.7,
    values: { waiting: false },
    poses: { wait: { values: { waiting: true }, ...bob(0.5) } },
    statePoses: [{ field: 'phase', equals: 'wait', pose: 'wait' }],
    shadow: 'rgba(0,0,0,0.3)',
    shirt: [70, 60],
    bag: '#7a5c3a',
    skin,
  },
  fisher: {
    form: 'fisher',
    heightM: 1.35,
    shadow: 'rgba(0,0,0,0.28)',
    ripple: 'rgba(255,255,255,0.30)',
    line: 'rgba(255,255,255,0.45)',
    ...fishing,
  },
  muellero: {
    form: 'muellero',
    heightM: 1.7,
    shadow: 'rgba(0,0,0,0.30)',
    ripple: 'rgba(255,255,255,0.28)',
    line: 'rgba(255,255,255,0.42)',
    ...fishing,
    cooler: '#4f8ea8',
    coolerLid: 'rgba(255,255,255,0.35)',
  },
  swimmer: { form: 'swimmer', heightM: 0.35, splash: 'rgba(255,255,255,0.5)', shirt: [55, 55], skin },
  editorNpc: {
    form: 'editorPerson',
    heightM: 1.7,
    poses: { stationary: bob(0.35) },
    statePoses: whenStationary,
    color: [70, 60],
    shadow: 'rgba(0,0,0,0.28)',
    eyes: '#fff',
    tray: '#f4d77a',
    helmet: '#f4d77a',
    skin: '#e8b98a',
  },
  person: { sameAs: 'editorNpc', form: 'editorPerson' },
  editorVendor: { sameAs: 'editorNpc', form: 'editorVendor' },
  worker: { sameAs: 'editorNpc', form: 'editorWorker' },
  mascot: { sameAs: 'editorNpc', form: 'editorMascot' },
  traffic: {
    heightM: 1.6,
    underParts: [
      { shape: 'rect', x: add('negHw', 'shadowX'), y: add('negHh', 'shadowY'), w: '$width', h: '$height', fill: '$shadow' },
      { shape: 'rect', x: add('negHw', 3), y: sub('negHh', 1), w: 4, h: add('height', 2), fill: '$tyres' },
      { shape: 'rect', x: sub('hw', 7), y: sub('negHh', 1), w: 4, h: add('height', 2), fill: '$tyres' },
    ],
    kinds: {
      car: {
        name: 'Carro',
        parts: [
          { shape: 'roundRect', x: -1, y: -1, w: 2, h: 2, r: 0.2, fill: '$color' },
          { shape: 'roundRect', x: -0.7, y: -0.76, w: 1.16, h: 1.52, r: 0.12, fill: '$glass' },
          { shape: 'rect', x: -0.52, y: -0.76, w: 0.66, h: 1.52, fill: '$color' },
          { shape: 'rect', x: -0.52, y: -0.6, w: 0.66, h: 1.2, fill: '$taillight' },
        ],
      },
      truck: {
        name: 'Camión',
        parts: [
          { shape: 'roundRect', x: 0.22, y: -0.92, w: 0.78, h: 1.84, r: 0.14, fill: '$color' },
          { shape: 'rect', x: 0.6, y: -0.76, w: 0.16, h: 1.52, fill: '$glass' },
          { shape: 'rect', x: -1, y: -1, w: 1.2, h: 2, fill: '$roof' },
          { shape: 'repeat', n: 4, dx: 0.28, parts: [{ shape: 'rect', x: -0.9, y: -1, w: 0.05, h: 2, fill: '$window' }] },
        ],
      },
      bus: {
        name: 'Bus',
        parts: [
          { shape: 'roundRect', x: -1, y: -1, w: 2, h: 2, r: 0.1, fill: '$color' },
          {
            shape: 'repeat',
            n: 5,
            dx: 0.26,
            parts: [
              { shape: 'rect', x: -0.68, y: -0.78, w: 0.16, h: 0.28, fill: '$headlight' },
              { shape: 'rect', x: -0.68, y: 0.5, w: 0.16, h: 0.28, fill: '$headlight' },
            ],
          },
          { shape: 'rect', x: 0.8, y: -0.8, w: 0.12, h: 1.6, fill: '$glass' },
        ],
      },
    },
  },
  car: {
    shadow: 'rgba(0,0,0,0.3)',
    roof: '#e8e4da',
    window: 'rgba(0,0,0,0.2)',
    glass: '#2f4a60',
    headlight: 'rgba(255,255,255,0.7)',
    taillight: 'rgba(255,255,255,0.5)',
    tyres: '#222',
  },
  train: {
    form: 'trainLoco',
    heightM: 3.7,
    composition: { first: 'trainLoco', rest: 'trainWagon', smoke: 'trainSmoke' },
    shadow: 'rgba(0,0,0,0.3)',
    loco: '#a83232',
    cab: '#7d2424',
    smokebox: '#26222c',
    lamp: '#ffe06b',
    wagon: '#e8dcc0',
    windows: 'rgba(20,40,60,0.5)',
    outline: 'rgba(0,0,0,0.35)',
    smoke: 'rgba(230,230,230,0.35)',
  },
  gull: { form: 'gull', heightM: 5.5, shadow: 'rgba(0,0,0,0.15)', wings: '#fff' },
  boat: {
    form: 'boat',
    heightM: 2.4,
    // The phase depends on the place, so that boats don't all rise together.
    animations: {
      bob: {
        sources: [
          { ref: 'timeMs', scale: 0.0015 },
          { ref: 'worldX', scale: 0.01 },
          { ref: 'worldY', scale: 0.01 },
        ],
        amplitude: 1.2,
      },
    },
    root: { y: '$bob' },
    variants: { panga: { values: { L: 15, H: 5, big: false } }, ferry: { values: { L: 30, H: 8, big: true } } },
    wake: 'rgba(255,255,255,0.30)',
    cabin: '#3a6f8a',
    window: '#f4d77a',
    funnel: '#e85d75',
    outboard: '#8a5f33',
  },
  esteroPanga: {
    form: 'esteroPanga',
    heightM: 1.8,
    // The painter of the crossing lifts and turns the boat by these values.
    animations: {
      bob: { sources: [{ ref: 'timeMs', scale: 0.0012 }, { ref: 'phase' }], amplitude: 1.2 },
      yaw: { sources: [{ ref: 'timeMs', scale: 0.0006 }, { ref: 'phase' }], amplitude: 0.06 },
    },
    topsides: '#f6f2e8',
    console: '#3a6f8a',
    thwart: '#8a5f33',
    outboard: '#8a5f33',
    figure: '#26222c',
  },
  esteroFish: {
    form: 'esteroFish',
    heightM: 0,
    values: { taken: false, boil: '@actors.esteroFish.boil' },
    variants: { taken: { values: { taken: true, boil: '@actors.esteroFish.taken' } } },
    boil: 'rgba(180,225,240,0.30)',
    taken: 'rgba(255,255,255,0.10)',
    flash: 'rgba(235,250,255,0.75)',
  },
  esteroGull: { form: 'esteroGull', heightM: 5.5, wings: 'rgba(255,255,255,0.9)' },
  esteroRoots: {
    form: 'esteroRoots',
    heightM: 1.1,
    wood: 'rgba(58,42,26,0.85)',
    waterline: 'rgba(255,255,255,0.25)',
    // By night the wood is pale as driftwood, or players would see them too late.
    variants: { night: { palette: { wood: '#b39a78', waterline: 'rgba(255,255,255,0.6)' } } },
  },
  esteroRemolino: {
    form: 'esteroRemolino',
    heightM: 0,
    well: 'rgba(18,34,44,0.34)',
    swirl: 'rgba(255,255,255,0.42)',
    foam: 'rgba(255,255,255,0.6)',
  },
  esteroPescadorBoat: { form: 'esteroPescadorBoat', heightM: 1.8, topsides: '#f2ead6', figure: '#2f4a60', hat: '#e8c07a' },
  esteroYacht: {
    form: 'esteroYacht',
    heightM: 4.2,
    wake: 'rgba(255,255,255,0.22)',
    topsides: '#f6f6f2',
    sheer: 'rgba(40,60,80,0.35)',
    cabin: '#dfe6ea',
    windows: '#2f4a60',
    rail: 'rgba(255,255,255,0.3)',
  },
  school: {
    form: 'school',
    heightM: 0,
    composition: { boat: 'schoolBoat', fisher: 'fisher' },
    boil: 'rgba(226,244,252,0.16)',
    rim: 'rgba(255,255,255,0.30)',
    // Red, green and blue; the painter adds each flash's alpha.
    flash: [238, 250, 255],
    console: '#3a6f8a',
    outboard: '#8a5f33',
  },
  streetVendor: {
    form: 'streetVendor',
    heightM: 2.2,
    shadow: 'rgba(0,0,0,0.25)',
    box: '#fff',
    band: [70, 55],
    wheels: '#26222c',
    pole: '#8a7355',
    parasol: [75, 60],
    parasolHilite: 'rgba(255,255,255,0.55)',
  },
  animal: {
    form: 'animalDog',
    heightM: 0.5,
    variants: { dog: { form: 'animalDog' }, cat: { form: 'animalCat' } },
    shadow: 'rgba(0,0,0,0.22)',
    cat: '#4a4046',
    dog: '#a5763f',
  },
  targetCustomer: {
    form: 'targetCustomer',
    heightM: 1.7,
    pad: '#cec7b2',
    ring: 'rgba(255,61,128,0.8)',
    shadow: 'rgba(0,0,0,0.25)',
    body: '#3a6f8a',
    skin: '#e8b98a',
  },
} satisfies Record<string, ActorArt>

type ActorName = keyof typeof actors

/** The actor for each `art` that a kind of townsperson names. */
export const artMap: Readonly<Record<string, ActorName>> = {
  walker: 'walker',
  fan: 'fan',
  paseante: 'paseante',
  playero: 'playero',
  jugador: 'jugador',
  passenger: 'passenger',
  fisher: 'fisher',
  muellero: 'muellero',
  swimmer: 'swimmer',
  person: 'person',
  worker: 'worker',
  mascot: 'mascot',
  vendor: 'editorVendor',
}

/** The colours that all boats share; `topsides` is for those without their own. */
export const hull = { form: 'hull', heightM: 1.2, shadow: 'rgba(0,0,0,0.20)', topsides: '#f6f2e8', boottop: '#e2503f' }

export const coinPalettes: Readonly<Record<string, CoinPalette>> = {
  gold: { form: 'coin', rim: '#c8992f', face: '#f3c969', mark: '#a97b1e', r: 7 },
  silver: { form: 'coin', rim: '#8e9bab', face: '#dfe6ef', mark: '#5b6675', r: 9 },
  bonus: { form: 'coin', rim: '#7b3fc6', face: '#c58cff', mark: '#5d259f', r: 9 },
  frozen: { form: 'coin', rim: '#4a9fbd', face: '#a9edff', mark: '#24738f', r: 8 },
}

export const cargo: Readonly<Record<string, CargoRecipe>> = {
  bag: { form: 'cargoBag', placement: 'vehicle-mount', straps: '#171820', body: '#20242b', seam: '#67d39a', label: '#fff' },
  cooler: { form: 'cargoCooler', placement: 'pickup-bed', body: '#fff', lid: '#fff' },
  freezer: { form: 'cargoFreezer', placement: 'cart-lid', lid: '#dff7ff', handle: '#31576a' },
}

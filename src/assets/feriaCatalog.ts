// The fair on the promenade: the looks and movements of its rides, stalls and stages.
import type { FairRide } from './fairTypes.ts'

/** The inks of parts that name none. */
export const fairInks = {
  disc: '#dfe5ec',
  ring: '#dfe5ec',
  spokes: '#b6bdc7',
  arms: '#c7ccd3',
  box: '#3b4250',
  legs: '#8d949e',
  mast: '#9aa3ae',
  pendulumArm: '#c7ccd3',
  pendulumCab: '#e85d75',
  dish: '#2f3a4a',
  dishRim: '#e0483f',
  boat: '#8a5a35',
  boatTrim: '#f3c969',
  track: '#6a7280',
  facade: '#3a2a4a',
  facadeTrim: '#6b2f8f',
  facadeDoor: '#0d0a12',
  counter: '#b8875a',
  counterTop: '#f6e7c8',
  tarpEave: '#0e2258',
  tarpRidge: '#2f6fc0',
  tarpFill: '#17357f',
  frame: '#e8ecef',
  zinc: '#3a3b42',
  zincRib: '#4d4f58',
  zincEdge: '#24252a',
  bannerGround: '#2b1b4d',
  bannerInk: '#ffd400',
  bannerAccent: '#c8102e',
  neon: '#7dff5a',
  goods: ['#e8c07a'],
  speaker: '#1d1826',
  speakerCone: '#5a5170',
  signFg: '#fff',
  signBg: '#b3243b',
  /** Takes the place of an empty palette. */
  fallback: '#dfe5ec',
}

/** Inks that all rides share. */
export const fairChrome = {
  banderines: 'rgba(240,244,248,0.7)',
  bannerSeam: 'rgba(255,255,255,0.18)',
  awningShadow: 'rgba(0,0,0,0.12)',
  rideShadow: 'rgba(0,0,0,0.16)',
}

export const feriaCatalog = {
  rueda: {
    name: 'La Rueda de Chicago',
    parts: [
      { shape: 'legs', spread: 0.72, drop: 0.62, widthPx: 5, stroke: '#8d949e' },
      { shape: 'ring', r: 1, widthPx: 3, stroke: '#dfe5ec', spin: 0.02 },
      { shape: 'ring', r: 0.72, widthPx: 2, stroke: '#c3cad3', spin: 0.02 },
      { shape: 'spokes', n: 10, r0: 0.1, r1: 1, widthPx: 1.6, stroke: '#b6bdc7', spin: 0.02 },
      {
        shape: 'cabins',
        n: 10,
        r: 1,
        wPx: 9,
        hPx: 7,
        hang: true,
        spin: 0.02,
        palette: ['#e85d75', '#f3c969', '#5fb0d6', '#6fbf99', '#f08a5d'],
      },
      { shape: 'disc', r: 0.12, fill: '#4a4a55' },
      { shape: 'bulbs', n: 16, r: 1.06, radiusPx: 1.5, spin: 0.02, palette: ['#fff3c4', '#ffd166', '#ff8fa3'] },
    ],
  },
  tagada: {
    name: 'La Tagada',
    parts: [
      { shape: 'dish', r: 1, fill: '#2f3a4a', rim: '#e0483f', rimPx: 5 },
      { shape: 'ring', r: 0.78, widthPx: 2, stroke: '#f3c969' },
      { shape: 'cabins', n: 14, r: 0.86, wPx: 5, hPx: 5, spin: 0.18, palette: ['#f1c8a4', '#e8b48c', '#c98a63'] },
      { shape: 'arms', n: 6, r: 1.14, widthPx: 3, stroke: '#c7ccd3' },
      { shape: 'bulbs', n: 20, r: 1.16, radiusPx: 1.4, spin: -0.18, palette: ['#ffd166', '#ff5d73', '#7ee0f2'] },
      { shape: 'sign', text: 'TAGADA', dyPx: -1.55, fill: '#ffd166', bg: '#b3243b' },
    ],
  },
  martillo: {
    name: 'El Martillo',
    parts: [
      { shape: 'box', x: -0.16, y: -0.1, w: 0.32, h: 1, fill: '#77808c' },
      { shape: 'mast', hPx: 30, widthPx: 7, fill: '#9aa3ae' },
      {
        shape: 'pendulum',
        len: 0.92,
        widthPx: 5,
        stroke: '#c7ccd3',
        cab: { wPx: 11, hPx: 9, fill: '#e85d75' },
        swing: { amp: 2.7, speed: 0.09 },
      },
      {
        shape: 'pendulum',
        len: 0.92,
        widthPx: 5,
        stroke: '#c7ccd3',
        phase: Math.PI,
        cab: { wPx: 11, hPx: 9, fill: '#f3c969' },
        swing: { amp: 2.7, speed: 0.09 },
      },
      { shape: 'disc', r: 0.16, fill: '#4a4a55' },
      { shape: 'sign', text: 'MARTILLO', dyPx: -1.5, fill: '#0f1720', bg: '#f3c969' },
    ],
  },
  pulpo: {
    name: 'El Pulpo',
    parts: [
      { shape: 'disc', r: 0.34, fill: '#3a4553' },
      {
        shape: 'arms',
        n: 8,
        r: 1,
        widthPx: 3.5,
        stroke: '#8f5fb0',
        spin: 0.12,
        cap: { radiusPx: 6, palette: ['#e85d75', '#f3c969', '#5fb0d6', '#6fbf99'] },
      },
      { shape: 'ring', r: 0.34, widthPx: 2, stroke: '#c08ae0' },
      { shape: 'bulbs', n: 12, r: 0.46, radiusPx: 1.4, spin: -0.12, palette: ['#ffd166', '#c08ae0'] },
      { shape: 'sign', text: 'EL PULPO', dyPx: -1.5, fill: '#fff', bg: '#6b2f8f' },
    ],
  },
  sillas: {
    name: 'Las Sillas Voladoras',
    parts: [
      { shape: 'disc', r: 0.2, fill: '#4a4a55' },
      { shape: 'disc', r: 0.55, fill: '#e0483f' },
      { shape: 'ring', r: 0.55, widthPx: 2, stroke: '#ffd166' },
      {
        shape: 'arms',
        n: 12,
        r: 1,
        widthPx: 1,
        stroke: 'rgba(220,226,232,0.8)',
        spin: 0.15,
        cap: { radiusPx: 3.2, palette: ['#5fb0d6', '#6fbf99', '#f3c969', '#e85d75'] },
      },
      { shape: 'bulbs', n: 10, r: 0.6, radiusPx: 1.3, spin: 0.15, palette: ['#fff3c4'] },
    ],
  },
  carrusel: {
    name: 'El Carrusel',
    parts: [
      { shape: 'disc', r: 1, fill: '#f6e7c8' },
      { shape: 'ring', r: 1, widthPx: 3, stroke: '#e0483f' },
      {
        shape: 'arms',
        n: 8,
        r: 0.72,
        widthPx: 1.4,
        stroke: '#d8b45c',
        spin: 0.07,
        cap: { radiusPx: 4.4, palette: ['#fff', '#f1c8a4', '#c98a63', '#8a6a4a'] },
      },
      { shape: 'disc', r: 0.22, fill: '#e0483f' },
      { shape: 'canopy', r: 1, n: 12, palette: ['#e0483f', '#f6e7c8'], spin: 0.07 },
      { shape: 'bulbs', n: 14, r: 1.04, radiusPx: 1.4, spin: 0.07, palette: ['#fff3c4', '#ffd166'] },
    ],
  },
  chocones: {
    name: 'Los Chocones',
    parts: [
      { shape: 'box', x: -1, y: -0.62, w: 2, h: 1.24, fill: '#3b4250', roundPx: 6 },
      { shape: 'box', x: -0.9, y: -0.52, w: 1.8, h: 1.04, fill: '#2a303a', roundPx: 4 },
      {
        shape: 'cars',
        n: 7,
        wPx: 10,
        hPx: 7,
        areaW: 1.7,
        areaH: 0.9,
        speed: 0.22,
        palette: ['#e85d75', '#f3c969', '#5fb0d6', '#6fbf99', '#f08a5d', '#c08ae0'],
      },
      { shape: 'bulbs', n: 14, rect: { w: 2, h: 1.24 }, radiusPx: 1.4, palette: ['#ffd166', '#ff5d73'] },
      { shape: 'sign', text: 'CHOCONES', dyPx: -0.9, fill: '#0f1720', bg: '#f3c969' },
    ],
  },
  barco: {
    name: 'El Barco Pirata',
    parts: [
      { shape: 'legs', spread: 0.8, drop: 0.5, widthPx: 5, stroke: '#8d949e' },
      { shape: 'boat', w: 1.5, h: 0.5, fill: '#8a5a35', trim: '#f3c969', swing: { amp: 0.75, speed: 0.09 }, pivot: 0.9 },
      { shape: 'disc', r: 0.12, fill: '#4a4a55' },
      { shape: 'sign', text: 'EL BARCO', dyPx: -0.55, fill: '#fff', bg: '#2f5d8a' },
    ],
  },
  gusano: {
    name: 'El Gusanito',
    parts: [
      { shape: 'track', r: 1, widthPx: 6, stroke: '#6a7280' },
      { shape: 'track', r: 1, widthPx: 2, stroke: '#9aa3ae' },
      { shape: 'cabins', n: 6, r: 1, wPx: 7, hPx: 6, spin: 0.13, palette: ['#6fbf99', '#8fd6ae', '#4fa87f'] },
      { shape: 'disc', r: 0.18, fill: '#4a4a55' },
      { shape: 'bulbs', n: 10, r: 1.08, radiusPx: 1.3, spin: 0.13, palette: ['#ffd166'] },
    ],
  },
  terror: {
    name: 'La Casa del Terror',
    parts: [
      { shape: 'facade', w: 1.7, h: 1.1, fill: '#3a2a4a', trim: '#6b2f8f', door: { w: 0.34, h: 0.62, fill: '#0d0a12' } },
      { shape: 'bulbs', n: 12, rect: { w: 1.7, h: 1.1 }, radiusPx: 1.4, palette: ['#7ee0f2', '#c08ae0', '#ff5d73'] },
      { shape: 'sign', text: 'TERROR', dyPx: -0.85, fill: '#7ee0f2', bg: '#1b1024' },
    ],
  },
  argollas: {
    name: 'Tiro al Blanco',
    parts: [
      { shape: 'counter', w: 1.7, h: 0.7, fill: '#c1523a', top: '#f6e7c8' },
      { shape: 'awning', w: 1.8, h: 0.42, n: 8, stripes: ['#e0483f', '#f6e7c8'] },
      { shape: 'prizes', n: 7, w: 1.5, radiusPx: 3.4, palette: ['#f3c969', '#e85d75', '#5fb0d6', '#6fbf99', '#c08ae0'] },
      { shape: 'bulbs', n: 8, rect: { w: 1.8, h: 0.9 }, radiusPx: 1.3, palette: ['#fff3c4'] },
    ],
  },
  tombola: {
    name: 'La Tómbola',
    parts: [
      { shape: 'counter', w: 1.4, h: 0.6, fill: '#2f5d8a', top: '#f6e7c8' },
      { shape: 'disc', r: 0.62, fill: '#f3c969', dyPx: -6 },
      { shape: 'spokes', n: 8, r0: 0, r1: 0.62, widthPx: 1.4, stroke: '#b3243b', spin: 0.3, dyPx: -6 },
      { shape: 'ring', r: 0.62, widthPx: 2, stroke: '#b3243b', dyPx: -6 },
      { shape: 'sign', text: 'TÓMBOLA', dyPx: -1.5, fill: '#0f1720', bg: '#f3c969' },
    ],
  },
  /** One stall of the food row: a zinc roof, and in front of it banner and counter in the colours of the food. */
  chinamo: {
    name: 'Chinamo',
    parts: [
      { shape: 'zinc', w: 1.9, h: 0.8, ribs: 13, fill: '#3a3b42', rib: '#4d4f58', edge: '#24252a' },
      { shape: 'banner', w: 1.86, h: 0.3, dy: 0.34, ground: '#2b1b4d', panels: 3 },
      { shape: 'counter', w: 1.8, h: 0.22, dy: 0.6, fill: '#1d1230', top: '#c9ced4', trim: '#eef1f4' },
      { shape: 'goods', n: 6, w: 1.56, dy: 0.56, radiusPx: 2.8 },
      { shape: 'frame', w: 1.9, h: 0.8, n: 4, stroke: '#9aa0a8', widthPx: 1.4, jointPx: 1.6 },
    ],
    foods: {
      canton: { label: 'CANTONÉS', ink: '#ffd400', accent: '#c8102e', goods: ['#c9ced4', '#e8c07a', '#c9ced4', '#c98a63'] },
      manzana: { label: 'MANZANA ESCARCHADA', ink: '#ff2d6f', accent: '#e0483f', goods: ['#e0483f', '#c1523a', '#e0483f', '#e85d75'] },
      churro: { label: 'CHURROS RELLENOS', ink: '#ffd400', accent: '#8a5a35', goods: ['#e8b45c', '#d8a04a', '#f0c878', '#e8b45c'] },
    },
  },
  dj: {
    name: 'DJ Balvoro',
    facing: '+y',
    parts: [
      // Backdrop, boards with their front edge, loudspeakers, console, and the DJ behind it.
      { shape: 'box', x: -0.85, y: -0.78, w: 1.7, h: 0.34, fill: '#2a2233', roundPx: 2 },
      { shape: 'box', x: -0.95, y: -0.5, w: 1.9, h: 1.2, fill: '#8a6f4e', roundPx: 3 },
      { shape: 'box', x: -0.95, y: -0.5, w: 1.9, h: 0.06, fill: '#9c8059' },
      { shape: 'box', x: -0.95, y: 0.58, w: 1.9, h: 0.16, fill: '#5e4a33' },
      { shape: 'speakers', offset: 0.78, wPx: 9, hPx: 17, fill: '#141019', cone: '#6a5f80', pump: { amp: 0.14, speed: 2 } },
      { shape: 'box', x: -0.42, y: -0.02, w: 0.84, h: 0.4, fill: '#241d2e', roundPx: 2 },
      { shape: 'box', x: -0.34, y: 0.06, w: 0.68, h: 0.14, fill: '#f4d77a' },
      { shape: 'disc', r: 0.15, fill: '#f1c8a4', dyPx: -14 },
      { shape: 'sign', text: 'DJ BALVORO', dyPx: -1.25, fill: '#fff', bg: '#7b3fa0' },
    ],
  },
} satisfies Record<string, FairRide>

// The bag or box that holds the order on a vehicle, the food in it, and a gauge of how far it has melted.
import type { ActorForm } from '../actorTypes.ts'
import { max, mul, sub } from '../formulas.ts'
import { line } from './pieces.ts'

export const cargo = {
  cargoBag: {
    parts: [
      {
        shape: 'stroke',
        when: '$straps',
        runs: [line(2.5, -2.4, 6, -2), line(2.5, 2.4, 6, 2)],
        stroke: '@cargo.bag.straps',
        width: 1.2,
      },
      { shape: 'roundRect', x: -4, y: -4, w: 8, h: 8, r: 1.5, fill: '@cargo.bag.body' },
      { shape: 'strokeRect', x: -3.5, y: -3.5, w: 7, h: 7, stroke: '@cargo.bag.seam', width: 1 },
      { shape: 'rect', x: -3.5, y: -3.5, w: 1.2, h: 7, fill: '@cargo.bag.seam' },
      { shape: 'rect', x: -1.4, y: -2.2, w: 2.8, h: 3.4, fill: { model: 'oklch', l: 0.66, c: 0.2, h: [30, 48], at: 'melt' } },
      { shape: 'rect', x: -1.4, y: -2.8, w: 2.8, h: 1, fill: '@cargo.bag.label' },
    ],
  },
  cargoCooler: {
    values: { redH: mul(6, sub(1, mul(0.5, 'melt'))), redY: sub(2, 'redH') },
    parts: [
      { shape: 'rect', x: -3, y: -4, w: 6, h: 8, fill: '@cargo.cooler.body' },
      { shape: 'rect', x: -3, y: '$redY', w: 6, h: '$redH', fill: { model: 'oklch', l: 0.62, c: 0.22, h: [25, 45], at: 'melt' } },
      { shape: 'rect', x: -3, y: -5, w: 6, h: 2, fill: '@cargo.cooler.lid' },
    ],
  },
  cargoFreezer: {
    values: { gaugeW: max(2, mul(sub('width', 2), sub(1, mul(0.55, 'melt')))) },
    parts: [
      { shape: 'roundRect', x: 0, y: 0, w: '$width', h: 3, r: 1, fill: '@cargo.freezer.lid' },
      { shape: 'rect', x: 1, y: 1, w: '$gaugeW', h: 1, fill: { model: 'oklch', l: 0.68, c: 0.18, h: [210, 40], at: 'melt' } },
      { shape: 'rect', x: '$handleX', y: -0.8, w: 4, h: 1, fill: '@cargo.freezer.handle' },
    ],
  },
  cargoCup: {
    palette: { cup: '#f5fbff', rim: '#c5dce7', syrup: '#f04e68', straw: '#fff1a8' },
    parts: [
      {
        shape: 'poly',
        pts: [
          [-2, -2],
          [2, -2],
          [1.45, 2.2],
          [-1.45, 2.2],
        ],
        fill: '$cup',
        stroke: '$rim',
        width: 0.5,
      },
      { shape: 'rect', x: -1.25, y: -0.35, w: 2.5, h: 2.15, fill: '$syrup' },
      {
        shape: 'stroke',
        pts: line(0.65, -1.8, 1.25, -3.1),
        stroke: '$straw',
        width: 0.6,
        cap: 'round',
      },
    ],
  },
  cargoBox: {
    palette: { board: '#f2c86f', edge: '#9a5d35', fold: '#fff0bd' },
    parts: [
      { shape: 'roundRect', x: -2.35, y: -2.05, w: 4.7, h: 4.1, r: 0.55, fill: '$board', stroke: '$edge', width: 0.55 },
      {
        shape: 'stroke',
        runs: [line(-1.85, -0.9, 1.85, -0.9), line(0, -1.75, 0, 1.7)],
        stroke: '$fold',
        width: 0.55,
      },
    ],
  },
  cargoLeaf: {
    palette: { leaf: '#4f9d5b', vein: '#285f3b', food: '#f0d59b' },
    parts: [
      {
        shape: 'poly',
        pts: [
          [-2.8, 0],
          [0, -2.05],
          [2.8, 0],
          [0, 2.05],
        ],
        fill: '$leaf',
        stroke: '$vein',
        width: 0.55,
      },
      {
        shape: 'stroke',
        pts: line(-2.15, 0, 2.15, 0),
        stroke: '$vein',
        width: 0.45,
      },
      { shape: 'ellipse', cx: 0, cy: -0.15, rx: 1.2, ry: 0.75, fill: '$food' },
    ],
  },
} satisfies Record<string, ActorForm>

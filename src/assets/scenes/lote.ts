import type { SceneRecipe } from './sceneTypes.ts'

/** A supporter's shop or billboard that has no lot of its own. */
export const lote = {
  palette: {
    storeBody: '#f4f1e8',
    awningLight: '#fff',
    door: '#8a5f33',
    window: '#ffe6a8',
    post: '#6d7c86',
    billboardPill: '#3a3540',
    shadow: 'rgba(0,0,0,0.22)',
    edge: 'rgba(0,0,0,0.25)',
    shade: 'rgba(0,0,0,0.2)',
  },
  parts: [
    {
      shape: 'group',
      when: '$store',
      parts: [
        { shape: 'rect', x: -14, y: -7, w: 33, h: 19, fill: '$shadow' },
        { shape: 'rect', x: -16, y: -9, w: 32, h: 18, fill: '$storeBody' },
        { shape: 'rect', x: -12, y: 1, w: 12, h: 5, fill: '$window' },
        { shape: 'rect', x: 5, y: 0, w: 6, h: 9, fill: '$door' },
        { shape: 'strokeRect', x: -16, y: -9, w: 32, h: 18, stroke: '$edge', width: 1 },
        { shape: 'stripes', x: -18, y: -11, w: 36, h: 9, n: 4, palette: ['$tone', '$awningLight'] },
        { shape: 'rect', x: -18, y: -4, w: 36, h: 2, fill: '$shade' },
        { shape: 'label', x: 0, y: -18, text: '$label', fg: '#fff', bg: '$tone' },
      ],
    },
    {
      shape: 'group',
      unless: '$store',
      parts: [
        { shape: 'ellipse', cx: 2, cy: 9, rx: 18, ry: 3, fill: '$shadow' },
        { shape: 'rect', x: -12, y: -4, w: 3, h: 13, fill: '$post' },
        { shape: 'rect', x: 9, y: -4, w: 3, h: 13, fill: '$post' },
        { shape: 'rect', x: -17, y: -16, w: 34, h: 15, fill: '$storeBody' },
        { shape: 'rect', x: -15, y: -14, w: 30, h: 11, fill: '$tone' },
        { shape: 'strokeRect', x: -17, y: -16, w: 34, h: 15, stroke: '$edge', width: 1 },
        { shape: 'label', x: 0, y: -24, text: '$label', fg: '#fff', bg: '$billboardPill' },
      ],
    },
  ],
} satisfies SceneRecipe

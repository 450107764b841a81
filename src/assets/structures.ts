// Recipes for the town's structures: houses, halls, piers, the bridge and the ferries. Each holds its inks, the values that
// are worked out from the painter's variables, and its parts. "$name" is such a variable or value, else an ink.
import { add, div, gt, max, mul, sub } from './formulas.ts'
import type { Color, Point, QuadraticTo, ShapePart, Values } from './partLanguage.ts'

export interface StructureRecipe {
  readonly values?: Values
  readonly parts: readonly ShapePart[]
  readonly inks: Readonly<Record<string, string>>
}

const building = {
  inks: {
    shadow: 'rgba(0,0,0,0.22)',
    fallback: '#caa089',
    roof: '#8a6a4a',
    /** This colour is mixed into a roof that has the same colour as its wall. */
    roofShade: '#2a1e33',
    outline: 'rgba(0,0,0,0.25)',
    windowsDay: 'rgba(255,255,255,0.55)',
    windowsNight: 'rgba(255,220,140,0.7)',
  },
  values: {
    roofH: max(3, mul('bh', 0.3)),
    windowY: mul('bh', 0.55),
  },
  parts: [
    { shape: 'rect', x: 0, y: 0, w: '$bw', h: '$roofH', fill: '$roof' },
    {
      shape: 'fit',
      when: '$windows',
      along: 'x',
      length: '$bw',
      pitch: 16,
      mode: 'floor',
      min: 1,
      anchor: 'start',
      parts: [{ shape: 'rect', x: 4, y: '$windowY', w: 4, h: 3, fill: '$windowInk' }],
    },
  ],
} satisfies StructureRecipe

/**
 * A hall's roof of metal sheets. x runs along the ridge, and y across it, towards the front. The walls hide the roof's
 * southern edges: `seenX`, `seenW` and `seenH` measure the part that stays visible.
 */
const hallRoof = {
  inks: {
    sheen: 'rgba(205,218,226,0.26)',
    slope: 'rgba(42,30,51,0.14)',
    joint: 'rgba(42,30,51,0.16)',
  },
  values: { half: div('seenH', 2), below: sub('h', 'half'), hasSkylights: gt('half', 20) },
  parts: [
    { shape: 'rect', x: 0, y: 0, w: '$w', h: '$h', fill: '$roof' },
    // The sheen lightens the roof: in the colour of asphalt it would look like a street.
    { shape: 'rect', x: 0, y: 0, w: '$w', h: '$h', fill: '$sheen' },
    { shape: 'rect', x: 0, y: '$half', w: '$w', h: '$below', fill: '$slope' },
    {
      shape: 'fit',
      along: 'x',
      length: '$w',
      pitch: 20,
      parts: [{ shape: 'rect', x: -1, y: 0, w: 2, h: '$h', fill: '$joint' }],
    },
    ...[0, '$half' as const].map(
      (y): ShapePart => ({
        shape: 'group',
        when: '$hasSkylights',
        x: '$seenX',
        y,
        parts: [
          {
            shape: 'fit',
            along: 'y',
            length: '$half',
            pitch: 70,
            parts: [
              {
                shape: 'fit',
                along: 'x',
                length: '$seenW',
                pitch: 60,
                parts: [{ shape: 'rect', x: -8, y: -7, w: 16, h: 14, fill: '$windowInk' }],
              },
            ],
          },
        ],
      }),
    ),
  ],
} satisfies StructureRecipe

/** A hall's wall. y runs from the eaves down. */
const hallWall = {
  inks: { aside: 'rgba(42,30,51,0.12)', gate: 'rgba(42,30,51,0.45)', eaves: 'rgba(42,30,51,0.2)' },
  values: { windowY: mul('h', 0.25), gateY: sub('h', 12) },
  parts: [
    { shape: 'rect', x: 0, y: 0, w: '$w', h: '$h', fill: '$wall' },
    { shape: 'rect', when: '$isAside', x: 0, y: 0, w: '$w', h: '$h', fill: '$aside' },
    { shape: 'rect', x: 0, y: 0, w: '$w', h: 2, fill: '$eaves' },
    {
      shape: 'fit',
      when: '$windows',
      along: 'x',
      length: '$w',
      pitch: 16,
      mode: 'floor',
      min: 0,
      parts: [{ shape: 'rect', x: -2, y: '$windowY', w: 4, h: 3, fill: '$windowInk' }],
    },
    {
      shape: 'fit',
      along: 'x',
      length: '$w',
      pitch: 80,
      mode: 'floor',
      min: 0,
      parts: [{ shape: 'rect', x: -7, y: '$gateY', w: 14, h: 12, fill: '$gate' }],
    },
  ],
} satisfies StructureRecipe

/** The bridge from above. x runs along its street and y across it: the cables run at y -1 and 1, and the towers stand astride. */
const bridge = {
  /** Height of the deck over the water, and of a tower's beam over the deck. */
  deckM: 5,
  beamM: 8,
  /** Distance of the cables from the carriageway, and from one hanger to the next. */
  cablePx: 9,
  hangerGapPx: 9,
  inks: {
    shadow: 'rgba(0,0,0,0.3)',
    deck: '#cfc3a3',
    asphalt: '#3a3540',
    dash: '#f8d76b',
    rail: '#b4bcc4',
    cable: '#e2e6ea',
    hanger: 'rgba(228,233,238,0.9)',
    towerLeg: '#aeb6c0',
    towerCap: '#7d8791',
    signBg: 'rgba(20,16,40,0.78)',
    signFg: '#fff',
  },
  /** Strokes along the whole bridge, from the lowest up: the ink, and how many px wider than the carriageway it is. */
  strokes: [
    ['deck', 8],
    ['rail', 4],
    ['deck', 0],
    ['asphalt', -4],
  ] as const,
  sign: ['PUENTE', 'MATA LIMÓN'],
  /** The parts at both ends, where the deck meets the street and the cables are anchored. */
  ends: [
    { shape: 'rect', x: -1.5, y: [-1, 0], w: 3, h: [2, 0], fill: '$towerCap' },
    ...[-1, 1].flatMap((side): ShapePart[] => [
      { shape: 'roundRect', x: -6, y: [side, -5], w: 12, h: 10, r: 1.5, fill: '$towerCap' },
      { shape: 'roundRect', x: -4.5, y: [side, -3.5], w: 9, h: 7, r: 1, fill: '$towerLeg' },
    ]),
  ],
  parts: [
    { shape: 'rect', x: -4, y: [-1, -4], w: 8, h: [2, 8], fill: '$towerCap', castsShadow: true },
    { shape: 'rect', x: -2.5, y: [-1, -4], w: 2.5, h: [2, 8], fill: '$towerLeg' },
    ...[-1, 1].flatMap((side): ShapePart[] => [
      { shape: 'roundRect', x: -8, y: [side, -6.5], w: 16, h: 13, r: 2, fill: '$towerCap' },
      { shape: 'roundRect', x: -6, y: [side, -4.5], w: 12, h: 9, r: 1, fill: '$towerLeg' },
      { shape: 'rect', x: -8, y: [side, -1], w: 16, h: 2, fill: '$cable' },
    ]),
  ],
} satisfies StructureRecipe & { readonly ends: readonly ShapePart[] } & Record<string, unknown>

/** The ferry's coordinates are shares of its half length and half beam, and pixels. */
const ferry = {
  heightM: 6.5,
  inks: {
    wake: 'rgba(255,255,255,0.16)',
    shadow: 'rgba(0,0,0,0.26)',
    hull: '#2f4f68',
    boottop: '#3f6d8c',
    deck: '#d7d2c4',
    lane: '#f4d77a',
    rails: '#b7402f',
    ramp: '#8a7f6a',
    wheelhouse: '#eee8d8',
    wheelhouseRoof: '#3a6f8a',
    windowLight: '#f4d77a',
    funnel: '#e85d75',
    funnelCap: '#2b2b33',
    nameFg: '#fff',
    nameBg: '#2f4f68',
  },
  parts: [
    {
      shape: 'group',
      when: '$moving',
      scaleX: '$travelDir',
      parts: [
        {
          shape: 'poly',
          fill: '$wake',
          pts: [
            [
              [-1, 0],
              [-0.7, 0],
            ],
            [
              [-1, -70],
              [-1.5, 0],
            ],
            [
              [-1, -70],
              [1.5, 0],
            ],
            [
              [-1, 0],
              [0.7, 0],
            ],
          ],
        },
      ],
    },
    {
      shape: 'group',
      x: '$shadowDx',
      y: '$shadowDy',
      alpha: '$shadowAlpha',
      parts: [{ shape: 'poly', fill: '$shadow', pts: hullOutline(2, 3) }],
    },
    { shape: 'poly', fill: '$hull', pts: hullOutline(0, 0) },
    { shape: 'rect', x: [-1, 6], y: [-1, 2], w: [2, -12], h: 2, fill: '$boottop' },
    { shape: 'rect', x: [-1, 6], y: [1, -4], w: [2, -12], h: 2, fill: '$boottop' },
    { shape: 'roundRect', x: [-1, 4], y: [-1, 5], w: [2, -8], h: [2, -10], r: 5, fill: '$deck' },
    {
      shape: 'stroke',
      stroke: '$lane',
      width: 1.5,
      dash: [9, 9],
      pts: [
        [[-1, 12], 0],
        [[1, -12], 0],
      ],
    },
    { shape: 'rect', x: [-1, 4], y: [-1, 2], w: [2, -8], h: 3, fill: '$rails' },
    { shape: 'rect', x: [-1, 4], y: [1, -5], w: [2, -8], h: 3, fill: '$rails' },
    { shape: 'roundRect', x: [-1, -9], y: [-1, 9], w: 12, h: [2, -18], r: 3, fill: '$ramp' },
    { shape: 'roundRect', x: [1, -3], y: [-1, 9], w: 12, h: [2, -18], r: 3, fill: '$ramp' },
    { shape: 'roundRect', x: -11, y: [-1, 8], w: 22, h: [2, -16], r: 5, fill: '$wheelhouse' },
    { shape: 'roundRect', x: -8, y: [-1, 11], w: 16, h: [2, -22], r: 4, fill: '$wheelhouseRoof' },
    { shape: 'rect', x: -5, y: -3, w: 10, h: 6, fill: '$windowLight' },
    { shape: 'disc', cx: -24, cy: 0, r: 5.5, fill: '$funnel' },
    { shape: 'disc', cx: -24, cy: 0, r: 3.2, fill: '$funnelCap' },
    { shape: 'disc', cx: 24, cy: 0, r: 5.5, fill: '$funnel' },
    { shape: 'disc', cx: 24, cy: 0, r: 3.2, fill: '$funnelCap' },
  ],
} satisfies StructureRecipe & { heightM: number }

/** The outline runs from the tip of the bow round the port side and back. The shadow's is a little larger and lies lower. */
function hullOutline(grown: number, lower: number): (Point | QuadraticTo)[] {
  const port = [-1, -grown] as const
  const starboard = [1, grown + lower] as const
  return [
    [[1, 2 + grown], lower],
    { q: [[1, -6 + grown], port], to: [[1, -30 + grown], port] },
    [[-1, 6 - grown], port],
    { q: [[-1, -3 - grown], lower], to: [[-1, 6 - grown], starboard] },
    [[1, -30 + grown], starboard],
    { q: [[1, -6 + grown], starboard], to: [[1, 2 + grown], lower] },
  ]
}

const berth = {
  inks: { deck: '#b6b1a2', edge: '#8f8a7c' },
  values: {
    negB: div('dw', -2),
    apronY: sub('negB', 6),
    apronH: add('dw', 12),
  },
  parts: [
    { shape: 'rect', x: -14, y: '$apronY', w: 46, h: '$apronH', fill: '$deck' },
    {
      shape: 'fit',
      along: 'y',
      length: '$dw',
      pitch: 12,
      spread: false,
      anchor: 'start',
      parts: [{ shape: 'rect', x: -14, y: '$negB', w: 46, h: 2, fill: '$edge' }],
    },
  ],
} satisfies StructureRecipe

/** One segment of a pier: x runs along it, y across. */
const pierDeck = {
  inks: { apronShadow: 'rgba(0,0,0,0.22)', pile: '#6a451f' },
  parts: [
    { shape: 'rect', when: '$shadowVisible', x: 3, y: add('negHw', 4), w: '$len', h: '$width', fill: '$apronShadow' },
    { shape: 'disc', when: '$round', cx: 0, cy: 0, r: '$hw', fill: '$deck' },
    { shape: 'disc', when: '$round', cx: '$len', cy: 0, r: '$hw', fill: '$deck' },
    { shape: 'rect', x: 0, y: '$negHw', w: '$len', h: '$width', fill: '$deck' },
    { shape: 'family', when: '$seam', verb: 'pier-seams', width: 1, inset: 1 },
    { shape: 'rect', when: '$capVisible', x: sub('len', 3), y: '$negHw', w: 3, h: '$width', fill: '$cap' },
    { shape: 'rect', when: '$rail', x: 0, y: '$negHw', w: '$len', h: 2, fill: '$rail' },
    { shape: 'rect', when: '$rail', x: 0, y: sub('hw', 2), w: '$len', h: 2, fill: '$rail' },
    {
      shape: 'stroke',
      when: '$centre',
      stroke: '$centre',
      width: 2,
      dash: [12, 10],
      pts: [
        ['$centreStart', 0],
        ['$centreEnd', 0],
      ],
    },
    { shape: 'family', when: '$posts', verb: 'pier-posts', fill: '$pile', start: 10, size: 3 },
  ],
} satisfies StructureRecipe

const pierHut = {
  inks: { shadow: 'rgba(0,0,0,0.24)', walls: '#f4f4ef', roof: '#3f7fc4', ridge: 'rgba(255,255,255,0.30)', door: 'rgba(20,40,60,0.62)' },
  values: {
    doorX: sub(mul('nx', -7.5), 2.2),
    doorY: sub(mul('ny', -7.5), 2.2),
  },
  parts: [
    { shape: 'ellipse', cx: 2, cy: 4, rx: 10, ry: 4.9, fill: '$shadow' },
    { shape: 'roundRect', x: -9, y: -7, w: 18, h: 14, r: 2, fill: '$walls' },
    { shape: 'roundRect', x: -10.5, y: -8.5, w: 21, h: 17, r: 2.5, fill: '$roof' },
    {
      shape: 'stroke',
      stroke: '$ridge',
      width: 1,
      pts: [
        [-10, 0],
        [10, 0],
      ],
    },
    { shape: 'rect', x: '$doorX', y: '$doorY', w: 4.4, h: 4.4, fill: '$door' },
  ],
} satisfies StructureRecipe

export const structures = { building, hallRoof, hallWall, bridge, ferry, berth, pierDeck, pierHut }

interface PierLamps {
  readonly type: string
  readonly gap: number
  readonly start: number
  readonly endInset: number
  readonly sideInset: number
  readonly alternate: boolean
}

/** How a pier is painted. One with `ground` lies under the houses; the others stand over all that floats or drives below. */
export interface PierStyle {
  readonly deck: Color & string
  readonly seam?: string
  readonly seamGap?: number
  readonly cap?: string
  readonly rail?: string
  readonly centre?: string
  readonly hut?: true
  /** Distance between the piles, px. */
  readonly posts?: number
  readonly round?: true
  /**
   * A `path` lies under the sidewalks and ends at them, a `street` carries the street itself on to the water, and a
   * `promenade` pier leads down from the promenade and is paved like it.
   */
  readonly ground?: 'path' | 'street' | 'promenade'
  readonly lamp?: PierLamps
}

export const PIER_STYLES: Readonly<Record<string, PierStyle>> & { readonly concrete: PierStyle } = {
  concrete: {
    deck: '#cfcfc8',
    seam: 'rgba(0,0,0,0.1)',
    seamGap: 14,
    cap: '#b8b8b0',
    rail: '#2f6fb8',
    centre: '#f8d76b',
    hut: true,
    lamp: { type: 'amber', gap: 46, start: 24, endInset: 8, sideInset: 3, alternate: true },
  },
  timber: { deck: '#b98a4e', seam: 'rgba(60,40,20,0.35)', seamGap: 12, rail: '#8a5f33', posts: 34 },
  apron: { deck: '#3a3540', ground: 'street' },
  calzada: { deck: '#c6c6bf', seam: 'rgba(0,0,0,0.09)', seamGap: 18, round: true, ground: 'path' },
  malecon: { deck: '#e7d6b3', ground: 'promenade' },
}

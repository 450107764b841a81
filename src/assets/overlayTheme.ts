// Sizes and inks of everything that is drawn over the world: minimap, compass, crossing card, weather, names, debug aids.

export const overlayTheme = {
  /** On screens up to this height the middle stays free: anything there would hide a vehicle on its way south. */
  lowScreen: 500,
  narrowScreen: 600,

  /** Colours of places, by the part of their category before the "=". */
  poiTags: {
    amenity: '#e8a33d',
    shop: '#5fb0d6',
    tourism: '#e85d75',
    leisure: '#4f9d5b',
    office: '#9b8cd6',
    healthcare: '#4fc7b8',
    craft: '#c9a227',
    historic: '#b0895f',
  } as Record<string, string | undefined>,

  compass: {
    radius: 24,
    centreY: 92,
    /** In small windows the compass hangs on the edge of the minimap, where it hides no more than the map does. */
    aside: { fromRight: 150, centreY: 38 },
    /** Nearer than this, in world px, one has arrived, and the compass goes. */
    minDistance: 12,
    panel: 'rgba(20,16,40,0.78)',
    ring: 'rgba(255,255,255,0.18)',
    outline: 'rgba(0,0,0,0.4)',
    needle: {
      crossing: '#9fd7ef',
      carrying: '#ff3d80',
      idle: '#ffe06b',
      /** An arrow with a broad head and a pointed shaft, so that tip and tail can't be confused. */
      points: [
        [20, 0],
        [2, -13],
        [3, -5.5],
        [-17, -1.5],
        [-17, 1.5],
        [3, 5.5],
        [2, 13],
      ],
      outlineWidth: 1.5,
    },
  },

  /** Each icon is a list of shapes, and each shape a list of x and y in px from the icon's middle. */
  crossingIcons: {
    gates: [
      [-0.5, -7, -0.5, -1, -4, -1],
      [0.5, -5.5, 0.5, -1, 3.5, -1],
      [-4.5, 0, 4.5, 0, 3, 2.5, -3, 2.5],
    ],
    fish: [[-5, 0, -3, -2, -0.5, -2.7, 2, -1, 5, -3, 4.2, 0, 5, 3, 2, 1, -0.5, 2.7, -3, 2]],
  },

  minimap: {
    radius: 76,
    edgeInset: 18,
    /** The distance from the player to the rim, in world px. */
    range: 460,
    targetR: 3.4,
    targetPulse: 1.1,
    /** The distance from the rim at which a far target is shown, in px. */
    targetRimInset: 9,
    playerPoints: [
      [0, -8],
      [6, 7],
      [0, 3.5],
      [-6, 7],
    ],
    playerOutlineWidth: 1.5,
    rimWidth: 2,
    casing: '#39405a',
    street: '#98a0bb',
    /** Colour of the streets along the promenade. */
    paseo: '#c9a95e',
    water: '#20496b',
    land: '#1b2035',
    sand: '#a89a72',
    park: '#2f6b3e',
    /** Colour of stadiums and plazas. */
    field: '#4f9d5b',
    boulevard: '#e2ded2',
    malecon: '#efdcb4',
  },

  /** All speeds are in px per second. */
  weather: {
    rain: {
      rgb: '180,210,240',
      alphaBase: 0.16,
      alphaPerIntensity: 0.2,
      thickAt: 1.1,
      thinWidth: 1,
      thickWidth: 1.4,
      dropsPerIntensity: 150,
      lengthBase: 8,
      lengthPerIntensity: 7,
      slant: 0.6,
      xStride: 73,
      yStride: 137,
      xSpeedBase: 400,
      xSpeedPerIntensity: 350,
      ySpeedBase: 900,
      ySpeedPerIntensity: 700,
    },
    splash: { drops: 26, dropsPerIntensity: 22, rMin: 2.2, rMax: 6.5, life: 1.35, rgb: '206,228,248', alpha: 0.5, streak: 9 },
    roadSplash: {
      reach: 300,
      count: 70,
      countPerIntensity: 70,
      rMin: 1.6,
      rMax: 7,
      life: 0.55,
      rgb: '208,230,250',
      alpha: 0.42,
      width: 1.1,
    },
    flood: { startsAt: 0.55, rgb: '96,140,170', alphaMax: 0.42, sheenRgb: '198,224,244', sheenAlpha: 0.16, lowByM: 1.2, cell: 26 },
    gullBlind: {
      duration: 1.1,
      shadowRgb: '18,28,38',
      shadowAlpha: 0.13,
      wingRgb: '255,255,255',
      wingAlphaBase: 0.55,
      wingAlphaRange: 0.4,
      countBase: 14,
      countRange: 12,
      sizeBase: 12,
      sizeRange: 30,
      flapScale: 0.4,
      /** Radians per millisecond. */
      flapSpeed: 0.022,
      lineWidthBase: 1.6,
      lineWidthRange: 2.4,
    },
    lightning: { rgb: '214,232,255', alphaMax: 0.5 },
  },

  palette: {
    poi: { tagStroke: 'rgba(12,10,22,0.82)', tagFill: 'rgba(255,255,255,0.86)', nameBg: 'rgba(10,8,20,0.72)', nameFallback: '#fff' },
    debugGrid: { fine: 'rgba(255,255,255,0.06)', coarse: 'rgba(120,220,255,0.28)', text: 'rgba(150,230,255,0.9)' },
    vignette: { inner: 'rgba(0,0,0,0)', outer: 'rgba(0,0,10,0.6)' },
    floatEdge: 'rgba(12,10,22,0.82)',
    tide: {
      sand: '#c39d6b',
      water: '#3f95b8',
      waterline: 'rgba(255,255,255,0.75)',
      ticks: 'rgba(255,255,255,0.30)',
      moonLit: '#e8e4cf',
      moonDark: 'rgba(255,255,255,0.16)',
    },
    crossing: {
      card: 'rgba(12,20,26,0.72)',
      title: '#9fd7ef',
      counter: '#f4d77a',
      hullOk: '#6fbf99',
      hullGone: 'rgba(232,93,117,0.55)',
      value: '#f4d77a',
      text: '#dfe7e3',
      meterBg: 'rgba(255,255,255,0.14)',
      boost: '#4fb0d6',
      boostFull: '#ffd166',
      tideLow: '#e8c07a',
      tideHigh: '#9fd7ef',
      tideCaption: 'rgba(223,231,227,0.55)',
      progress: '#6fbf99',
    },
    minimap: {
      panel: 'rgba(12,14,26,0.82)',
      target: '#ff2d2d',
      npc: '#ff5050',
      targetRing: 'rgba(255,255,255,0.8)',
      player: '#ffe06b',
      playerRing: 'rgba(0,0,0,0.5)',
      viewport: 'rgba(255,255,255,0.25)',
    },
  },
}

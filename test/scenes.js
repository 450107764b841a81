// The fixed scenes of the benchmark. Both functions run in the page: `prepare` once it is past the menus, `each` before every
// frame. The targets are multiples of the reference frame: `median` for the usual frame, `worst` for every single one.

/**
 * @typedef {object} Scene
 * @property {string} name
 * @property {() => void} prepare
 * @property {(frame: number) => void} [each]
 * @property {number} [frames]
 * @property {{median?: number, worst?: number}} target
 */

/** @type {any} stands on the page once the game has loaded */
const Game = undefined

/** @type {Scene[]} */
export const scenes = [
  {
    name: 'old town by day',
    prepare: () => Game.startExplore({ x: 21270, y: 15150, weather: 'sunny' }),
    target: { median: 2 },
  },
  {
    name: 'old town by night',
    prepare: () => Game.startExplore({ x: 21270, y: 15150, weather: 'night' }),
    target: { median: 3 },
  },
  {
    name: 'old town in a storm',
    prepare: () => Game.startExplore({ x: 21270, y: 15150, weather: 'storm' }),
    target: { median: 3 },
  },
  {
    name: 'on the water',
    prepare: () => {
      Game.startExplore({ x: 21500, y: 16400, weather: 'sunny' })
      Game.setVehicle('panga')
      Object.assign(Game.state.p, { x: 21500, y: 16700 })
    },
    target: {},
  },
  {
    name: 'a minute through new tiles',
    prepare: () => Game.startExplore({ x: 19500, y: 15572, weather: 'sunny' }),
    // From the old town's west end down the avenue and out along the spit, at a fast scooter's top speed.
    each: (frame) => {
      const x = 19500 + frame * 4
      const avenue = [
        [19500, 15572],
        [25430, 14938],
        [29992, 14041],
        [34540, 14260],
      ]
      const next = avenue.findIndex(([there]) => there > x)
      const [x0, y0] = avenue[next - 1]
      const [x1, y1] = avenue[next]
      Object.assign(Game.state.p, { x, y: y0 + ((y1 - y0) * (x - x0)) / (x1 - x0), vx: 240, vy: 0, speed: 240 })
    },
    frames: 3600,
    target: { worst: 4 },
  },
]

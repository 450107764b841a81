// Everything that the game's art documents can draw, by kind.
import { ArtRegistry } from '../../src/assets/artRegistry.ts'
import { assetCatalogue } from '../../src/assets/assetCatalogue.ts'
import { VEHICLES } from '../../src/game/data/vehicles.ts'
import { actorOptions } from '../../src/render/c2d/actors/actorOptions.ts'
import { drawActor, resolveActor } from '../../src/render/c2d/actors/drawActor.ts'
import { drawing } from '../../src/render/c2d/drawing.ts'
import { drawGreenSpace, drawPool, paintSceneAt } from '../../src/render/c2d/landmarks/greens.ts'
import { drawLandmark } from '../../src/render/c2d/landmarks/landmarks.ts'
import { paintProp, paintSign } from '../../src/render/c2d/landmarks/props.ts'
import { PARCEL_FILL } from '../../src/render/c2d/palettes.ts'
import { paintTree } from '../../src/render/c2d/plants/plants.ts'
import { drawParcelScene, lotTrees, useOf } from '../../src/render/c2d/scenes/drawParcelScene.ts'
import { paintVehicleBody } from '../../src/render/c2d/vehicles/body.ts'
import type { Landmark, Parcel } from '../../src/world/manifestTypes.ts'

/** A thing draws itself at (0, 0), in world px. */
export interface Thing {
  name: string
  draw: () => void
}

export interface Kind {
  /** The room for each thing, in world px, and the distance from the room's middle down to the thing's point. */
  w: number
  h: number
  below: number
  ground: string
  things: () => Thing[]
}

const ground = { sand: '#cfb27c', street: '#4a4550', water: '#3f8fa0', lawn: '#5ba362' }

const landmark = (id: string, type = id) => ({ id, name: 'Hotel Miramar', x: 0, y: 0, type, district: '' }) as Landmark

/** A lot around (0, 0), with half its width and half its height in px. */
const lot = (use: string, hw: number, hh: number, more: Partial<Parcel> = {}) =>
  ({ id: use, name: '', use, x0: -hw, y0: -hh, x1: hw, y1: hh, cx: 0, cy: 0, hw, hh, ang: 0, ...more }) as Parcel

const inLot = (parcel: Parcel, scene = useOf(parcel).scene!) => ({
  name: `${scene}: ${parcel.use}`,
  draw: () => {
    drawing.currentContext.fillStyle = PARCEL_FILL[parcel.use] ?? '#b9b2a0'
    drawing.currentContext.fillRect(parcel.x0, parcel.y0, 2 * parcel.hw!, 2 * parcel.hh!)
    drawParcelScene(parcel, scene)
    for (const tree of lotTrees(parcel)) paintTree(tree)
  },
})

const aboutCentre = (of: Landmark) => ({
  name: of.id,
  draw: () => {
    drawing.currentContext.scale(0.5, 0.5)
    drawing.currentContext.translate(-of.x, -of.y)
    drawLandmark(of)
  },
})

const figures = () =>
  Object.keys(ArtRegistry.actors).flatMap((name) => {
    const { poses = {}, variants = {}, form = name } = resolveActor(ArtRegistry, name)
    if (!Object.hasOwn(ArtRegistry.forms, form)) return []
    // An actor with variants is always one of them, so its plain form isn't shown.
    const looks = [
      ...(Object.keys(variants).length ? [] : [{}]),
      ...Object.keys(poses).map((pose) => ({ pose })),
      ...Object.keys(variants).map((variant) => ({ variant })),
    ]
    return looks.map((look) => ({
      name: [name, ...Object.values(look)].join(' '),
      draw: () => drawActor(drawing.currentContext, ArtRegistry, name, actorOptions(name, { hue: 20 }, 400, { radius: 14, ...look })),
    }))
  })

/** `placed` are landmarks whose drawing needs the world's data: stadiums, the lighthouse, the marine park. */
export const kindsOfThings = (placed: readonly Landmark[]): Record<string, Kind> => ({
  landmarks: {
    w: 100,
    h: 110,
    below: 8,
    ground: ground.sand,
    things: () =>
      Object.keys(assetCatalogue.landmarks)
        .filter((name) => name !== 'bridge')
        .map((name) => ({
          name,
          draw: () => {
            drawing.currentContext.translate(-(assetCatalogue.landmarks[name].aside ?? 0), 0)
            drawLandmark(landmark(name, name.startsWith('kios') ? 'kiosk' : name))
          },
        })),
  },
  signs: {
    w: 50,
    h: 40,
    below: 8,
    ground: ground.street,
    things: () =>
      Object.keys(assetCatalogue.signs).map((kind) => ({ name: kind, draw: () => paintSign({ kind, x: 0, y: 0, ang: 0, value: 40 }) })),
  },
  props: {
    w: 60,
    h: 70,
    below: 18,
    ground: ground.sand,
    things: () =>
      Object.keys(assetCatalogue.props).map((name) => ({
        name,
        draw: () => paintProp(name, 0, 0, { extent: name === 'parada' ? [34, 14] : undefined }),
      })),
  },
  scenes: {
    w: 140,
    h: 120,
    below: 0,
    ground: ground.sand,
    things: () => [
      inLot(lot('cathedral', 56, 62)),
      inLot(lot('civic', 28, 32)),
      inLot(lot('school', 62, 54)),
      inLot(lot('kinder', 40, 30)),
      inLot(lot('campus', 66, 40)),
      inLot(lot('fuel', 26, 23)),
      inLot(lot('park', 60, 48, { kiosco: true }), 'kiosco'),
      inLot(lot('park', 66, 40), 'parkRiver'),
      inLot(lot('park', 60, 48)),
      inLot(lot('patio', 30, 26)),
      inLot(lot('park', 50, 40), 'fountain'),
      { name: 'pool', draw: () => drawPool(0, 0, 0, 0.8) },
      ...[true, false].map((store) => ({
        name: store ? 'lote: store' : 'lote: billboard',
        draw: () => paintSceneAt('lote', 0, 0, { store, label: 'COPALUZ', tone: '#2f7fb0' }),
      })),
      { name: 'greenSpace', draw: () => drawGreenSpace(landmark('x'), 116, 90, { pitch: true }) },
      ...placed.map(aboutCentre),
    ],
  },
  figures: { w: 44, h: 34, below: 6, ground: ground.sand, things: figures },
  vehicles: {
    w: 44,
    h: 30,
    below: 0,
    ground: ground.street,
    things: () =>
      Object.entries(VEHICLES).map(([name, vehicle]) => ({ name, draw: () => paintVehicleBody(drawing.currentContext, name, vehicle) })),
  },
})

// Plates: the boxes that names and things take on the screen. They tell whether a name would cover something.
import { cameraRotation } from '../view.ts'

/** A box that is level on the screen, even on a turned map. (u, v) is its middle and (hw, hh) half its size, in world px. */
export interface Plate {
  u: number
  v: number
  hw: number
  hh: number
}

/** The plate whose middle lies `down` px below a point of the world. */
export const plateAt = (x: number, y: number, hw: number, hh: number, down = 0): Plate =>
  placePlate({ u: 0, v: 0, hw, hh }, x, y, hw, hh, down)

/** Moves an existing plate to a point of the world, so that moving things don't make new ones. */
export function placePlate(plate: Plate, x: number, y: number, hw: number, hh: number, down: number): Plate {
  const c = Math.cos(cameraRotation())
  const s = Math.sin(cameraRotation())
  plate.u = x * c - y * s
  plate.v = x * s + y * c + down
  plate.hw = hw
  plate.hh = hh
  return plate
}

/** The width of every letter of the font, as a multiple of the font's size. */
const LETTER = 0.6

export const widthOfPill = (text: string, size: number) => text.length * LETTER * size + size

/** The plate of a name in a pill, whose text lies `down` px below the point. */
export function pillPlate(x: number, y: number, text: string, size = 10, down = 0): Plate {
  const height = size + 4
  return plateAt(x, y, widthOfPill(text, size) / 2, height / 2, down - 0.14 * height)
}

const GAP_PX = 3

export const meet = (a: Plate, b: Plate) => Math.abs(a.u - b.u) < a.hw + b.hw + GAP_PX && Math.abs(a.v - b.v) < a.hh + b.hh + GAP_PX

/** The side of the squares. No plate may be larger. */
const CELL_PX = 256

/** The plates by the square that holds their middle. */
export type PlateMap = Map<number, Plate[]>

const cellAt = (u: number, v: number) => Math.floor(u / CELL_PX) * 65536 + Math.floor(v / CELL_PX)

export function addPlate(map: PlateMap, plate: Plate) {
  const cell = cellAt(plate.u, plate.v)
  const plates = map.get(cell)
  if (plates) plates.push(plate)
  else map.set(cell, [plate])
}

/** Whether the plate would cover one of the map's. */
export function meetsPlate(map: PlateMap, plate: Plate): boolean {
  for (let du = -CELL_PX; du <= CELL_PX; du += CELL_PX) {
    for (let dv = -CELL_PX; dv <= CELL_PX; dv += CELL_PX) {
      const plates = map.get(cellAt(plate.u + du, plate.v + dv))
      if (plates?.some((other) => meet(plate, other))) return true
    }
  }
  return false
}

// Where names lie on the screen, so that none covers another. The map may be turned; names stay level.
import { cameraRotation } from '../view.ts'

/** A box in world px along the screen's sides, by its middle and half its size. */
export interface Plate {
  u: number
  v: number
  hw: number
  hh: number
}

/** `down` px below a point of the world. */
export function plateAt(x: number, y: number, hw: number, hh: number, down = 0): Plate {
  const c = Math.cos(cameraRotation())
  const s = Math.sin(cameraRotation())
  return { u: x * c - y * s, v: x * s + y * c + down, hw, hh }
}

/** All letters of the font are that wide, in multiples of its size. */
const LETTER = 0.6

/** A pill's text is written `down` px below the point. */
export function pillPlate(x: number, y: number, text: string, size = 10, down = 0): Plate {
  const height = size + 4
  return plateAt(x, y, (text.length * LETTER * size + size) / 2, height / 2, down - 0.14 * height)
}

const GAP_PX = 3

const meet = (a: Plate, b: Plate) => Math.abs(a.u - b.u) < a.hw + b.hw + GAP_PX && Math.abs(a.v - b.v) < a.hh + b.hh + GAP_PX

/** Longer than any plate. */
const CELL_PX = 256

/** Plates by the square that holds their middle. */
export type PlateMap = Map<number, Plate[]>

const cellAt = (u: number, v: number) => Math.floor(u / CELL_PX) * 65536 + Math.floor(v / CELL_PX)

export function addPlate(map: PlateMap, plate: Plate) {
  const cell = cellAt(plate.u, plate.v)
  const plates = map.get(cell)
  if (plates) plates.push(plate)
  else map.set(cell, [plate])
}

/** Whether a plate of the map lies in the way. */
export function meetsPlate(map: PlateMap, plate: Plate): boolean {
  for (let du = -CELL_PX; du <= CELL_PX; du += CELL_PX) {
    for (let dv = -CELL_PX; dv <= CELL_PX; dv += CELL_PX) {
      const plates = map.get(cellAt(plate.u + du, plate.v + dv))
      if (plates?.some((other) => meet(plate, other))) return true
    }
  }
  return false
}

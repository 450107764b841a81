// Outlines as text: each corner is stored as the step from the one before it, in short digits that compress well.
import type { FlatPoints } from './tileTypes.ts'

// A number's last digit lies between "(" and "[", the digits before it between "a" and "~". None of these characters has to
// be escaped in a JSON text or a script.
const LAST = 40
const LASTS = 52
const MORE = 97
const MORES = 30
const BETWEEN = ' '

function digitsOf(value: number): string {
  let left = value < 0 ? -2 * value - 1 : 2 * value
  let text = ''
  while (left >= LASTS) {
    left -= LASTS
    text += String.fromCharCode(MORE + (left % MORES))
    left = Math.floor(left / MORES)
  }
  return text + String.fromCharCode(LAST + left)
}

/** All coordinates have to be multiples of `unit`. */
export function encodeRings(rings: readonly FlatPoints[], unit: number): string {
  let first = [0, 0]
  return rings
    .map((ring) => {
      const before = first
      first = ring
      return ring
        .map((value, i) => {
          if (value % unit) throw new Error(`the outline's coordinate ${value} is no multiple of ${unit}`)
          const from = i < 2 ? before[i] : ring[i - 2]
          return digitsOf((value - from) / unit)
        })
        .join('')
    })
    .join(BETWEEN)
}

export function decodeRings(text: string, unit: number): FlatPoints[] {
  if (!text) return []
  const rings: FlatPoints[] = [[]]
  let ring = rings[0]
  // The corner before this one. A ring's first corner is a step from the first corner of the ring before it.
  let [x, y] = [0, 0]
  let value = 0
  let place = 1
  for (let i = 0; i < text.length; i++) {
    const code = text.charCodeAt(i)
    if (code >= MORE) {
      value += place * (code - MORE + LASTS)
      place *= MORES
    } else if (code >= LAST) {
      value += place * (code - LAST)
      const by = (value % 2 ? -(value + 1) / 2 : value / 2) * unit
      if (ring.length % 2) ring.push((y += by))
      else ring.push((x += by))
      value = 0
      place = 1
    } else {
      ;[x, y] = ring
      ring = []
      rings.push(ring)
    }
  }
  return rings
}

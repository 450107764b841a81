// Reads, mixes and writes colours as texts. The input isn't checked, since it only comes from our own palettes.
import { clamp01 } from '../../basics/clamp.ts'

type Rgb = readonly number[]

export function toRgba(channels: Rgb | string, alpha: number): string {
  const a = Number.isFinite(alpha) ? clamp01(alpha) : 0
  return `rgba(${typeof channels === 'string' ? channels : channels.join(',')},${a})`
}

export function parseHex(text: string): [number, number, number] {
  const n = Number.parseInt(text.slice(1), 16)
  if (text.length === 4) return [((n >> 8) & 15) * 17, ((n >> 4) & 15) * 17, (n & 15) * 17]
  return [(n >> 16) & 255, (n >> 8) & 255, n & 255]
}

export function parseRgb(text: string): [number, number, number, number] {
  const [r, g, b, a = 1] = text
    .slice(text.indexOf('(') + 1, -1)
    .split(',')
    .map(Number)
  return [r, g, b, a]
}

export function lerpColor(a: string, b: string, t: number): string {
  if (a === b) return a
  const mix = (from: number, to: number) => from + (to - from) * t
  if (a.startsWith('rgb') || b.startsWith('rgb')) {
    const read = (text: string) => (text.startsWith('rgb') ? parseRgb(text) : [...parseHex(text), 1])
    const from = read(a)
    const to = read(b)
    const [r, g, blue] = from.map((value, i) => Math.round(mix(value, to[i])))
    return `rgba(${r},${g},${blue},${mix(from[3], to[3]).toFixed(3)})`
  }
  const from = parseHex(a)
  const to = parseHex(b)
  return `#${from.map((value, i) => Math.round(mix(value, to[i])).toString(16).padStart(2, '0')).join('')}`
}

// A picture that can be drawn on and written as a PNG file: enough for maps, and nothing to install.
import { crc32, deflateSync } from 'node:zlib'
import { eachSpanOn } from './raster.ts'

export type Ink = readonly [red: number, green: number, blue: number]

export interface Picture {
  width: number
  height: number
  pixels: Uint8Array
}

export const makePicture = (width: number, height: number): Picture => ({ width, height, pixels: new Uint8Array(width * height * 3) })

export function dot({ width, height, pixels }: Picture, x: number, y: number, ink: Ink, alpha = 1) {
  x = Math.floor(x)
  y = Math.floor(y)
  if (x < 0 || y < 0 || x >= width || y >= height) return
  const at = (y * width + x) * 3
  for (let i = 0; i < 3; i++) pixels[at + i] += (ink[i] - pixels[at + i]) * alpha
}

export function disc(picture: Picture, x: number, y: number, r: number, ink: Ink, alpha = 1) {
  for (let dy = -Math.ceil(r); dy <= r; dy++) {
    for (let dx = -Math.ceil(r); dx <= r; dx++) if (dx * dx + dy * dy <= r * r) dot(picture, x + dx, y + dy, ink, alpha)
  }
}

export function line(picture: Picture, x0: number, y0: number, x1: number, y1: number, ink: Ink, dash = 0) {
  const steps = Math.ceil(Math.max(Math.abs(x1 - x0), Math.abs(y1 - y0), 1))
  // Lines that never meet the picture would cost as much as those that do.
  if (Math.max(x0, x1) < 0 || Math.max(y0, y1) < 0 || Math.min(x0, x1) > picture.width || Math.min(y0, y1) > picture.height) return
  for (let i = 0; i <= steps; i++) {
    if (!dash || i % (2 * dash) < dash) dot(picture, x0 + ((x1 - x0) * i) / steps, y0 + ((y1 - y0) * i) / steps, ink)
  }
}

export function polygon(picture: Picture, pts: number[], ink: Ink) {
  eachSpanOn([pts], 1, picture.width, picture.height, (y, from, to) => {
    for (let x = from; x < to; x++) dot(picture, x, y, ink)
  })
}

// Letters of 3 × 5 dots, a row in three bits, from the top.
const letters = Object.fromEntries(
  `A25755 B65656 C34443 D65556 E74647 F74644 G34553 H55755 I72227 J11152 K55655 L44447 M57755 N65555 O25552 P65644 Q25573 R65655
   S34216 T72222 U55557 V55522 W55775 X55255 Y55222 Z71247 025552 126227 261247 361216 455711 574616 634652 771122 825252 925316
   .00002 -00700 _00007 /11244 ·00200 :02020`
    .trim()
    .split(/\s+/)
    .map((glyph) => [glyph[0], [...glyph.slice(1)].map(Number)]),
)

const LETTER_PX = 2
export const textWidth = (text: string) => text.length * 4 * LETTER_PX

export function write(picture: Picture, text: string, x: number, y: number, ink: Ink, paper?: Ink) {
  const plain = text.normalize('NFD').replace(/\p{M}/gu, '').toUpperCase()
  const height = 5 * LETTER_PX
  if (paper) {
    for (let dy = -2; dy < height + 2; dy++) for (let dx = -2; dx < textWidth(plain); dx++) dot(picture, x + dx, y + dy, paper, 0.75)
  }
  for (const [i, letter] of [...plain].entries()) {
    const rows = letters[letter] ?? []
    for (let dot3 = 0; dot3 < rows.length * 3; dot3++) {
      if (!(rows[Math.floor(dot3 / 3)] & (4 >> (dot3 % 3)))) continue
      const left = x + (i * 4 + (dot3 % 3)) * LETTER_PX
      const top = y + Math.floor(dot3 / 3) * LETTER_PX
      for (let k = 0; k < LETTER_PX * LETTER_PX; k++) dot(picture, left + (k % LETTER_PX), top + Math.floor(k / LETTER_PX), ink)
    }
  }
}

function chunk(type: string, data: Uint8Array): Buffer {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data])
  const framed = Buffer.alloc(body.length + 8)
  framed.writeUInt32BE(data.length, 0)
  body.copy(framed, 4)
  framed.writeUInt32BE(crc32(body), body.length + 4)
  return framed
}

export function encodePng({ width, height, pixels }: Picture): Buffer {
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  header.set([8, 2], 8)
  // Every row begins with the number of its filter, here always none.
  const rows = Buffer.alloc(height * (width * 3 + 1))
  for (let y = 0; y < height; y++) rows.set(pixels.subarray(y * width * 3, (y + 1) * width * 3), y * (width * 3 + 1) + 1)
  return Buffer.concat([
    Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows, { level: 6 })),
    chunk('IEND', new Uint8Array()),
  ])
}

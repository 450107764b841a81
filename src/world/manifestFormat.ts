// The manifest's codec: the world builder encodes, the game decodes. Outlines are stored as texts, and whatever can be
// worked out from them isn't stored. That more than halves the largest file that the first start loads.
import { layBlock } from './blocks.ts'
import { type LotFacts, layLot, layYard, type YardKind, yardFrame, yardKindOf, yardKinds } from './lots.ts'
import type { Manifest, Parcel } from './manifestTypes.ts'
import { decodeRings, encodeRings } from './ringText.ts'
import type { FlatPoints } from './tileTypes.ts'

const COASTS = ['beaches', 'waters', 'landPolys'] as const

export interface ManifestFile extends Omit<Manifest, (typeof COASTS)[number] | 'parcels' | 'cuadras'> {
  beaches: string
  waters: string
  landPolys: string
  parcels: {
    outlines: string
    lots: Omit<LotFacts, 'poly'>[]
    /** For each yard the two corners of its frame, then its outline. */
    yards: Record<YardKind, string>
  }
  /** The kind of wood on each wooded block, by the block's number. */
  cuadras: { outlines: string; woods: Record<number, string> }
}

function factsOf(parcel: Parcel): Omit<LotFacts, 'poly'> {
  const { poly, cx, cy, x0, y0, x1, y1, slot, ang, osmId, hw, hh, ...facts } = parcel
  return parcel.whole ? { ...facts, cx, cy } : facts
}

const polysOf = (records: readonly { poly: FlatPoints }[]) => records.map(({ poly }) => poly)

export function encodeManifest(manifest: Manifest): ManifestFile {
  const { cell } = manifest.meta
  const { beaches = [], waters = [], landPolys = [], parcels = [], cuadras = [] } = manifest
  const lots = parcels.filter((parcel) => !yardKindOf(parcel))
  const yards = yardKinds.map((kind) => {
    const outlines = parcels.filter((parcel) => yardKindOf(parcel) === kind).map((yard) => [...yardFrame(yard), ...yard.poly])
    return [kind, encodeRings(outlines, cell)]
  })
  return {
    ...manifest,
    beaches: encodeRings(beaches, cell),
    waters: encodeRings(waters, cell),
    landPolys: encodeRings(landPolys, cell),
    parcels: { outlines: encodeRings(polysOf(lots), 1), lots: lots.map(factsOf), yards: Object.fromEntries(yards) },
    cuadras: {
      outlines: encodeRings(polysOf(cuadras), cell),
      woods: Object.fromEntries(cuadras.flatMap(({ wood }, i) => (wood ? [[i, wood]] : []))),
    },
  }
}

export function decodeManifest(file: ManifestFile): Manifest {
  const { cell } = file.meta
  const { outlines, lots, yards } = file.parcels
  const polys = decodeRings(outlines, 1)
  return {
    ...file,
    beaches: decodeRings(file.beaches, cell),
    waters: decodeRings(file.waters, cell),
    landPolys: decodeRings(file.landPolys, cell),
    // Yards are drawn before the other lots. Each lot is drawn a little beyond its outline, and no lawn may cover a pitch's lines.
    parcels: [
      ...yardKinds.flatMap((kind) => decodeRings(yards[kind], cell).map((pts) => layYard(kind, pts, pts.slice(4)))),
      ...lots.map((facts, i) => layLot({ ...facts, poly: polys[i] })),
    ],
    cuadras: decodeRings(file.cuadras.outlines, cell).map((poly, i) => layBlock(i, poly, file.cuadras.woods[i], cell)),
  }
}

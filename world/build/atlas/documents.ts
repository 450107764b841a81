// The atlas's documents, for things that aren't lines: one for each section of the game's manifest.
import { attractions } from '../../atlas/manifest/attractions.ts'
import { balneario } from '../../atlas/manifest/balneario.ts'
import { bridge } from '../../atlas/manifest/bridge.ts'
import { customers } from '../../atlas/manifest/customers.ts'
import { districts } from '../../atlas/manifest/districts.ts'
import { estuary } from '../../atlas/manifest/estuary.ts'
import { ferries } from '../../atlas/manifest/ferries.ts'
import { hills } from '../../atlas/manifest/hills.ts'
import { kiosks } from '../../atlas/manifest/kiosks.ts'
import { landmarks } from '../../atlas/manifest/landmarks.ts'
import { meta } from '../../atlas/manifest/meta.ts'
import { piers } from '../../atlas/manifest/piers.ts'
import { stadiums } from '../../atlas/manifest/stadiums.ts'
import { stages } from '../../atlas/manifest/stages.ts'
import { surfaceStyles } from '../../atlas/manifest/surfaceStyles.ts'

export const documents = {
  attractions,
  balneario,
  bridge,
  customers,
  districts,
  estuary,
  ferries,
  hills,
  kiosks,
  landmarks,
  meta,
  piers,
  stadiums,
  stages,
  surfaceStyles,
}
export type Documents = typeof documents

// The composed scenes by name.
import { cathedral, civicBuilding, fuel, school } from './scenes/buildings.ts'
import { garden, kiosco, parkRiver, patio } from './scenes/gardens.ts'
import { fountain, greenSpace, marinePark, pool, stadium } from './scenes/grounds.ts'
import { faro } from './scenes/lighthouse.ts'
import { lote } from './scenes/lote.ts'

export const scenes = {
  faro,
  greenSpace,
  fountain,
  pool,
  stadium,
  marinePark,
  cathedral,
  civicBuilding,
  school,
  garden,
  fuel,
  kiosco,
  parkRiver,
  patio,
  lote,
}

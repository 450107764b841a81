// Finds ids that the documents use twice, and names of things that don't exist.
import { feriaCatalog } from '../../../src/assets/feriaCatalog.ts'
import { products } from '../../../src/assets/products.ts'
import { weathers } from '../../../src/assets/weathers.ts'
import type { Documents } from './documents.ts'

interface Named {
  id: string
}

const idsOf = (records: readonly Named[]) => records.map(({ id }) => id)

export function nameFaults(documents: Documents): string[] {
  const { attractions, customers, districts, ferries, kiosks, landmarks, piers, stadiums, stages } = documents
  const faults: string[] = []
  const tell = (document: string, reason: string) => faults.push(`world/atlas/manifest/${document}.ts: ${reason}`)

  // The game finds kiosks among its landmarks.
  const lists = { attractions, customers, districts, ferries, landmarks, kiosks: [...landmarks, ...kiosks], piers, stadiums, stages }
  for (const [document, records] of Object.entries(lists)) {
    const ids = idsOf(records)
    for (const id of new Set(ids.filter((id, i) => ids.indexOf(id) < i))) tell(document, `the id "${id}" stands there already`)
  }

  const there = {
    attraction: Object.keys(feriaCatalog),
    customer: idsOf(customers),
    district: idsOf(districts),
    ferry: idsOf(ferries),
    food: Object.keys(feriaCatalog.chinamo.foods),
    kiosk: idsOf(kiosks),
    landmark: idsOf(landmarks),
    product: Object.keys(products),
    stage: idsOf(stages),
    weather: weathers as readonly string[],
  }
  const has = (document: string, { id }: Named, kind: keyof typeof there, ...names: (string | null | undefined)[]) => {
    for (const name of names)
      if (name && !there[kind].includes(name)) tell(document, `"${id}" names the ${kind} "${name}", not one of ${there[kind].join(', ')}`)
  }
  for (const landmark of landmarks) has('landmarks', landmark, 'district', landmark.district)
  for (const stadium of stadiums) has('stadiums', stadium, 'landmark', stadium.id)
  for (const kiosk of kiosks) {
    has('kiosks', kiosk, 'district', kiosk.district)
    has('kiosks', kiosk, 'product', kiosk.product)
  }
  for (const customer of customers) {
    has('customers', customer, 'district', customer.district)
    has('customers', customer, 'product', customer.product)
  }
  for (const stage of stages) {
    has('stages', stage, 'district', stage.district, stage.unlock)
    has('stages', stage, 'kiosk', ...stage.kiosks)
    has('stages', stage, 'customer', ...stage.customers)
    has('stages', stage, 'ferry', stage.ferry)
    has('stages', stage, 'stage', stage.after)
    has('stages', stage, 'weather', stage.weather)
  }
  for (const attraction of attractions) {
    has('attractions', attraction, 'attraction', attraction.kind)
    has('attractions', attraction, 'food', attraction.food)
  }
  return faults
}

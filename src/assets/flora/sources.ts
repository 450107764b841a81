// The sources of the species and mixes. Kew's pages are found by the scientific name.
interface Source {
  readonly title: string
  readonly scope: string
  readonly url?: string
}

const kew = (name: string): Source => ({
  title: `Plants of the World Online: ${name}`,
  scope: 'Accepted name and native range.',
  url: `https://powo.science.kew.org/results?q=${encodeURIComponent(name)}`,
})

export const sources: Readonly<Record<string, Source>> = {
  urban_velamar_2025: { title: 'Trees of the town, 2025', scope: 'What stands in the streets and parks of the old town.' },
  chacarita_mangrove_2024: { title: 'Mangroves of Chacarita, 2024', scope: 'Species along the channels of the estuary.' },
  morales_mangrove_2025: { title: 'Mangroves of the Morales estuary, 2025', scope: 'Species of the outer and inner mangrove.' },
  sinac_dry_forest: { title: 'Dry forest', scope: 'Trees of the dry forest in the conservation areas.', url: 'https://www.sinac.go.cr' },
  miramar_transition: { title: 'Forest above Miramar', scope: 'Trees between the dry and the moist forest.' },
  tivives_coastal_dry_forest_2018: { title: 'Coastal dry forest of Tivives, 2018', scope: 'Trees of the dry forest by the sea.' },
  mata_limon_mangrove_2022: { title: 'Mangroves of Mata de Limón, 2022', scope: 'Species of the southern estuary.' },
  kew_terminalia: kew('Terminalia catappa'),
  kew_cedrela: kew('Cedrela odorata'),
  kew_guanacaste: kew('Enterolobium cyclocarpum'),
  kew_corteza: kew('Handroanthus ochraceus'),
  kew_roble: kew('Tabebuia rosea'),
  kew_indio: kew('Bursera simaruba'),
  kew_tempisque: kew('Sideroxylon capiri'),
  kew_madrono: kew('Calycophyllum candidissimum'),
  kew_cassia: kew('Cassia fistula'),
  kew_licuala: kew('Licuala grandis'),
}

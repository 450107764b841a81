import type { Pier } from '../../../src/world/manifestTypes.ts'

export const piers: Pier[] = [
  { id: 'muelle_nacional', name: 'Muelle Nacional', pts: [24523, 15910, 24523, 16540], w: 40, style: 'concrete', surface: 'bridge', seaEnd: 'last' },
  { id: 'muelle_pitahaya', name: 'Muelle de Pitahaya', pts: [24644, 14254, 24644, 13994], w: 40, style: 'concrete', surface: 'bridge', seaEnd: 'last' },
  { id: 'calle_muelle_pitahaya', name: 'Calle del Muelle de Pitahaya', pts: [24644, 14495, 24644, 14254], w: 40, style: 'calzada', surface: 'road', seaEnd: null },
  { id: 'muelle_faro', name: 'Muelle del Faro', pts: [18924, 15504, 18784, 15644], w: 40, style: 'timber', surface: 'bridge', seaEnd: 'last' },
  { id: 'ramp_paquera', name: 'Rampa Ferry a Tambor', pts: [19644, 14956, 19650, 14958], w: 40, style: 'apron', surface: 'road', seaEnd: null },
  { id: 'ramp_naranjo', name: 'Rampa Ferry a Playa Naranjo', pts: [19592, 15027, 19622, 15018], w: 40, style: 'apron', surface: 'road', seaEnd: null },
  { id: 'ramp_pitahaya_landing', name: 'Lancha a Pitahaya — landing', pts: [25062, 1902, 25058, 1902], w: 34, style: 'apron', surface: 'road', seaEnd: null },
  { id: 'bajada_muelle_este', name: 'Bajada Muelle Este', pts: [24614, 15898, 24578, 15886], w: 34, style: 'malecon', surface: 'road', seaEnd: null },
  { id: 'bajada_caldera_playa', name: 'Bajada Playa Caldera', pts: [57710, 28698, 57710, 28634], w: 30, style: 'malecon', surface: 'road', seaEnd: null },
  { id: 'bajada_tivives', name: 'Bajada Tivives', pts: [60758, 48338, 60790, 48238], w: 30, style: 'malecon', surface: 'road', seaEnd: null },
]

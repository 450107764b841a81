import type { District } from '../../../src/world/manifestTypes.ts'

export const districts: District[] = [
  { id: 'faro', name: 'EL FARO', short: 'Faro', tone: '#f4d77a', x0: 0, x1: 19499, y0: 0, y1: 49780, poly: [0, 0, 19499, 0, 19499, 49780, 0, 49780] },
  { id: 'carmen', name: 'CARMEN', short: 'Carmen', tone: '#e0b478', x0: 19499, x1: 21861, y0: 0, y1: 49780, poly: [19499, 0, 21861, 0, 21861, 49780, 19499, 49780] },
  { id: 'paseo', name: 'PASEO DE LOS TURISTAS', short: 'Paseo', tone: '#f0a37a', x0: 21861, x1: 24440, y0: 0, y1: 49780, poly: [21861, 0, 24440, 0, 24440, 49780, 21861, 49780] },
  { id: 'centro', name: 'CENTRO VELAMAR', short: 'Centro', tone: '#e6c388', x0: 24440, x1: 25237, y0: 0, y1: 49780, poly: [24440, 0, 25237, 0, 25237, 49780, 24440, 49780] },
  { id: 'playitas', name: 'BARRIO LAS PLAYITAS', short: 'Playitas', tone: '#caa089', x0: 25237, x1: 26298, y0: 0, y1: 49780, poly: [25237, 0, 26298, 0, 26298, 49780, 25237, 49780] },
  { id: 'cocal', name: 'BARRIO EL COCAL', short: 'Cocal', tone: '#a8b88a', x0: 26298, x1: 34999, y0: 0, y1: 49780, poly: [26298, 0, 34999, 0, 34999, 49780, 26298, 49780] },
  { id: 'mata', name: 'MATA DE LIMÓN', short: 'Mata Limón', tone: '#a0c894', x0: 34999, x1: 57025, y0: 0, y1: 49780, poly: [34999, 0, 57025, 0, 57025, 49780, 34999, 49780] },
  { id: 'caldera', name: 'CALDERA BULEVAR', short: 'Caldera', tone: '#9bc4d4', x0: 57025, x1: 79400, y0: 0, y1: 49780, poly: [57025, 0, 79400, 0, 79400, 49780, 57025, 49780] },
  { id: 'chacarita', name: 'CHACARITA', short: 'Chacarita', tone: '#b0b483', x0: 35802, x1: 44573, y0: 10834, y1: 17467, poly: [35802, 10834, 44573, 10834, 44573, 17467, 35802, 17467] },
  { id: 'elroble', name: 'EL ROBLE', short: 'El Roble', tone: '#9ec4a0', x0: 45121, x1: 53619, y0: 10828, y1: 17190, poly: [45121, 10828, 53619, 10828, 53619, 17190, 45121, 17190] },
  { id: 'barranca', name: 'BARRANCA', short: 'Barranca', tone: '#c7b98a', x0: 53628, x1: 61567, y0: 9180, y1: 19018, poly: [53628, 9180, 61567, 9180, 61567, 19018, 53628, 19018] },
  { id: 'esparza', name: 'ESPARZA', short: 'Esparza', tone: '#d6a97e', x0: 64317, x1: 75820, y0: 5574, y1: 15701, poly: [64317, 5574, 75820, 5574, 75820, 15701, 64317, 15701] },
]

import type { Kiosk } from '../../build/town/kiosks.ts'

export const kiosks: Kiosk[] = [
  { id: 'kios_faro', name: 'Copaluz La Punta', x: 18805, y: 15623, district: 'faro', product: 'copaluz', spawn: [18868, 15560] },
  { id: 'kios_paseo1', name: 'Kiosco Doña Lela', x: 24182, y: 15886, district: 'paseo', product: 'copaluz', way: [24182, 15881, 24330, 15880] },
  { id: 'kios_paseo2', name: 'Vigorón El Mariachi', x: 24330, y: 15886, district: 'paseo', product: 'vigoron', way: [24330, 15880, 24446, 15848] },
  { id: 'kios_centro', name: 'El Cevichito', x: 23890, y: 15550, district: 'centro', product: 'ceviche' },
  { id: 'kios_play', name: 'Kiosco Playitas', x: 26050, y: 14870, district: 'playitas', product: 'papicarne' },
  { id: 'kios_cocal', name: 'Pata Larga', x: 33910, y: 14050, district: 'cocal', product: 'vigoron', way: [33910, 14022, 33908, 14124] },
  { id: 'kios_cocal2', name: 'Soda Ruta 17', x: 29310, y: 14050, district: 'cocal', product: 'papicarne' },
  { id: 'kios_mata', name: 'Kiosco Mata de Limón', x: 58034, y: 30458, district: 'mata', product: 'mariscada' },
  { id: 'kios_caldera', name: 'Soda del Puerto', x: 56650, y: 30250, district: 'caldera', product: 'copaluz' },
  { id: 'kios_chac', name: 'Soda Chacarita', x: 40010, y: 14090, district: 'chacarita', product: 'papicarne' },
  { id: 'kios_roble', name: 'Soda El Taxista', x: 49890, y: 16330, district: 'elroble', product: 'papicarne' },
  { id: 'kios_barr', name: 'Kiosco Barranca', x: 54750, y: 11270, district: 'barranca', product: 'papicarne' },
  { id: 'kios_esp', name: 'Soda Torrejas', x: 69570, y: 11590, district: 'esparza', product: 'papicarne' },
  { id: 'kios_esp2', name: 'Restaurante Tabaris', x: 69710, y: 10330, district: 'esparza', product: 'mariscada' },
  { id: 'kios_barr2', name: 'Pollos Jefry', x: 55370, y: 13390, district: 'barranca', product: 'papicarne' },
  { id: 'kios_roble2', name: 'La Sirena', x: 50130, y: 17570, district: 'elroble', product: 'mariscada' },
  { id: 'kios_cald2', name: 'Soda El Bus Buru', x: 57150, y: 31570, district: 'caldera', product: 'papicarne' },
]

import type { Attraction } from '../../../src/world/manifestTypes.ts'

export const attractions: Attraction[] = [
  { id: 'rueda', name: 'La Rueda de Chicago', kind: 'rueda', x: 20624, y: 16022, r: 22 },
  { id: 'pulpo', name: 'El Pulpo', kind: 'pulpo', x: 20712, y: 16003, r: 19 },
  { id: 'martillo', name: 'El Martillo', kind: 'martillo', x: 20807, y: 15986, r: 17 },
  { id: 'sillas', name: 'Las Sillas Voladoras', kind: 'sillas', x: 20896, y: 15974, r: 17 },
  { id: 'terror', name: 'La Casa del Terror', kind: 'terror', x: 20991, y: 15959, r: 18 },
  { id: 'carrusel', name: 'El Carrusel', kind: 'carrusel', x: 21082, y: 15946, r: 17 },
  { id: 'tagada', name: 'La Tagada', kind: 'tagada', x: 20660, y: 16079, r: 19 },
  { id: 'chocones', name: 'Los Chocones', kind: 'chocones', x: 20755, y: 16065, r: 21 },
  { id: 'barco', name: 'El Barco Pirata', kind: 'barco', x: 20853, y: 16048, r: 19 },
  { id: 'gusano', name: 'El Gusanito', kind: 'gusano', x: 20942, y: 16035, r: 15 },
  { id: 'argollas', name: 'Tiro al Blanco', kind: 'argollas', x: 21019, y: 16023, r: 13 },
  { id: 'tombola', name: 'La Tómbola', kind: 'tombola', x: 21088, y: 16012, r: 12 },
  { id: 'chin_canton', name: 'Arroz Cantonés', kind: 'chinamo', x: 20774, y: 16022, r: 14, food: 'canton' },
  { id: 'chin_manzanas', name: 'Manzanas Escarchadas', kind: 'chinamo', x: 20857, y: 16009, r: 14, food: 'manzana' },
  { id: 'chin_churros', name: 'Churros Rellenos', kind: 'chinamo', x: 20940, y: 15995, r: 14, food: 'churro' },
  { id: 'dj_balvoro', name: 'DJ Balvoro', kind: 'dj', x: 20894, y: 16100, r: 20, ang: 1.4114 },
]

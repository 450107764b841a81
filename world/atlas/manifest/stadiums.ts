import type { AtlasStadium } from '../../build/town/landmarks.ts'

export const stadiums: AtlasStadium[] = [
  { id: 'estadio', cx: 22326, cy: 15413, ang: -0.0897, hw: 143.9, hh: 104.8, sport: 'soccer', aceras: true, crowd: [{ type: 'fan' }] },
  { id: 'estadio_playitas', cx: 25446, cy: 14730, ang: -0.1481, hw: 145, hh: 153.1, sport: 'soccer', aceras: true, crowd: [{ type: 'supporter' }, { type: 'mascot', count: 1 }] },
]

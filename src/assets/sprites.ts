import type { Sprite } from './partLanguage.ts'

export const sprites: Readonly<Record<string, Sprite>> = {
  casa_prueba: { src: '/sprites/casa-prueba.png', wM: 6.4, hM: 9.6, anchor: [0.5, 1], placeholder: '#c9bda8' },
}

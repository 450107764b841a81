import { expect, test } from 'vitest'
import { setWorld } from '../../world/current.ts'
import type { EditorContent } from '../../world/manifestTypes.ts'
import type { World } from '../../world/world.ts'
import { boostKinds, paintColors, upgradeLines } from '../data/economy.ts'
import { VEHICLE_PRICES, VEHICLES } from '../data/vehicles.ts'
import { loadProgress } from './progress.ts'
import { applyItemStats, mergeEditorShop, shopItems, shopTabs } from './shop.ts'

const shop: EditorContent['shop'] = {
  tabs: [{ id: 'boats', enabled: false }, { id: 'vehicle-parts', name: 'Partes' }, { label: 'no id' }],
  items: [
    { id: 'exhaust', kind: 'vehicle-part', price: -5, config: { stat: 'top', value: 1.1, appliesTo: 'scooter' } },
    { id: 'tyres', kind: 'upgrade', price: 90, config: { values: [1, 1.05, 1.1], stat: 'grip' } },
    { id: 'trike', kind: 'vehicle', name: 'Triciclo', price: 120, color: '#123456', config: { drawKind: 'bike', top: '150' } },
    { id: 'nitro', kind: 'boost', price: 70, config: { value: 1.5 } },
    { id: 'col_cielo', kind: 'color', price: 10, config: { hex: '#9fd7ef' } },
    { id: 'sticker' },
    { id: 'hidden', kind: 'color', enabled: false },
  ],
}

test("the map editor's goods stand beside the game's own", () => {
  setWorld({ EDITOR_CONTENT: { shop } } as World)
  mergeEditorShop()
  mergeEditorShop()
  expect(shopTabs.map(({ id, enabled }) => `${id} ${enabled}`).join()).toBe(
    'vehicles true,boats false,upgrades true,boosts true,colors true,vehicle-parts true',
  )
  expect(shopItems.map(({ id, tab, price }) => `${id} ${tab} ${price}`)).toEqual([
    'exhaust vehicle-parts 0',
    'tyres upgrades 90',
    'trike vehicles 120',
    'nitro boosts 70',
    'col_cielo colors 10',
    'sticker extras 0',
  ])
  expect(VEHICLES.trike).toMatchObject({ name: 'Triciclo', top: 150, accel: 200, kind: 'bike', color: '#123456', editorItem: 'trike' })
  expect(VEHICLE_PRICES.trike).toBe(120)
  expect(boostKinds.nitro).toMatchObject({ effect: 'turbo', duration: 5, value: 1.5, icon: 'rocket' })
  expect(upgradeLines.tyres).toMatchObject({ prices: [90], levels: [1, 1.05, 1.1] })
  expect(paintColors.at(-1)).toEqual({ id: 'col_cielo', name: 'col_cielo', hex: '#9fd7ef', price: 10 })

  const progress = { ...loadProgress(), ownedItems: ['exhaust'], upgrades: { tyres: 5 } }
  expect(applyItemStats('scooter', VEHICLES.scooter, progress)).toEqual({
    ...VEHICLES.scooter,
    top: VEHICLES.scooter.top * 1.1,
    grip: VEHICLES.scooter.grip * 1.1,
  })
  expect(applyItemStats('bici', VEHICLES.bici, { ...progress, upgrades: {} })).toEqual(VEHICLES.bici)
})

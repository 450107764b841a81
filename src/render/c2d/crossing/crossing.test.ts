import { beforeEach, expect, test } from 'vitest'
import { playIn } from '../../../../test/playRun.ts'
import { type RecordingContext, recordingContext } from '../../../../test/recordingContext.ts'
import { channelOf } from '../../../game/crossing/channel.ts'
import { crossingThings, placeCrossingThings } from '../../../game/crossing/hazards.ts'
import { setTide } from '../../../game/sky/tide.ts'
import { state } from '../../../game/state.ts'
import { drawing } from '../drawing.ts'
import { materials } from '../palettes.ts'
import { drawChannelBuoys } from './buoys.ts'
import { drawHazard } from './hazards.ts'
import { drawSandbank, sandbankInView } from './sandbanks.ts'

const route = [22000, 17000, 36200, 17000]
const lancha = { id: 'lancha', name: 'Lancha', berth: [22000, 17000] as [number, number], ang: 0, oneWay: true, route }
const everywhere = { x0: 0, y0: 0, x1: 80000, y1: 40000 }
const inks = materials.estero.buoy

let recording: RecordingContext

beforeEach(async () => {
  state.weather = 'sunny'
  recording = recordingContext()
  drawing.currentContext = recording.ctx
  await playIn({ ferries: [lancha] }, { loaded: false })
  placeCrossingThings(channelOf('lancha')!)
})

const drawn = (paint: () => void) => {
  recording.clear()
  paint()
  recording.finish()
  return recording.calls.length
}

test('everything in the channel has its picture, and gulls that were met are gone', () => {
  for (const thing of crossingThings) expect(drawn(() => drawHazard(thing, 1)) > 0, thing.kind).toBe(thing.kind !== 'banco')
  const gulls = crossingThings.find(({ kind }) => kind === 'gulls')!
  gulls.taken = true
  expect(drawn(() => drawHazard(gulls, 1))).toBe(0)
})

test('a sandbank rises out of the falling tide', () => {
  const bank = crossingThings.find((thing) => thing.kind === 'banco')!
  const widthAt = (tide: number) => {
    setTide(tide)
    if (!sandbankInView(bank, everywhere)) return 0
    drawn(() => drawSandbank(bank, 0))
    const xs = recording.named('quadraticCurveTo').map(({ args }) => args[0] as number)
    return Math.max(...xs) - Math.min(...xs)
  }
  const widths = [bank.depth, bank.depth - 0.1, bank.depth - 0.26].map(widthAt)
  expect(widths[0]).toBe(0)
  expect(widths[2]).toBeGreaterThan(1.2 * widths[1])
})

test('buoys blink at night, and none stands on dry ground', async () => {
  const lamps = (t: number) => {
    drawn(() => drawChannelBuoys({ x0: 22100, x1: 22200, y0: 16000, y1: 18000 }, t))
    return [inks.red, inks.green].map(({ lamp }) => recording.named('fill').filter(({ fill }) => fill === lamp).length)
  }
  expect(lamps(0)).toEqual([0, 0])
  state.weather = 'night'
  const blinks = Array.from({ length: 20 }, (_, i) => lamps(i * 0.2).join())
  expect(new Set(blinks)).toEqual(new Set(['1,1', '0,0']))
  const ashore = { ...lancha, route: [20800, 15000, 22000, 15000] }
  await playIn({ ferries: [ashore] })
  expect(drawn(() => drawChannelBuoys(everywhere, 0))).toBe(0)
})

import { expect, test } from 'vitest'
import { recordingContext } from '../../../../test/recordingContext.ts'
import { actors, coinPalettes, hull } from '../../../assets/actors.ts'
import type { ActorArt, ActorForm } from '../../../assets/actorTypes.ts'
import { ArtRegistry } from '../../../assets/artRegistry.ts'
import { actorColor, rgbaText } from './actorColor.ts'
import { actorOptions } from './actorOptions.ts'
import { evalAnimations } from './channels.ts'
import { paintCoin } from './coins.ts'
import { type ActorOptions, drawActor, drawForm, resolveActor } from './drawActor.ts'

/** Values that some forms need, and that the crossing and other hosts provide. */
const asked = { radius: 20, worldX: 0, worldY: 0, negW: -5, wingW: 5, angle: 0, width: 19, handleX: 7, melt: 0.5, color: '#123456' }
const colour = /^(#[0-9a-f]{3}|#[0-9a-f]{6}|(rgba?|hsl|oklch)\([\d., %]+\))$/

function draw(name: string, options: ActorOptions) {
  const recording = recordingContext()
  drawActor(recording.ctx, ArtRegistry, name, options)
  recording.finish()
  return recording
}

const looks = Object.entries(ArtRegistry.actors)
  .filter(([name]) => name !== 'car' && name !== 'traffic')
  .flatMap(([name, { poses = {}, variants = {} }]) => [
    { name, look: {} },
    ...Object.keys(poses).map((pose) => ({ name, look: { pose } })),
    ...Object.keys(variants).map((variant) => ({ name, look: { variant } })),
  ])
  .filter(({ name, look }) => name !== 'boat' || 'variant' in look)

test('every actor can be drawn in every pose and variant, in colours that exist, and leaves the pen as it was', () => {
  for (const { name, look } of looks) {
    const { ctx, calls } = draw(name, { ...actorOptions(name, { x: 500, y: 300, ph: 2 }, 1000), ...asked, ...look })
    const inks = calls.flatMap(({ name: call, fill, stroke }) => (call === 'stroke' ? [stroke] : /^fill/.test(call) ? [fill] : []))
    expect(inks.length, name).toBeGreaterThan(0)
    for (const ink of inks) expect(ink, name).toMatch(colour)
    expect([ctx.lineCap, ctx.lineJoin, ctx.textBaseline]).toEqual(['butt', 'miter', 'alphabetic'])
  }
})

test.each(['trainWagon', 'trainSmoke', 'schoolBoat'])('the form %s needs no actor', (form) => {
  const { ctx, named } = recordingContext()
  drawForm(ctx, ArtRegistry, form, asked)
  expect(named('fill').length + named('fillRect').length).toBeGreaterThan(2)
})

const fills = (name: string, options: ActorOptions) => draw(name, options).calls.map(({ fill }) => fill)

test('a figure without a colour of its own wears its hue', () => {
  expect(fills('person', actorOptions('person', { hue: 28 }, 0))).toContain('hsl(28 70% 60%)')
  expect(fills('person', actorOptions('person', { hue: 28, color: '#e85d75' }, 0))).toContain('#e85d75')
})

test('what a figure does chooses its pose', () => {
  const resting = { x: 0, y: 0, moves: 'stand', ang: 1.5 }
  expect(actorOptions('playero', resting, 0)).toMatchObject({ pose: 'stationary', rotation: 1.5 })
  expect(fills('playero', actorOptions('playero', resting, 0))).toContain('hsl(200 72% 62%)')
  expect(actorOptions('jugador', resting, 0).rotation).toBe(0)
  const { bag } = actors.passenger
  expect(fills('passenger', actorOptions('passenger', { moves: 'wait' }, 0))).toContain(bag)
  expect(fills('passenger', actorOptions('passenger', { moves: 'board' }, 0))).not.toContain(bag)
  expect(draw('fan', {}).named('stroke').length).toBe(1)
  expect(draw('walker', {}).named('stroke').length).toBe(0)
})

test('a boat faces its way and brings its own size', () => {
  const hullWidth = (variant: string, scaleX: number) => {
    const { calls } = draw('boat', { variant, scaleX, worldX: 0, worldY: 0 })
    const bow = calls.find(({ name, fill }, i) => name === 'moveTo' && fill !== hull.topsides && calls[i + 1].name === 'quadraticCurveTo')!
    return bow.transform[0] * (bow.args[0] as number)
  }
  expect([hullWidth('panga', 1), hullWidth('ferry', -1)]).toEqual([15, -30])
})

test('a gull beats both wings together', () => {
  const [left, right] = draw('gull', { phase: 1 }).named('quadraticCurveTo')
  expect(left.args).toEqual([-5, right.args[1], -9, 1])
})

test('channels add up their sources and see the channels before them', () => {
  const channels = {
    beat: { wave: 'constant', sources: [{ ref: 'timeMs', scale: 0.004 }, { ref: 'phase' }], amplitude: 0, offset: 3 },
    tooth: { wave: 'saw', source: 'beat', phase: -3.25 },
    hill: { wave: 'triangle', source: 'tooth', rate: 2 },
  } as const
  expect(evalAnimations(channels, { timeMs: 1000, phase: 1 })).toEqual({ timeMs: 1000, phase: 1, beat: 3, tooth: 0.75, hill: 1 })
})

test.each([
  [[70, 60], { hue: 28 }, 'hsl(28 70% 60%)'],
  [[1, 2, 3], {}, 'rgb(1,2,3)'],
  ['@hull.boottop', {}, hull.boottop],
  ['$topsides', {}, hull.topsides],
  [{ model: 'oklch', l: 0.66, c: 0.2, h: [30, 48], at: 'melt' }, { melt: 0.5 }, 'oklch(0.66 0.2 39)'],
  [{ model: 'oklch', l: 0.66, c: 0.2, h: [30, 48], at: 'melt' }, { melt: 3 }, 'oklch(0.66 0.2 48)'],
])('the colour %j with %j is %s', (token, vars, text) => {
  expect(actorColor(ArtRegistry, {}, ArtRegistry.forms.boat, vars, token)).toBe(text)
})

test('flashes write their alpha with two decimals', () => {
  expect(rgbaText([238, 250, 255], 0.3)).toBe('rgba(238,250,255,0.30)')
})

test('slips in the art name what is missing', () => {
  const blob: ActorForm = { parts: [{ shape: 'disc', r: 1, fill: '$nobody' }] }
  const actors: Record<string, ActorArt> = {
    a: { sameAs: 'b' },
    b: { sameAs: 'a' },
    bare: {},
    blob: {},
    dizzy: { form: 'blob', animations: { bob: { wave: 'zigzag' as 'sin' } } },
    odd: { form: 'odd' },
  }
  const registry = { actors, forms: { blob, odd: { parts: [{ shape: 'family', verb: 'toString' }] } as ActorForm } }
  const drawing = (name: string) => () => drawActor(recordingContext().ctx, registry, name, {})
  expect(drawing('constructor')).toThrow('unknown actor "constructor"')
  expect(drawing('a')).toThrow('actor alias cycle at "a"')
  expect(drawing('bare')).toThrow('actor bare names missing form "bare"')
  expect(drawing('blob')).toThrow('actor blob paints form "blob" in "$nobody", which nothing defines')
  expect(drawing('dizzy')).toThrow('unknown actor wave "zigzag"')
  expect(drawing('odd')).toThrow('unknown actor family verb "toString"')
})

test('an alias keeps what it does not change', () => {
  expect(resolveActor(ArtRegistry, 'worker')).toMatchObject({ ...actors.editorNpc, ...actors.worker })
})

test.each([
  [{ silver: true }, 'silver'],
  [{ coinType: 'bonus', silver: true }, 'bonus'],
  [{ coinType: 'constructor' }, 'gold'],
  [{ coinType: 'shadow' }, 'gold'],
])('the coin %j looks like %s', (kind, look) => {
  const { face, r } = coinPalettes[look]
  const { ctx, calls } = recordingContext()
  paintCoin(ctx, { x: 10, y: 20, t: 0, ...kind }, 0)
  const ellipse = calls.filter(({ name }) => name === 'ellipse').at(-1)!
  expect([calls.at(-2)!.name, ellipse.args[3]]).toEqual(['fillText', r])
  expect(calls.filter(({ name, fill }) => name === 'fill' && fill === face).length).toBe(1)
})

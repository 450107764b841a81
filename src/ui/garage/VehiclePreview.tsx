import { useLayoutEffect, useRef } from 'preact/hooks'
import { type RunVehicle, VEHICLES, vehicleMedium } from '../../game/data/vehicles.ts'
import { repaintLost } from '../../render/c2d/keep.ts'
import { paintVehicleBody, traceVehicleSilhouette } from '../../render/c2d/vehicles/body.ts'
import type { Medium } from '../../world/enums.ts'
import { Icon } from '../kit/Icon.tsx'
import { useTranslate } from '../kit/useRefresh.ts'

const bars = [
  { label: 'veh.speed', stat: 'top', tone: 'var(--gold)' },
  { label: 'veh.accel', stat: 'accel', tone: 'var(--coral)' },
  { label: 'veh.grip', stat: 'grip', tone: 'var(--teal)' },
] as const
type Stat = (typeof bars)[number]['stat']

type Range = readonly [low: number, high: number]
const ranges = new Map<string, Range>()

/** The lowest and the highest value of a stat among the vehicles of the medium. */
function statRange(medium: Medium, stat: Stat): Range {
  const key = `${medium}.${stat}`
  const known = ranges.get(key)
  if (known) return known
  const values = Object.keys(VEHICLES)
    .filter((vehicle) => vehicleMedium(vehicle) === medium)
    .map((vehicle) => VEHICLES[vehicle][stat])
  const range = [Math.min(...values), Math.max(...values)] as const
  ranges.set(key, range)
  return range
}

/** The filled share of a stat's bar. Even the weakest vehicle has a short one. */
const statBarFill = ([low, high]: Range, value: number) => 0.15 + (0.85 * (value - low)) / (high - low || 1)

const snowflakes = (melt: number) => (melt <= 0.6 ? 3 : melt <= 0.9 ? 2 : 1)

/** Draws the vehicle on a strip of road, as large as the canvas allows. */
function paint(canvas: HTMLCanvasElement, key: string, vehicle: RunVehicle) {
  const ctx = canvas.getContext('2d')
  // This reads the layout's size, since the card may be scaled on the page.
  const { clientWidth: width, clientHeight: height } = canvas
  if (!ctx || !width) return
  const ratio = Math.min(devicePixelRatio || 1, 2)
  canvas.width = Math.round(width * ratio)
  canvas.height = Math.round(height * ratio)
  ctx.scale(ratio, ratio)

  ctx.fillStyle = '#3c3a44'
  ctx.beginPath()
  ctx.roundRect(0, height * 0.18, width, height * 0.64, 12)
  ctx.fill()
  ctx.setLineDash([10, 12])
  ctx.lineWidth = 2.5
  ctx.strokeStyle = 'rgba(255,255,255,0.35)'
  ctx.beginPath()
  ctx.moveTo(8, height / 2)
  ctx.lineTo(width - 8, height / 2)
  ctx.stroke()
  ctx.setLineDash([])

  const scale = Math.min((0.6 * width) / vehicle.w, (0.6 * height) / vehicle.h)
  ctx.translate(width / 2, height / 2)
  ctx.scale(scale, scale)
  ctx.save()
  ctx.translate(0.6, 0.8)
  traceVehicleSilhouette(ctx, key, vehicle)
  ctx.fillStyle = 'rgba(0,0,0,0.35)'
  ctx.fill()
  ctx.restore()
  paintVehicleBody(ctx, key, vehicle)
}

export function VehiclePreview({ vehKey, color = null }: { vehKey: string; color?: string | null }) {
  const t = useTranslate()
  const canvas = useRef<HTMLCanvasElement>(null)
  const vehicle = Object.hasOwn(VEHICLES, vehKey) ? VEHICLES[vehKey] : null

  useLayoutEffect(() => {
    const surface = canvas.current
    if (!surface || !vehicle) return
    const draw = () => paint(surface, vehKey, color ? { ...vehicle, color } : vehicle)
    draw()
    const watch = new ResizeObserver(draw)
    watch.observe(surface)
    const stopRepaint = repaintLost(surface, draw)
    return () => {
      watch.disconnect()
      stopRepaint()
    }
  }, [vehKey, color, vehicle])

  if (!vehicle) return null
  return (
    <div class="veh-preview">
      <canvas class="veh-canvas" ref={canvas} role="img" aria-label={vehicle.name} />
      <div class="veh-name">{vehicle.name}</div>
      {bars.map(({ label, stat, tone }) => (
        <div class="veh-stat" key={stat}>
          <span>{t(label)}</span>
          <div class="veh-bar">
            <div style={{ width: `${statBarFill(statRange(vehicleMedium(vehKey), stat), vehicle[stat]) * 100}%`, background: tone }} />
          </div>
        </div>
      ))}
      <div class="veh-stat">
        <span>{t('veh.ice')}</span>
        <span class="ice">
          {Array.from({ length: snowflakes(vehicle.melt) }, (_, i) => (
            <Icon name="snow" size={13} key={i} />
          ))}
        </span>
      </div>
    </div>
  )
}

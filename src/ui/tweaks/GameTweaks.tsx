import { useState } from 'preact/hooks'
import { weathers } from '../../assets/weathers.ts'
import { usualVehicle } from '../../game/data/vehicles.ts'
import { Game } from '../../game/run/Game.ts'
import { uiStrings } from '../../i18n/text.ts'
import { TweakRow, TweakSection, TweakSelect } from './controls.tsx'
import { TweaksPanel } from './TweaksPanel.tsx'
import { useFrameStats } from './useFrameStats.ts'
import { useTweaks } from './useTweaks.ts'

/** The values that the controls show at first. The run keeps its own until a control is changed. */
const tweakDefaults = { weather: 'sunny', vehicle: usualVehicle.land }

export function GameTweaks() {
  const [{ weather, vehicle }, setTweak] = useTweaks(tweakDefaults)
  const [open, setOpen] = useState(false)
  const { median, p95, fps } = useFrameStats(open)

  return (
    <TweaksPanel onOpenChange={setOpen}>
      <TweakSection label="Rendimiento">
        <TweakRow label="Cuadro" value={median ? `${median.toFixed(1)} ms · ${fps.toFixed(0)} FPS` : '…'} />
        <TweakRow label="p95" value={median ? `${p95.toFixed(1)} ms` : '…'} />
      </TweakSection>
      <TweakSection label="Mundo">
        <TweakSelect
          label="Clima"
          value={weather}
          options={weathers.map((value) => ({ value, label: uiStrings.es[`weather.${value}`] }))}
          onChange={(value) => {
            setTweak('weather', value)
            Game.setWeather(value)
          }}
        />
      </TweakSection>
      <TweakSection label="Vehículo">
        <TweakSelect
          label="Tipo"
          value={vehicle}
          options={Object.entries(Game.VEHICLES).map(([value, { name }]) => ({ value, label: name }))}
          onChange={(value) => {
            setTweak('vehicle', value)
            Game.setVehicle(value)
          }}
        />
      </TweakSection>
    </TweaksPanel>
  )
}

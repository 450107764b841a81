import { useEffect, useRef, useState } from 'preact/hooks'
import { Game } from '../../game/run/Game.ts'
import { Icon } from '../kit/Icon.tsx'
import { isCoarsePointer } from '../kit/pointer.ts'

export function TouchBrake() {
  const pedal = useRef<HTMLDivElement>(null)
  // This is kept, since the display is rendered many times a second.
  const [byFinger] = useState(isCoarsePointer)
  useEffect(() => Game.attachTouch(pedal.current), [])
  if (!byFinger) return null
  return (
    <div class="touch-controls">
      <div class="pedal brake" ref={pedal}>
        <Icon name="hand" size={30} />
      </div>
    </div>
  )
}

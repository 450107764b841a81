import { useEffect, useRef } from 'preact/hooks'
import { Game } from '../game/Game.ts'
import { picture } from '../render/picture.ts'

/** The one root component: the game canvas, and over it whatever screen is shown. */
export function App() {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    Game.attachCanvas(canvas.current as HTMLCanvasElement, picture)
    // The road until there is a title screen to start from.
    Game.startExplore()
  }, [])
  return <canvas id="game-canvas" ref={canvas} />
}

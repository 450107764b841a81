import { useEffect, useRef } from 'preact/hooks'
import { state } from '../game/state.ts'
import { render } from '../render/c2d/frame.ts'
import { computeView, setupCanvas2D } from '../render/c2d/view.ts'
import { world } from '../world/current.ts'

/** The one root component: the game canvas, and over it whatever screen is shown. */
export function App() {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    setupCanvas2D(canvas.current as HTMLCanvasElement)
    // Stands at the lighthouse until there is an engine to drive.
    Object.assign(state.cam, { x: 19000, y: 15400 })
    const draw = (ms: number) => {
      requestAnimationFrame(draw)
      world?.update(state.cam.x, state.cam.y)
      render(ms / 1000, computeView())
    }
    requestAnimationFrame(draw)
  }, [])
  return <canvas id="game-canvas" ref={canvas} />
}

/** The one root component: the game canvas, and over it whatever screen is shown. */
export function App() {
  return <canvas id="game-canvas" />
}

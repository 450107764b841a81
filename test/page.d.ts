// The globals that tests and tools use on the page of the built game: the game's own, and those that they put there.
import type { Game } from '../src/game/run/Game.ts'
import type { World } from '../src/world/world.ts'

declare global {
  interface Window {
    WORLD2D: World
    Game: typeof Game
    /** Put there by `pageDriver.js`. */
    testClock: {
      realNow(): number
      realFrame(run: FrameRequestCallback): number
      runFrame(perSecond: number): void
      settled(): Promise<void>
      reseed(): void
      advance(seconds: number, perSecond: number): Promise<void>
    }
    /** Put there by `npm run bench`: runs the next frame of a scene. */
    playFrame(): void
    /** Put there by `npm run bench -- --count`. */
    drawingCounter: { on: boolean; calls: number; points: number; copies: Map<object, OffscreenCanvasRenderingContext2D> }
    /** Put there by `npm run art`. */
    artSheets: { kinds: string[]; sheets(kind: string, weather: string, named: boolean): string[] }
  }
}

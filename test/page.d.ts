// What tests and tools find on the page of the built game: the game's own globals, and what they have put there.
import type { Game } from '../src/game/run/Game.ts'
import type { World } from '../src/world/world.ts'

declare global {
  interface Window {
    WORLD2D: World
    Game: typeof Game
    /** Of pageDriver.js. */
    testClock: {
      realNow(): number
      runFrame(perSecond: number): void
      settled(): Promise<void>
      reseed(): void
      advance(seconds: number, perSecond: number): Promise<void>
    }
    /** Of `npm run bench`: the next frame of its scene. */
    playFrame(): void
    /** Of `npm run bench -- --count`. */
    drawingCounter: { on: boolean; calls: number; points: number; copies: Map<object, OffscreenCanvasRenderingContext2D> }
    /** Of `npm run art`. */
    artSheets: { kinds: string[]; sheets(kind: string, weather: string, named: boolean): string[] }
  }
}

import { afterEach, expect, test, vi } from 'vitest'
import { fetchTile } from './fetchTile.ts'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** A site whose answer comes in pieces, `pauseS` seconds apart. Without pieces it never answers. */
function slowSite(pieces: string[], pauseS: number) {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', async (_: string, { signal }: RequestInit) => {
    if (!pieces.length) return new Promise((_, fail) => signal?.addEventListener('abort', () => fail(signal.reason)))
    const left = [...pieces]
    const body = new ReadableStream({
      async pull(out) {
        await new Promise((done) => setTimeout(done, 1000 * pauseS))
        const piece = left.shift()
        if (piece === undefined) out.close()
        else out.enqueue(new TextEncoder().encode(piece))
      },
    })
    return new Response(body)
  })
}

test('a slow tile arrives, however long it takes', async () => {
  slowSite(['{"co', 'ls":', '500}'], 9)
  const tile = fetchTile(10, 7)
  await vi.advanceTimersByTimeAsync(40_000)
  expect(await tile).toEqual({ cols: 500 })
})

test.each([
  ['is never answered', [], 0],
  ['falls silent', ['{"co'], 11],
])('a tile that %s has failed after 10 s', async (_, pieces, pauseS) => {
  slowSite(pieces, pauseS)
  const outcome = fetchTile(10, 7).then(
    () => 'arrived',
    (error) => error.message,
  )
  await vi.advanceTimersByTimeAsync(10_500)
  expect(await Promise.race([outcome, 'still waiting'])).toBe('nothing arrived for 10 s')
})

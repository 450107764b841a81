import type { TileFile } from './tileTypes.ts'

/** A download is given up when nothing has arrived for this long. On a poor line a whole tile may well take longer. */
const SILENCE_MS = 10_000

export async function fetchTile(tc: number, tr: number): Promise<TileFile> {
  const stop = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  const listen = () => {
    clearTimeout(timer)
    timer = setTimeout(() => stop.abort(new Error(`nothing arrived for ${SILENCE_MS / 1000} s`)), SILENCE_MS)
  }
  listen()
  try {
    const answer = await fetch(`/tiles/${tc}_${tr}.json`, { signal: stop.signal })
    if (!answer.ok || !answer.body) throw new Error(`the site answered ${answer.status}`)
    const heard = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
      transform(piece, onward) {
        listen()
        onward.enqueue(piece)
      },
    })
    return await new Response(answer.body.pipeThrough(heard, { signal: stop.signal })).json()
  } finally {
    clearTimeout(timer)
  }
}

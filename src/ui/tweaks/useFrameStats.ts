import { useEffect, useState } from 'preact/hooks'

const idle = { median: 0, p95: 0, fps: 0 }
const KEPT = 120
const FRAMES_PER_FIGURE = 30
/** Longer pauses don't count as frames: the window was hidden, or a breakpoint stopped it. */
const LONGEST_MS = 1000

/** Measures the time between frames in milliseconds, while `on` is true. */
export function useFrameStats(on: boolean) {
  const [stats, setStats] = useState(idle)
  useEffect(() => {
    if (!on) return
    const intervals: number[] = []
    let last = performance.now()
    let frames = 0
    let frame = requestAnimationFrame(function measure(now) {
      frame = requestAnimationFrame(measure)
      const interval = now - last
      last = now
      if (interval > 0 && interval < LONGEST_MS) intervals.push(interval)
      if (intervals.length > KEPT) intervals.shift()
      if (++frames < FRAMES_PER_FIGURE || !intervals.length) return
      frames = 0
      const sorted = [...intervals].sort((a, b) => a - b)
      const median = sorted[Math.floor(sorted.length / 2)]
      setStats({ median, p95: sorted[Math.min(sorted.length - 1, Math.floor(sorted.length * 0.95))], fps: 1000 / median })
    })
    return () => {
      cancelAnimationFrame(frame)
      setStats(idle)
    }
  }, [on])
  return stats
}

import { useEffect, useRef, useState } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { useTranslate } from '../kit/useRefresh.ts'

const LOGO_MS = 2400
const ART_MS = 2600
const FADE_MS = 500
const stages = [LOGO_MS, ART_MS, FADE_MS]
/** The bar is full a moment before the art disappears. */
const barTiming = { animationDuration: `${ART_MS - 350}ms`, animationDelay: '300ms' }

/** Whether the phone is held upright. Changes when it's turned. */
function usePortrait() {
  const [query] = useState(() => matchMedia('(pointer: coarse) and (orientation: portrait)'))
  const [portrait, setPortrait] = useState(query.matches)
  useEffect(() => {
    const turned = () => setPortrait(query.matches)
    query.addEventListener('change', turned)
    return () => query.removeEventListener('change', turned)
  }, [query])
  return portrait
}

/** Faint waves over the whole window. */
function Water() {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    const surface = canvas.current as HTMLCanvasElement
    const ctx = surface.getContext('2d')
    if (!ctx) return
    let frame = requestAnimationFrame(function draw(ts) {
      frame = requestAnimationFrame(draw)
      const { innerWidth: width, innerHeight: height } = window
      if (surface.width !== width || surface.height !== height) Object.assign(surface, { width, height })
      const t = ts * 0.0006
      ctx.clearRect(0, 0, width, height)
      ctx.beginPath()
      for (let y = 8; y < height + 30; y += 34) {
        ctx.moveTo(-12, y)
        for (let x = 0; x < width + 24; x += 24) ctx.lineTo(x, y + 4 * Math.sin(t + 0.03 * x + 0.03 * y))
      }
      ctx.lineWidth = 1.5
      ctx.strokeStyle = 'rgba(255,255,255,0.13)'
      ctx.stroke()
    })
    return () => cancelAnimationFrame(frame)
  }, [])
  return (
    <div class="boot-sea" aria-hidden="true">
      <canvas class="boot-water" ref={canvas} />
    </div>
  )
}

const Boat = () => (
  <div class="boot-ride" style={barTiming} aria-hidden="true">
    <svg class="boot-boat" width="54" height="26" viewBox="0 0 54 26">
      <rect x="0" y="15" width="24" height="2" fill="#fff" opacity=".4" />
      <rect x="20" y="8" width="32" height="8" rx="1.5" fill="#fff" />
      <rect x="20" y="13" width="32" height="3" fill="#3a3540" />
      <rect x="33" y="2" width="6" height="8" rx="1" fill="#e85d75" />
    </svg>
  </div>
)

/** Sounds the horn when the art is shown, or as soon as the player's first touch or key allows sound. */
function useHorn(artShown: boolean) {
  useEffect(() => {
    if (!artShown) return
    const timer = setInterval(blow, 60)
    function blow() {
      if (!SoundEngine.ready) return
      clearInterval(timer)
      SoundEngine.play('horn')
    }
    blow()
    return () => clearInterval(timer)
  }, [artShown])
}

/** Shows the maker's logo, then the loading art, and then ends. A phone held upright only shows the water until it's turned. */
export function BootScreen({ onDone }: { onDone: () => void }) {
  const t = useTranslate()
  const portrait = usePortrait()
  const [stage, setStage] = useState(0)
  useHorn(stage === 1 && !portrait)

  useEffect(() => {
    if (portrait) return
    const timer = setTimeout(() => (stage < 2 ? setStage(stage + 1) : onDone()), stages[stage])
    return () => clearTimeout(timer)
  }, [stage, portrait])

  return (
    <div class={`boot-screen ${stage > 0 ? 'load' : ''} ${stage > 1 ? 'out' : ''}`}>
      <Water />
      {!portrait && stage === 0 && <img class="boot-logo" src="/branding/orvanto.png" alt="Orvanto" />}
      {!portrait && stage > 0 && (
        <>
          <img class="boot-art" src="/branding/ruta-copaluz-loading.png" alt="La Ruta del Copaluz" />
          <div class="boot-bar-wrap">
            <Boat />
            <div class="boot-bar">
              <div style={barTiming} />
            </div>
          </div>
          <div class="boot-loading">{t('boot.loading')}</div>
        </>
      )}
    </div>
  )
}

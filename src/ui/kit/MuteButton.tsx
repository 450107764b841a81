import { SoundEngine } from '../../audio/SoundEngine.ts'
import { Icon } from './Icon.tsx'
import { useTranslate } from './useRefresh.ts'

export function MuteButton({ muted, onChange }: { muted: boolean; onChange: (muted: boolean) => void }) {
  const t = useTranslate()
  return (
    <button
      type="button"
      class="tool-pill"
      aria-label={t('settings.muted')}
      aria-pressed={muted}
      onClick={() => onChange(SoundEngine.toggleMuted())}
    >
      <Icon name={muted ? 'mute' : 'sound'} />
    </button>
  )
}

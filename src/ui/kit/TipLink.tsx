import { RemoteContent } from '../../services/content.ts'
import { Icon } from './Icon.tsx'
import { useTranslate } from './useRefresh.ts'

/** The address of the tipping page. Only web addresses become links. */
export const tipAddress = () => {
  const { kofi } = RemoteContent.meta
  return typeof kofi === 'string' && /^https?:\/\//i.test(kofi) ? kofi : null
}

export function TipLink({ class: name, size }: { class: string; size: number }) {
  const t = useTranslate()
  const address = tipAddress()
  return address ? (
    <a class={name} href={address} target="_blank" rel="noopener noreferrer">
      <Icon name="coffee" size={size} /> {t('sup.kofi')}
    </a>
  ) : null
}

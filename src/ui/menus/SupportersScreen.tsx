import { RemoteContent } from '../../services/content.ts'
import { Icon } from '../kit/Icon.tsx'
import type { IconName } from '../kit/icons.tsx'
import { PageHead } from '../kit/PageHead.tsx'
import { ScrollBody } from '../kit/ScrollBody.tsx'
import { TipLink } from '../kit/TipLink.tsx'
import { useRefresh, useTranslate } from '../kit/useRefresh.ts'

const tiers: { tier: 1 | 2 | 3 | 4; icon: IconName }[] = [
  { tier: 4, icon: 'crown' },
  { tier: 3, icon: 'medal1' },
  { tier: 2, icon: 'medal2' },
  { tier: 1, icon: 'medal3' },
]

export function SupportersScreen({ onBack }: { onBack: () => void }) {
  const t = useTranslate()
  useRefresh(RemoteContent.onChange)
  const { supporters } = RemoteContent
  const groups = tiers
    .map(({ tier, icon }) => ({ tier, icon, people: supporters.filter((one) => one.tier === tier) }))
    .filter(({ people }) => people.length)

  return (
    <div class="title-shell">
      <div class="page-card">
        <PageHead title={t('sup.title')} onBack={onBack} />
        <ScrollBody>
          <p class="sup-body">{t('sup.body')}</p>
          {!groups.length && <p class="sup-empty">{t('sup.empty')}</p>}
          <div class="sup-groups">
            {groups.map(({ tier, icon, people }) => (
              <div class={`sup-group tier-${tier}`} key={tier}>
                <div class="sup-tier">
                  <Icon name={icon} size={15} /> {t(`sup.tier${tier}`)}
                </div>
                <div class="sup-names">
                  {people.map(({ name, msg }, i) => (
                    <span class="sup-name" title={msg ?? undefined} key={i}>
                      {name}
                    </span>
                  ))}
                </div>
              </div>
            ))}
          </div>
          <TipLink class="btn gold" size={15} />
        </ScrollBody>
      </div>
    </div>
  )
}

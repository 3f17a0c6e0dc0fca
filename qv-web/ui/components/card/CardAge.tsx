import { formatTimeAgo } from 'qv-core/utilities/timeAgo'
import { useTranslation } from 'react-i18next'
import type { ContentCard } from './contentCard'

/** How long ago a card was written or last changed. */
export function CardAge({ date }: Pick<ContentCard, 'date'>) {
  const { t } = useTranslation()
  if (!date?.last_update || date.hide_display) return null
  const justNow = t('common:imports.qvWeb.ui.components.generic.notifications.notification.just_now', 'Just now')
  return (
    <time className="card-age" dateTime={date.last_update} title={new Date(date.last_update).toLocaleString()}>
      {formatTimeAgo(date.last_update, justNow, true)}
    </time>
  )
}

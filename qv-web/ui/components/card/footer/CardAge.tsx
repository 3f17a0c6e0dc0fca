import { TimeAgo } from '../../../dsc/time/TimeAgo'
import type { ContentCard } from '../contentCard'

/** When a card was written or last changed. */
export function CardAge({ date }: Pick<ContentCard, 'date'>) {
  if (!date?.last_update || date.hide_display) return null
  return <TimeAgo className="card-age" date={date.last_update} />
}

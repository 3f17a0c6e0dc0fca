import { useGetEventGroupQuery } from 'qv-core/graphql/user/generated/queries'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { CalendarIcon } from '../../../dsc/icons'
import { EventActionButtons } from '../../event/EventActionButtons'
import { EventGroupCardInfo, EventImageWithMetadata } from '../../event/EventGroupSummary'
import type { ContentCard } from '../contentCard'
import './CoverCard.css'
import './EventGroupItem.css'

/** The event group to which the card refers. */
export default function EventGroupItem({ card }: { card: ContentCard }) {
  const [alias] = card.aliases ?? []
  const groupId = alias && 'url' in alias ? alias.url : undefined
  const { data, loading, error, refetch } = useGetEventGroupQuery({
    variables: { _id: groupId ?? '' },
    skip: !groupId,
  })
  const group = data?.groupById
  if (loading && !group) {
    return (
      <div className="card-loading group-item">
        <LoadingIndicator shape="rows" />
      </div>
    )
  }
  if (error && !group) return <LoadFailure error={error} retry={refetch} />
  if (!group?.profile) {
    return (
      <div className="card-loading group-item">
        <CalendarIcon size={40} />
        <strong>No Event info found. This event may have been deleted.</strong>
      </div>
    )
  }
  return (
    <>
      <EventImageWithMetadata group={group} />
      <div className="cover-card-text">
        <EventGroupCardInfo group={group} />
        <EventActionButtons group={group} />
      </div>
    </>
  )
}

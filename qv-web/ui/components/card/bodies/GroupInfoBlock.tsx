import { useGetEventGroupQuery } from 'qv-core/graphql/user/generated/queries'
import EventDetailsCard from '../../event/blocks/EventDetailsCard'
import { EventGroupCardInfo, EventImageWithMetadata } from '../../event/EventGroupSummary'
import { isEventGroup } from '../../group/group'
import './CoverCard.css'

/** The details of an event group, or the picture, name and members of another group. */
export default function GroupInfoBlock({ groupId }: { groupId: string }) {
  const group = useGetEventGroupQuery({ variables: { _id: groupId }, skip: !groupId }).data?.groupById
  if (!group?.profile || isEventGroup(group)) return <EventDetailsCard groupId={groupId} />
  return (
    <>
      <EventImageWithMetadata group={group} />
      <div className="cover-card-text">
        <EventGroupCardInfo group={group} />
      </div>
    </>
  )
}

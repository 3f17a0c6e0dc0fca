import { useGetEventGroupQuery } from 'qv-core/graphql/user/generated/queries'
import { CoverCard } from '../card/bodies/CoverCard'
import type { SidebarPanelProps } from '../sidebar/sidebarPanels'
import EventDetailsCard from './blocks/EventDetailsCard'
import { DisplayCalendarWidget } from './DisplayCalendarWidget'
import type { EventGroupOptions } from './screens'

/** The event group that a card refers to. */
export default function EventGroupDetailsSidebar({ options: { eventCard } }: SidebarPanelProps<EventGroupOptions>) {
  const [alias] = eventCard.aliases ?? []
  const _id = (alias && 'url' in alias && alias.url) || ''
  const { profile, eventOverviewDetails } = useGetEventGroupQuery({ variables: { _id }, skip: !_id }).data?.groupById ?? {}
  return (
    <>
      {eventOverviewDetails && (
        <CoverCard
          title={profile?.full_name}
          picture={profile?.coverPhoto}
          badge={<DisplayCalendarWidget dates={eventOverviewDetails.dates} />}
        >
          <h2 dir="auto">{profile?.full_name}</h2>
        </CoverCard>
      )}
      <EventDetailsCard groupId={_id} />
    </>
  )
}

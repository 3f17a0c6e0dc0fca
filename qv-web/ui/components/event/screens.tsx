import type { ContentCard } from '../card/contentCard'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { Group } from '../group/group'
import type { SidebarPanelProps } from '../sidebar/sidebarPanels'

export const CreateEventGroupForm = notBuiltYet<{ parentId: string }>('New event group')
export const EditEventGroup = notBuiltYet<{ group: Pick<Group, '_id'> }>('Edit event')

interface BlockProps {
  groupId: string
}
export const EventDetailsCard = notBuiltYet<BlockProps>('Event details')
export const EventSponsorsCard = notBuiltYet<BlockProps>('Sponsors')
export const EventSpeakersCard = notBuiltYet<BlockProps>('Speakers')
export const EventSessionsCard = notBuiltYet<BlockProps>('Sessions')

export const EventGroupDetailsSidebar = notBuiltYet<SidebarPanelProps<Record<string, unknown>>>('Event')

interface EventListingOptions {
  eventCard: ContentCard
  eventData: ContentCard['eventOverviewDetails']
  eventImage?: string | null
  initialView: 'details'
}
export const EventListingDetailsSidebar = notBuiltYet<SidebarPanelProps<EventListingOptions>>('Event')

export const EventsPage = notBuiltYet('Events')

import type { SidebarPanelProps } from '../sidebar/sidebarPanels'
import EventDetailsCard from './blocks/EventDetailsCard'
import type { EventGroupOptions } from './screens'

/** The event group to which a card points. */
export default function EventGroupDetailsSidebar({ options: { eventCard } }: SidebarPanelProps<EventGroupOptions>) {
  const [alias] = eventCard.aliases ?? []
  return <EventDetailsCard groupId={(alias && 'url' in alias && alias.url) || ''} />
}

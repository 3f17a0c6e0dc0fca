import type { ComponentType } from 'react'
import { ShoppingCartModal } from '../../commerce/screens'
import { GroupCardSubtype } from '../../event/eventTypes'
import { EventSessionsCard, EventSpeakersCard, EventSponsorsCard } from '../../event/screens'
import { lazyScreen } from '../../generic/lazyScreen'

/** What a dynamic card can show of its group, by subtype. */
export const GROUP_BLOCKS: Record<string, ComponentType<{ groupId: string }>> = {
  [GroupCardSubtype.GroupInfoCard]: lazyScreen(() => import('./GroupInfoBlock')),
  [GroupCardSubtype.GroupShoppingCard]: ShoppingCartModal,
  [GroupCardSubtype.GroupSponsorsCard]: EventSponsorsCard,
  [GroupCardSubtype.GroupSpeakers]: EventSpeakersCard,
  [GroupCardSubtype.GroupItinerary]: EventSessionsCard,
}

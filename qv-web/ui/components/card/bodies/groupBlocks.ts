import type { ComponentType } from 'react'
import { ShoppingCartModal } from '../../commerce/screens'
import EventSessionsCard from '../../event/blocks/EventSessionsCard'
import EventSpeakersCard from '../../event/blocks/EventSpeakersCard'
import EventSponsorsCard from '../../event/blocks/EventSponsorsCard'
import { GroupCardSubtype } from '../../event/eventTypes'
import GroupInfoBlock from './GroupInfoBlock'

/** The blocks that a dynamic card can show, by subtype. */
export const GROUP_BLOCKS: Record<string, ComponentType<{ groupId: string }>> = {
  [GroupCardSubtype.GroupInfoCard]: GroupInfoBlock,
  [GroupCardSubtype.GroupShoppingCard]: ShoppingCartModal,
  [GroupCardSubtype.GroupSponsorsCard]: EventSponsorsCard,
  [GroupCardSubtype.GroupSpeakers]: EventSpeakersCard,
  [GroupCardSubtype.GroupItinerary]: EventSessionsCard,
}

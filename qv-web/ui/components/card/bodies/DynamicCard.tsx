import type { ComponentType } from 'react'
import { ShoppingCartModal } from '../../commerce/screens'
import { GroupCardSubtype } from '../../event/eventTypes'
import { EventDetailsCard, EventSessionsCard, EventSpeakersCard, EventSponsorsCard } from '../../event/screens'
import type { ContentCard } from '../contentCard'

const BLOCKS: Record<string, ComponentType<{ groupId: string }>> = {
  [GroupCardSubtype.GroupInfoCard]: EventDetailsCard,
  [GroupCardSubtype.GroupShoppingCard]: ShoppingCartModal,
  [GroupCardSubtype.GroupSponsorsCard]: EventSponsorsCard,
  [GroupCardSubtype.GroupSpeakers]: EventSpeakersCard,
  [GroupCardSubtype.GroupItinerary]: EventSessionsCard,
}

/** A block of the group in which the card lies. */
export default function DynamicCard({ card }: { card: ContentCard }) {
  const Block = BLOCKS[card.subtype ?? '']
  return Block ? <Block groupId={card.reference?.groupSource?._id ?? ''} /> : null
}

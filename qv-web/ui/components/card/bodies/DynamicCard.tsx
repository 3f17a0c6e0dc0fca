import type { ComponentType } from 'react'
import { GroupCardSubtype } from '../../event/eventTypes'
import type { ContentCard } from '../contentCard'
import * as screens from '../screens'

const BLOCKS: Record<string, ComponentType<{ groupId: string }>> = {
  [GroupCardSubtype.GroupInfoCard]: screens.EventDetailsCard,
  [GroupCardSubtype.GroupShoppingCard]: screens.ShoppingCartModal,
  [GroupCardSubtype.GroupSponsorsCard]: screens.EventSponsorsCard,
  [GroupCardSubtype.GroupSpeakers]: screens.EventSpeakersCard,
  [GroupCardSubtype.GroupItinerary]: screens.EventSessionsCard,
}

/** A block of the group in which the card lies. */
export default function DynamicCard({ card }: { card: ContentCard }) {
  const Block = BLOCKS[card.subtype ?? '']
  return Block ? <Block groupId={card.reference?.groupSource?._id ?? ''} /> : null
}

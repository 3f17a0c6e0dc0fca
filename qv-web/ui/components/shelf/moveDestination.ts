import { CardPostType } from 'qv-core/graphql/generated/schemaTypes'
import { CARD_BOOK, CARD_CHAPTER, CARD_LIBRARY, CARD_SHELF } from '../card/cardTypes'
import { cardTypeText } from '../card/edit/texts'
import type { Text } from '../editing/EditFields'

interface Destination {
  /** What people call the card that goes there. */
  name: Text
  /** What the card can lie in. */
  type: string
  /** What the search finds. */
  types: string[]
  childrenTypes?: CardPostType[]
}

const DESTINATIONS: Record<string, Destination> = {
  [CARD_SHELF]: {
    name: (t) => t('common:imports.qvWeb.ui.components.group.groupDashboard.subscriptions', 'Library'),
    type: CARD_LIBRARY,
    types: [CARD_LIBRARY],
  },
  [CARD_BOOK]: { name: cardTypeText('collection'), type: CARD_SHELF, types: [CARD_SHELF] },
  [CARD_CHAPTER]: { name: cardTypeText('channel'), type: CARD_BOOK, types: [CARD_BOOK] },
}

/** The chapter for a post is found by its own name, or by that of its book. */
const FOR_POSTS: Destination = {
  name: () => 'Content',
  type: CARD_CHAPTER,
  types: [CARD_BOOK, CARD_CHAPTER],
  childrenTypes: [CardPostType.Chapter],
}

/** Where a card of a type can go. */
export const getMoveDestination = (type: string | null | undefined): Destination => DESTINATIONS[type ?? ''] ?? FOR_POSTS

import { CardPostType } from 'qv-core/graphql/generated/schemaTypes'
import { CARD_BOOK, CARD_CHAPTER, CARD_LIBRARY, CARD_SHELF } from '../card/cardTypes'
import { cardTypeText } from '../card/edit/texts'
import type { Text } from '../editing/EditFields'

interface Destination {
  /** What the form's heading calls the moved card. */
  name: Text
  /** The type of the new parent. */
  type: string
  /** The types to search for. */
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

/** The search for a post's new chapter matches the titles of chapters and of their books. */
const FOR_POSTS: Destination = {
  name: () => 'Content',
  type: CARD_CHAPTER,
  types: [CARD_BOOK, CARD_CHAPTER],
  childrenTypes: [CardPostType.Chapter],
}

/** Where cards of a type can be moved. */
export const getMoveDestination = (type: string | null | undefined): Destination => DESTINATIONS[type ?? ''] ?? FOR_POSTS

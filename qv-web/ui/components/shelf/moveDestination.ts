import { CardPostType } from 'qv-core/graphql/generated/schemaTypes'
import { CARD_BOOK, CARD_CHAPTER, CARD_LIBRARY, CARD_SHELF } from '../card/cardTypes'

interface Destination {
  /** What the card can lie in. */
  type: string
  /** What the search finds. */
  types: string[]
  childrenTypes?: CardPostType[]
}

const DESTINATIONS: Record<string, Destination> = {
  [CARD_SHELF]: { type: CARD_LIBRARY, types: [CARD_LIBRARY] },
  [CARD_BOOK]: { type: CARD_SHELF, types: [CARD_SHELF] },
  [CARD_CHAPTER]: { type: CARD_BOOK, types: [CARD_BOOK] },
}

/** The chapter for a post is found by its own name, or by that of its book. */
const FOR_POSTS: Destination = { type: CARD_CHAPTER, types: [CARD_BOOK, CARD_CHAPTER], childrenTypes: [CardPostType.Chapter] }

/** Where a card of a type can go. */
export const getMoveDestination = (type: string | null | undefined): Destination => DESTINATIONS[type ?? ''] ?? FOR_POSTS

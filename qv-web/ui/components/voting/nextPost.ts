import { getCardKind } from '../card/cardKinds'
import { CARD_VOTE_GALLERY } from '../card/cardTypes'
import { isCardHidden } from '../card/cardVisibility'
import type { ContentCard } from '../card/contentCard'

const canBeVotedOn = (card: ContentCard) => card.type !== CARD_VOTE_GALLERY && !getCardKind(card).hasNoVotes && !isCardHidden(card)

const hasOwnVote = ({ loggedInUserVotes }: ContentCard) => typeof loggedInUserVotes?.sentiment === 'boolean'

/** The first post that the viewer has neither voted on nor skipped. */
export const getNextPost = (posts: readonly ContentCard[], skipped: readonly string[]) =>
  posts.find((post) => canBeVotedOn(post) && !hasOwnVote(post) && !skipped.includes(post._id))

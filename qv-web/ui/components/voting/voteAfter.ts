import type { AddCardVoteMutation, AddCardVoteMutationVariables } from 'qv-core/graphql/card/generated/voteMutations'
import type { ContentCard } from '../card/contentCard'
import { VOTE_TYPES } from './voteTypes'

export type CardVote = Pick<AddCardVoteMutationVariables, 'type' | 'positive' | 'starCount' | 'isRelevant'>

const voteValue = (positive: boolean | null | undefined) => (typeof positive === 'boolean' ? (positive ? 1 : -1) : 0)

/** The expected result, for the optimistic update. The same arrow pressed again removes a vote. */
export function getCardAfterVote(card: ContentCard, vote: CardVote): NonNullable<AddCardVoteMutation['addCardVote']> {
  const { __typename, _id, type, ratings_rank, ratings_quality_score, ratings_relevance_score, loggedInUserVotes } = card
  const before = loggedInUserVotes?.sentiment ?? null
  const sentiment = vote.type !== VOTE_TYPES.SENTIMENT ? before : vote.positive === before ? null : (vote.positive ?? null)
  return {
    __typename,
    _id,
    type,
    ratings_rank,
    ratings_quality_score,
    ratings_relevance_score,
    ratings_sentiment_score: (card.ratings_sentiment_score ?? 0) + voteValue(sentiment) - voteValue(before),
    loggedInUserVotes: {
      __typename: 'UserVotes',
      sentiment,
      quality: vote.starCount ?? loggedInUserVotes?.quality ?? null,
      relevance: vote.isRelevant ?? loggedInUserVotes?.relevance ?? null,
    },
  }
}

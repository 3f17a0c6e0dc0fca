import { type AddCardVoteMutation, useAddCardVoteMutation } from 'qv-core/graphql/card/generated/voteMutations'
import { logger } from 'qv-core/services/logger'
import type { ContentCard } from '../card/contentCard'
import { useErrorToast } from '../generic/useErrorToast'
import { type CardVote, getCardAfterVote } from './voteAfter'

const log = logger('useCardVote')

/** Called after the viewer has voted on a card or skipped it, and when a vote has failed. A skip has no data. */
export type VoteOrNext = (outcome: { data?: AddCardVoteMutation | null; error?: unknown }) => void

/** Votes on a card with an optimistic update, which is reverted if the server refuses. */
export function useCardVote(card: ContentCard, onVoted?: VoteOrNext) {
  const [addCardVote] = useAddCardVoteMutation()
  const showError = useErrorToast()
  return async (vote: CardVote) => {
    const after = getCardAfterVote(card, vote)
    try {
      const { data } = await addCardVote({
        variables: { cardId: card._id, ...vote },
        optimisticResponse: { addCardVote: after },
        // The same arrow adds and removes a vote. Without this, removing it would look like a retry of adding it.
        context: { wanted: after.loggedInUserVotes?.sentiment },
      })
      onVoted?.({ data })
    } catch (error) {
      log.error('Vote error :(', error)
      showError(error)
      onVoted?.({ error })
    }
  }
}

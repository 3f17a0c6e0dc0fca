import { type AddCardVoteMutation, useAddCardVoteMutation } from 'qv-core/graphql/card/generated/voteMutations'
import { logger } from 'qv-core/services/logger'
import type { ContentCard } from '../card/contentCard'
import { useErrorToast } from '../generic/useErrorToast'
import { type CardVote, getCardAfterVote } from './voteAfter'

const log = logger('useCardVote')

/** What came of a vote; a skip has no data. */
export type VoteOrNext = (outcome: { data?: AddCardVoteMutation | null; error?: unknown }) => void

/** Votes on a card. The card shows it at once, and its old score again when the server refuses. */
export function useCardVote(card: ContentCard, onVoted?: VoteOrNext) {
  const [addCardVote] = useAddCardVoteMutation()
  const showError = useErrorToast()
  return async (vote: CardVote) => {
    const after = getCardAfterVote(card, vote)
    try {
      const { data } = await addCardVote({
        variables: { cardId: card._id, ...vote },
        optimisticResponse: { addCardVote: after },
        // The same arrow gives a vote and takes it back.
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

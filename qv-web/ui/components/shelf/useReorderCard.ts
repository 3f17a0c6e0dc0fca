import { useUpdateCardRankOrderMutation } from 'qv-core/graphql/card/generated/mutations'
import { useErrorToast } from '../generic/useErrorToast'
import { type RankedCard, rankBefore } from './rankBefore'

/** Moves a card before another one in its list, for all users. */
export function useReorderCard() {
  const [updateRankOrder] = useUpdateCardRankOrderMutation()
  const showError = useErrorToast()
  return (card: RankedCard, next: RankedCard, previous: RankedCard | undefined) => {
    const change = rankBefore(card, next, previous)
    if (change) updateRankOrder(change).catch(showError)
  }
}

import { useUpdateCardRankOrderMutation } from 'qv-core/graphql/card/generated/mutations'
import { useFailureToast } from '../generic/useFailureToast'
import { type Placed, placeBefore } from './placeBefore'

/** Lays a card before another one of its list, for everybody. */
export function usePlaceCard() {
  const [updateRankOrder] = useUpdateCardRankOrderMutation()
  const sayFailure = useFailureToast()
  return (card: Placed, next: Placed, previous: Placed | undefined) => {
    const placing = placeBefore(card, next, previous)
    if (placing) updateRankOrder(placing).catch(sayFailure)
  }
}

import type { UpdateCardRankOrderMutation, UpdateCardRankOrderMutationVariables } from 'qv-core/graphql/card/generated/mutations'

export interface RankedCard {
  _id: string
  url?: string | null
  rankOrder?: number | null
}

interface RankChange {
  variables: UpdateCardRankOrderMutationVariables
  /** The card's position until the server responds. */
  optimisticResponse: UpdateCardRankOrderMutation
}

/** The mutation that moves a card before `next`. It moves at once if both neighbours have a rank, otherwise when the server responds. */
export function rankBefore(card: RankedCard, next: RankedCard, previous: RankedCard | undefined): RankChange | undefined {
  if (!card.url || !next.url || card.url === next.url) return undefined
  const between = previous?.rankOrder && next.rankOrder ? (previous.rankOrder + next.rankOrder) / 2 : undefined
  return {
    variables: { cardUrl: card.url, leftSiblingUrl: previous?.url, rightSiblingUrl: next.url },
    optimisticResponse: {
      updateCardRankOrder: {
        __typename: 'ContentCardRank',
        updatedSiblings: false,
        siblings: [],
        card: { __typename: 'ContentCard', _id: card._id, rankOrder: between ?? (card.rankOrder || null) },
      },
    },
  }
}

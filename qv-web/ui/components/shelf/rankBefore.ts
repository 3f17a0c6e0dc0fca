import type { UpdateCardRankOrderMutation, UpdateCardRankOrderMutationVariables } from 'qv-core/graphql/card/generated/mutations'

export interface RankedCard {
  _id: string
  url?: string | null
  rankOrder?: number | null
}

interface RankChange {
  variables: UpdateCardRankOrderMutationVariables
  /** Where the card stands until the server has answered. */
  optimisticResponse: UpdateCardRankOrderMutation
}

/** Asks for a card's place between two others. Without two ranks to go between it stays where it is until the answer comes. */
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

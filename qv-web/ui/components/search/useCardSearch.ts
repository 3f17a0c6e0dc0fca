import { type ListCardsQuery, useListCardsQuery } from 'qv-core/graphql/card/generated/queries'
import { useDebouncedState } from 'qv-core/utilities/timers'

const MAX_CARDS = 30

export type FoundCard = NonNullable<ListCardsQuery['listCards']>[number]

/** Cards of the given types that match the typed text. Without a text, the first cards of these types. */
export function useCardSearch(types: string[], showEmpty = false) {
  const [text, searchQuery, setText] = useDebouncedState('')
  const { data, previousData } = useListCardsQuery({
    fetchPolicy: 'no-cache',
    variables: { searchQuery, limit: MAX_CARDS, showEmpty, types },
  })
  const cards: readonly FoundCard[] = (data ?? previousData)?.listCards ?? []
  return { text, setText, cards }
}

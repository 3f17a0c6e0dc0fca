import { usePaginatedNewsFeedQuery } from 'qv-core/graphql/card/generated/queries'
import { CommunityTypes } from 'qv-core/graphql/generated/schemaTypes'
import { useMyCommunityQuery, useMyGroupsQuery } from 'qv-core/graphql/user/generated/queries'
import { useDebouncedState } from 'qv-core/utilities/timers'
import { useState } from 'react'
import { useSearchJob } from '../../search/useSearchJob'
import { getTabFilter, type SuggestedSearchTab, type SuggestionKind } from './suggestedSearchTabs'
import { type ChosenLink, getSuggestions } from './suggestions'

const LIMIT = 10

interface SuggestedSearchOptions {
  filters: readonly SuggestedSearchTab[]
  /** The types of suggestions in the "All" tab. */
  allSuggestions: readonly SuggestionKind[]
  suggestionsFilter?: readonly ChosenLink[] | null
}

/** The state of the search: suggestions, and the results for the typed text. */
export function useSuggestedSearch({ filters, allSuggestions, suggestionsFilter }: SuggestedSearchOptions) {
  const [tab, setTab] = useState<SuggestedSearchTab>('All')
  const [input, debouncedInput, setInput] = useDebouncedState('')
  const isOffered = (...tabs: SuggestedSearchTab[]) => tabs.some((name) => filters.includes(name))

  const groups = useMyGroupsQuery({
    variables: { limit: LIMIT, searchQuery: '', sortType: 'recentFirst' },
    skip: !isOffered('Groups', 'Channels', 'Cards'),
  })
  const people = useMyCommunityQuery({
    variables: { searchQuery: '', limit: LIMIT, sortType: 'az', type: CommunityTypes.Connections },
    skip: !isOffered('Profiles'),
  })
  const cards = usePaginatedNewsFeedQuery({ variables: { limit: LIMIT }, skip: !isOffered('Cards') })
  const sources = [groups, people, cards]

  const ownRecords = {
    groups: groups.data?.myGroups?.results,
    people: people.data?.myCommunity?.results,
    cards: cards.data?.paginatedNewsFeed?.results,
  }
  const suggestions = getSuggestions(ownRecords, suggestionsFilter)
  const shownKinds = tab === 'All' ? allSuggestions : [tab]
  const text = input.trim() && debouncedInput.trim()

  return {
    tab,
    setTab,
    input,
    setInput,
    suggestions: {
      entities: shownKinds.flatMap((kind) => suggestions[kind]),
      isLoading: sources.some(({ loading }) => loading),
      error: sources.find(({ error }) => error)?.error,
      refetch: () => Promise.all(sources.filter(({ error }) => error).map(({ refetch }) => refetch())),
    },
    text,
    /** The latest input hasn't been searched yet. */
    isWaiting: input !== debouncedInput,
    search: useSearchJob({ text, limit: LIMIT, filters: getTabFilter(tab, filters) }),
  }
}

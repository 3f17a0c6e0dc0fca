import type { SearchInput } from 'qv-core/graphql/generated/schemaTypes'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { SearchLoader } from '../../dsc/select/SearchLoader'
import { ListEnd } from '../generic/PagedList'
import { SearchHitList } from './SearchHitList'
import { useSearchState } from './SearchProvider'
import './SearchResults.css'
import { filterHits } from './searchHits'
import { DEFAULT_SEARCH_FILTER } from './searchState'
import { TopSearchResults } from './TopSearchResults'
import { useSearchInput } from './useSearchInput'
import { useSearchJob } from './useSearchJob'

export function SearchResults() {
  const { input, debouncedInput } = useSearchInput()
  return input.text ? <FoundHits input={debouncedInput} isWaiting={debouncedInput !== input} /> : <SearchLoader emptyState />
}

interface FoundHitsProps {
  input: SearchInput
  /** The search has changed since these results were loaded. */
  isWaiting: boolean
}

function FoundHits({ input, isWaiting }: FoundHitsProps) {
  const { filter } = useSearchState()
  const list = useSearchJob(input)
  const { isLoading, error, refetch } = list
  const hits = filterHits(list.hits, filter)
  const isSearching = isWaiting || isLoading
  const isTop = filter === DEFAULT_SEARCH_FILTER

  if (error && !isWaiting) return <LoadFailure error={error} retry={refetch} />
  if (hits.length === 0) return <SearchLoader loading={isSearching} emptyResults={!isSearching} />
  return (
    <div className="search-results" aria-busy={isSearching}>
      {isTop ? <TopSearchResults hits={hits} /> : <SearchHitList hits={hits} />}
      {!isTop && !isSearching && <ListEnd list={list} />}
    </div>
  )
}

import { SearchType } from 'qv-core/graphql/generated/schemaTypes'
import { type ComponentType, memo } from 'react'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import { CollectionResult, GroupResult, PersonResult } from './SearchBlockResult'
import { SearchContentResult, SearchPromptResult } from './SearchContentResult'
import './SearchHitList.css'
import { SearchCommentResult, SearchMessageResult } from './SearchMessageResult'
import { getSearchResultType, type SearchEntity, type SearchHit } from './searchHits'

const ROWS = {
  [SearchType.User]: PersonResult,
  [SearchType.Group]: GroupResult,
  [SearchType.Collection]: CollectionResult,
  [SearchType.Post]: SearchContentResult,
  [SearchType.Prompt]: SearchPromptResult,
  [SearchType.Comment]: SearchCommentResult,
  [SearchType.Message]: SearchMessageResult,
}

export const SearchHitList = ({ hits }: { hits: readonly SearchHit[] }) => (
  <ul className="search-hit-list">
    {hits.map((hit) => (
      <SearchResult key={`${hit.type} ${hit.entity._id}`} hit={hit} />
    ))}
  </ul>
)

/** Memoized, so that typing doesn't re-render the results. */
const SearchResult = memo(function SearchResult({ hit }: { hit: SearchHit }) {
  const Row = ROWS[getSearchResultType(hit)] as ComponentType<{ entity: SearchEntity }>
  return (
    <li>
      <ErrorBoundary>
        <Row entity={hit.entity} />
      </ErrorBoundary>
    </li>
  )
})

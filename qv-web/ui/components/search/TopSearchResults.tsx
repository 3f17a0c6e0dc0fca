import { Button } from '../../dsc/button/Button'
import { SearchHitList } from './SearchHitList'
import { useSearchActions } from './SearchProvider'
import { filterHits, type SearchHit } from './searchHits'
import { SEARCH_TYPE_LABELS } from './searchTabs'
import './TopSearchResults.css'

const TOP_HITS = 3

/** The first results of each type, with a button to show the others. */
export function TopSearchResults({ hits }: { hits: readonly SearchHit[] }) {
  const { setSearchFilter } = useSearchActions()
  const sections = SEARCH_TYPE_LABELS.map((tab) => ({ ...tab, top: filterHits(hits, tab.filter).slice(0, TOP_HITS) }))
  return sections
    .filter(({ top }) => top.length > 0)
    .map(({ label, filter, top }) => (
      <section key={label} className="top-search-section">
        <header>
          <h3>{label}</h3>
          <Button variant="quiet" size="small" aria-label={`See All ${label}`} onClick={() => setSearchFilter(filter)}>
            See All
          </Button>
        </header>
        <SearchHitList hits={top} />
      </section>
    ))
}

import { HorizontalScrollMenu } from '../../dsc/pager/HorizontalScrollMenu'
import { useSearchActions, useSearchState } from './SearchProvider'
import './SearchResultTabs.css'
import { getSearchTabs } from './searchTabs'

/** The selected tab may be out of view if it was selected elsewhere. */
const bringIntoView = (tab: HTMLElement | null) => tab?.scrollIntoView({ block: 'nearest', inline: 'center' })

export function SearchResultTabs() {
  const { filter, currentScope } = useSearchState()
  const { setSearchFilter } = useSearchActions()
  return (
    <HorizontalScrollMenu>
      {getSearchTabs(currentScope).map((tab) => (
        <button
          key={tab.label}
          ref={tab.filter === filter ? bringIntoView : undefined}
          type="button"
          className="search-result-tab"
          aria-pressed={tab.filter === filter}
          onClick={() => setSearchFilter(tab.filter)}
        >
          {tab.label}
        </button>
      ))}
    </HorizontalScrollMenu>
  )
}

import { useTranslation } from 'react-i18next'
import { SearchIcon } from '../../dsc/icons'
import '../../dsc/input/SearchOverlayInput.css'
import { useSearchActions } from '../search/SearchProvider'
import './SearchButton.css'

/** Looks like a search field, and opens the search. */
export function SearchButton() {
  const { t } = useTranslation()
  const { showSearch } = useSearchActions()
  return (
    <button type="button" id="search-community-page" className="discover-search" onClick={showSearch}>
      <SearchIcon size={18} />
      {t('common:global.verbs.search', 'Search')}...
    </button>
  )
}

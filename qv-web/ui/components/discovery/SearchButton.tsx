import { useTranslation } from 'react-i18next'
import { SearchIcon } from '../../dsc/icons'
import { useModal } from '../../dsc/overlay/useModal'
import { useSearchActions } from '../search/SearchProvider'
import './SearchButton.css'

/** A button that looks like a search field and opens the search. */
export function SearchButton() {
  const { t } = useTranslation()
  const { showSearch } = useSearchActions()
  const { closeAllModals } = useModal()
  function open() {
    // Modals would cover the search.
    closeAllModals()
    showSearch()
  }
  return (
    <button type="button" id="search-community-page" className="discover-search" onClick={open}>
      <SearchIcon size={18} />
      {t('common:global.verbs.search', 'Search')}...
    </button>
  )
}

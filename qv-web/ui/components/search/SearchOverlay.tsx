import { useTimeout } from 'qv-core/utilities/timers'
import { type MouseEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'
import { Button } from '../../dsc/button/Button'
import { SearchOverlayInput } from '../../dsc/input/SearchOverlayInput'
import { MODAL_CLOSE_DELAY } from '../../dsc/overlay/ModalStackProvider'
import { useModal } from '../../dsc/overlay/useModal'
import { useOverlay } from '../../dsc/overlay/useOverlay'
import { withPortal } from '../../dsc/overlay/withPortal'
import { PinnedSearchScope } from './PinnedSearchScope'
import './SearchOverlay.css'
import { useSearchActions, useSearchState } from './SearchProvider'
import { SearchResults } from './SearchResults'
import { SearchResultTabs } from './SearchResultTabs'
import type { StoredSearch } from './useReturnToSearch'

export default withPortal(function SearchOverlay() {
  const { t } = useTranslation()
  const { query } = useSearchState()
  const { setSearchQuery, hideSearch, resetSearch } = useSearchActions()
  const { closeAllModals } = useModal()
  const [isOpen, setIsOpen] = useState(true)
  const { start: afterClosing } = useTimeout(MODAL_CLOSE_DELAY)
  const panel = useOverlay(isOpen, cancel)
  const location = useLocation()
  const navigate = useNavigate()
  const results = useRef<HTMLDivElement>(null)
  const restoreScrollPosition = useEffectEvent(() => results.current?.scrollTo(0, (location.state as StoredSearch | null)?.searchedTo ?? 0))
  useEffect(() => {
    // The panel has no height before it is rendered.
    const frame = requestAnimationFrame(() => restoreScrollPosition())
    return () => cancelAnimationFrame(frame)
  }, [])

  function close(afterwards: () => void) {
    closeAllModals()
    setIsOpen(false)
    afterClosing(afterwards)
  }
  function cancel() {
    close(resetSearch)
  }
  /** Before the router follows a link, saves the scroll position in the current history entry. */
  function saveScrollPosition({ target, currentTarget }: MouseEvent) {
    if (!(target as Element).closest('a')) return
    const search: StoredSearch = { searchedTo: currentTarget.scrollTop }
    navigate(location, { replace: true, state: { ...location.state, ...search } })
  }
  /** Closes the search after the router has followed a link. Links that open another window leave it open. */
  function closeAfterLink({ defaultPrevented }: MouseEvent) {
    if (defaultPrevented) close(hideSearch)
  }

  return (
    <div inert={!isOpen} className={`search-overlay ${isOpen ? '' : 'closed'}`.trimEnd()}>
      <button type="button" tabIndex={-1} aria-hidden="true" className="search-overlay-dimmer" onClick={cancel} />
      <div
        ref={panel}
        role="dialog"
        aria-modal="true"
        aria-label={t('common:search', 'Search')}
        tabIndex={-1}
        className="search-overlay-panel"
      >
        <header>
          <div className="search-overlay-field">
            <SearchOverlayInput isSearchOverlayOpen value={query} onChange={setSearchQuery} />
            <Button variant="quiet" onClick={cancel}>
              {t('common:global.verbs.cancel', 'Cancel')}
            </Button>
          </div>
          <PinnedSearchScope />
          <SearchResultTabs />
        </header>
        {/* biome-ignore lint/a11y: clicks come from the links inside */}
        <div ref={results} className="search-overlay-results" onClickCapture={saveScrollPosition} onClick={closeAfterLink}>
          <SearchResults />
        </div>
      </div>
    </div>
  )
}, 'modal-mid-root')

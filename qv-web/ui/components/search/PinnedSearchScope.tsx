import { useTranslation } from 'react-i18next'
import { CloseIcon } from '../../dsc/icons'
import './PinnedSearchScope.css'
import { useSearchActions, useSearchState } from './SearchProvider'
import { getScopeLabel } from './searchScope'

/** The group or card that the search is limited to, with a button to remove the limit. */
export function PinnedSearchScope() {
  const { t } = useTranslation()
  const { currentScope } = useSearchState()
  const { setCurrentScope } = useSearchActions()
  if (!currentScope) return null

  const label = getScopeLabel(currentScope, t)
  return (
    <p className="pinned-search-scope">
      <button type="button" aria-label={`${t('common:remove', 'Remove')} ${label}`} onClick={() => setCurrentScope()}>
        {label}
        <CloseIcon size={14} />
      </button>
      <span dir="auto">{currentScope.title}</span>
    </p>
  )
}

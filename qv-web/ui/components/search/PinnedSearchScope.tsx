import { useTranslation } from 'react-i18next'
import { CloseIcon } from '../../dsc/icons'
import './PinnedSearchScope.css'
import { useSearchActions, useSearchState } from './SearchProvider'
import { getScopeLabel } from './searchScope'

/** Where the person searches, until it is taken away. */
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

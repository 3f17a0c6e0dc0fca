import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { CenterModalHeaderFooter } from '../../../dsc/overlay/CenterModalHeaderFooter'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { useConfirmDiscard } from '../../../dsc/overlay/useConfirmation'
import { OptimizeProfile } from '../../optimizer/screens'
import { COMMUNITY_URLS, COMMUNITY_VIEWS } from '../communityViews'
import { SearchButton } from '../SearchButton'
import { useRecommendations } from '../useRecommendations'
import './DiscoverModal.css'
import { RecommendationRow } from './RecommendationRow'

/** Recommended people, groups and posts, with the questions that improve them. */
export default function DiscoverModal() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components' })
  const [isOptimizing, setOptimizing] = useState(false)
  const [isUnsaved, setUnsaved] = useState(false)
  useConfirmBeforeClosing(isUnsaved)
  const askToDiscard = useConfirmDiscard()

  const switchView = () => setOptimizing(!isOptimizing)
  const optimize = t('community.optimize', 'Optimize')
  const switchButton = (
    <Button variant="quiet" size="small" onClick={() => (isUnsaved ? askToDiscard(switchView) : switchView())}>
      {isOptimizing ? t('discover.view_recommendations', 'View recommendations') : optimize}
    </Button>
  )
  return (
    <CenterModalHeaderFooter
      className="discover-modal"
      title={isOptimizing ? optimize : t('community.discover_tab', 'Discover')}
      subtitle={switchButton}
    >
      {isOptimizing ? <OptimizeProfile onUnsavedChange={setUnsaved} /> : <Recommendations showOptimize={() => setOptimizing(true)} />}
    </CenterModalHeaderFooter>
  )
}

function Recommendations({ showOptimize }: { showOptimize(): void }) {
  const { t } = useTranslation()
  const views = COMMUNITY_VIEWS(t)
  const recommendationsOf = (viewUrl: string) => views.find(({ url }) => url === viewUrl)?.recommendations
  const rows = [
    useRecommendations(recommendationsOf(COMMUNITY_URLS.COMMUNITY)),
    useRecommendations(recommendationsOf(COMMUNITY_URLS.GROUPS)),
    useRecommendations(recommendationsOf(COMMUNITY_URLS.CONTENT)),
    useRecommendations(recommendationsOf(COMMUNITY_URLS.POSTINGS)),
  ]
  const failed = rows.filter(({ items, error, isLoading }) => error && !items && !isLoading)
  const isEmpty = rows.every(({ items }) => items?.length === 0)
  return (
    <>
      <SearchButton />
      {rows.map((list) => (
        <RecommendationRow key={list.label} list={list} />
      ))}
      {rows.some(({ items, isLoading }) => !items && isLoading) && <LoadingIndicator count={1} />}
      {failed.length > 0 && <LoadFailure error={failed[0].error} retry={() => Promise.all(failed.map(({ refetch }) => refetch()))} />}
      {isEmpty && (
        <EmptyState
          type="nocontent"
          customClass="discover-modal-empty"
          declaration={t('common:imports.qvWeb.ui.components.discover.no_suggestions', 'No suggestions yet')}
        >
          <Button onClick={showOptimize}>{t('common:imports.qvWeb.ui.components.community.optimize', 'Optimize')}</Button>
        </EmptyState>
      )}
    </>
  )
}

import { HorizontalScrollMenu } from '../../../dsc/pager/HorizontalScrollMenu'
import { ErrorBoundary } from '../../generic/ErrorBoundary'
import type { useRecommendations } from '../useRecommendations'
import { RecommendationListItem } from './RecommendationListItem'

/** A horizontally scrolling row of recommendations of one type. It loads more at its end. */
export function RecommendationRow({ list: { label, items, hasMore, endRef } }: { list: ReturnType<typeof useRecommendations> }) {
  if (!items?.length) return null
  return (
    <ErrorBoundary>
      <h4>{label}</h4>
      <HorizontalScrollMenu>
        {items.map(({ source, matchData }) => (
          <RecommendationListItem key={source._id} source={source} matchData={matchData} />
        ))}
        {hasMore && <div ref={endRef} className="recommendation recommendation-next" />}
      </HorizontalScrollMenu>
    </ErrorBoundary>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { NewPostBox } from '../../components/composer/NewPostBox'
import { useEngagementSamplingContext } from '../../components/feed/EngagementSamplingProvider'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { type PullDownToRefreshProps, withPullDownToRefresh } from '../../dsc/refresh/withPullDownToRefresh'
import type { PageProps } from '../pageProps'
import { ForYouFeed } from './ForYouFeed'
import './HomePage.css'
import { NewsButton } from './NewsButton'
import { NewsfeedHeader } from './NewsfeedHeader'
import { PinnedFeed } from './PinnedFeed'
import { RecentFeed } from './RecentFeed'
import { useNewsfeedFilter } from './useNewsfeedFilter'
import { WhatsNewFeed } from './WhatsNewFeed'

interface HomeFeedProps extends Omit<PullDownToRefreshProps, 'renderPullDownToRefresh'>, ReturnType<typeof useNewsfeedFilter> {
  refetch(): Promise<unknown>
  /** How many times the user has refreshed the page. */
  refreshCount: number
}

const HomeFeed = withPullDownToRefresh(function HomeFeed({ isForYou, toggleFilter, refetch, refreshCount, ...touch }: HomeFeedProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.homePage' })
  const { t: translate } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { whatsNewCards, sampledCards, hasMoreResults, ...sampling } = useEngagementSamplingContext()
  const { pendingNews, showNews, isLoading, isLoadingNews, isSettled } = sampling
  const hasNews = isForYou && whatsNewCards.length > 0
  const isAllNew = hasNews && sampledCards?.length === 0 && !hasMoreResults
  const newsfeed = t('newsfeed', 'Newsfeed')
  return (
    <div className="home-feed" onTouchStart={touch.onTouchStart} onTouchMove={touch.onTouchMove} onTouchEnd={touch.onTouchEnd}>
      <h1 className="out-of-sight">{translate('common:home', 'Home')}</h1>
      {currentUser && <PinnedFeed />}
      <NewsfeedHeader
        title={hasNews ? translate('common:global.whats_new', "What's new") : newsfeed}
        filterValue={isForYou ? t('for_you', 'For you') : t('recent', 'Recent')}
        toggleFilter={toggleFilter}
        loading={isForYou ? isLoading : isLoadingNews}
        refetch={refetch}
      />
      {currentUser?.personalUserfeed && <NewPostBox chapter={currentUser.personalUserfeed} showConfirmation />}
      {!currentUser && <div className="new-post-box" />}
      {isForYou && <NewsButton count={pendingNews} show={showNews} />}
      {hasNews && (
        <>
          <WhatsNewFeed cards={whatsNewCards} />
          {!isAllNew && <h2>{newsfeed}</h2>}
        </>
      )}
      {!isForYou && <RecentFeed key={refreshCount} />}
      {isForYou && !isAllNew && (isSettled ? <ForYouFeed /> : <LoadingIndicator />)}
    </div>
  )
})

/** The newsfeed: recommendations for the user, or all posts in order. */
export default function HomePage({ loggedInUser, userDataState }: PageProps) {
  const filter = useNewsfeedFilter()
  const { refetch, refetchNewContent } = useEngagementSamplingContext()
  const [refreshed, setRefreshed] = useState(0)
  async function refresh() {
    // Both feeds begin with the latest cards. Only "For you" also has recommendations.
    await Promise.all([refetchNewContent(), filter.isForYou && refetch()])
    setRefreshed((count) => count + 1)
  }
  if (!loggedInUser && userDataState.error) return <LoadFailure {...userDataState} />
  return <HomeFeed {...filter} refetch={refresh} refreshCount={refreshed} />
}

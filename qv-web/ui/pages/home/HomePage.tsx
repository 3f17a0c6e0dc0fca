import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { useEngagementSamplingContext } from '../../components/feed/EngagementSamplingProvider'
import { NewPostBox } from '../../components/feed/NewPostBox'
import { type PullDownToRefreshProps, withPullDownToRefresh } from '../../dsc/refresh/withPullDownToRefresh'
import { ForYouFeed } from './ForYouFeed'
import './HomePage.css'
import { NewsfeedHeader } from './NewsfeedHeader'
import { RecentFeed } from './RecentFeed'
import { useNewsfeedFilter } from './useNewsfeedFilter'
import { WhatsNewFeed } from './WhatsNewFeed'

interface HomeFeedProps extends Omit<PullDownToRefreshProps, 'renderPullDownToRefresh'>, ReturnType<typeof useNewsfeedFilter> {
  refetch(): Promise<unknown>
}

const HomeFeed = withPullDownToRefresh(function HomeFeed({ isForYou, toggleFilter, refetch, ...touch }: HomeFeedProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.homePage' })
  const { t: translate } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { whatsNewCards, isLoading, isLoadingNews } = useEngagementSamplingContext()
  const hasNews = isForYou && whatsNewCards.length > 0
  const newsfeed = t('newsfeed', 'Newsfeed')
  return (
    <div className="home-feed" onTouchStart={touch.onTouchStart} onTouchMove={touch.onTouchMove} onTouchEnd={touch.onTouchEnd}>
      <NewsfeedHeader
        title={hasNews ? translate('common:global.whats_new', "What's new") : newsfeed}
        filterValue={isForYou ? t('for_you', 'For you') : t('recent', 'Recent')}
        toggleFilter={toggleFilter}
        loading={isForYou ? isLoading : isLoadingNews}
        refetch={refetch}
      />
      {currentUser?.personalUserfeed && <NewPostBox chapter={currentUser.personalUserfeed} showConfirmation />}
      {hasNews && (
        <>
          <WhatsNewFeed cards={whatsNewCards} />
          <h2>{newsfeed}</h2>
        </>
      )}
      {isForYou ? <ForYouFeed /> : <RecentFeed />}
    </div>
  )
})

/** What is new everywhere: picked for the person, or all in its order. */
export default function HomePage() {
  const filter = useNewsfeedFilter()
  const { refetch, refetchNewContent } = useEngagementSamplingContext()
  // Both feeds show the latest cards.
  const refresh = () => Promise.all([refetchNewContent(), filter.isForYou && refetch()])
  return <HomeFeed {...filter} refetch={refresh} />
}

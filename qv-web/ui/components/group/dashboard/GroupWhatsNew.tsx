import { useCurrentUser } from 'qv-core/client/currentUser'
import { PaginatedNewsFeed } from 'qv-core/graphql/card/generated/queries'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { type Ref, useEffect, useEffectEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import type { ContentCard } from '../../card/contentCard'
import { useCardReceipts } from '../../card/useCardReceipts'
import { Newsfeed } from '../../feed/Newsfeed'

const PAGE_SIZE = 25
const NEXT_PAGE_OFFSET = 100

interface GroupWhatsNewProps {
  groupId: string
  whatsNew: Ref<HTMLElement>
  newsfeedHeader: Ref<HTMLHeadingElement>
  /** Called once the posts are there. */
  onLoad(posts: readonly ContentCard[]): void
}

/** The latest posts from everywhere in the group: first those that the viewer hasn't read. */
export function GroupWhatsNew({ groupId, whatsNew, newsfeedHeader, onLoad }: GroupWhatsNewProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { queryResult, setRef } = useInfiniteScrollQuery({
    query: {
      query: PaginatedNewsFeed,
      options: { variables: { groupId, limit: PAGE_SIZE } },
    },
    visibleOffset: NEXT_PAGE_OFFSET,
  })
  const { data, loading, error } = queryResult
  const page = data?.paginatedNewsFeed
  const posts = page?.results as ContentCard[] | undefined
  const unread = posts?.filter((post) => !post.currentUserHasRead) ?? []
  const read = posts?.filter((post) => post.currentUserHasRead) ?? []
  const receipts = useCardReceipts(currentUser ? unread.map(({ _id }) => _id) : [])

  const tellLoaded = useEffectEvent(() => posts && onLoad(posts))
  useEffect(() => {
    if (!loading) tellLoaded()
  }, [loading])

  return (
    <>
      <LoaderBar isLoading={loading} error={error} />
      {unread.length > 0 && (
        <section ref={whatsNew} className="dashboard-section">
          <h2 ref={receipts}>{t('common:global.whats_new', "What's new")}</h2>
          <Newsfeed cards={unread} showReferenceHeader />
        </section>
      )}
      {read.length > 0 && (
        <section className="dashboard-section">
          <h2 ref={newsfeedHeader}>{t('common:imports.qvWeb.ui.pages.homePage.newsfeed', 'Newsfeed')}</h2>
          <Newsfeed cards={read} showReferenceHeader />
        </section>
      )}
      {page?.hasMore && (
        <div ref={setRef}>
          <LoadingIndicator type="skeleton" size="fill" count={1} />
        </div>
      )}
    </>
  )
}

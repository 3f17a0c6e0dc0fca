import { useCurrentUser } from 'qv-core/client/currentUser'
import { PaginatedNewsFeed } from 'qv-core/graphql/card/generated/queries'
import { type Ref, useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import type { ContentCard } from '../../card/contentCard'
import { useCardReceipts } from '../../card/footer/useCardReceipts'
import { Newsfeed } from '../../feed/Newsfeed'
import { PagedList, POSTS_PER_PAGE, usePagedList } from '../../generic/PagedList'

const PAGE_SIZE = 25

interface GroupWhatsNewProps {
  groupId: string
  /** Cards that the dashboard above already shows. They are omitted here. */
  pinned: readonly { _id: string }[]
  whatsNew: Ref<HTMLElement>
  newsfeedHeader: Ref<HTMLHeadingElement>
  /** Called when posts have loaded, or their number has changed. */
  onLoad(posts: readonly ContentCard[]): void
}

const unreadOf = (posts: readonly ContentCard[] = []) => posts.flatMap(({ _id, currentUserHasRead }) => (currentUserHasRead ? [] : _id))
const unreadOfFirstPage = (posts: readonly ContentCard[] = []) => unreadOf(posts.slice(0, PAGE_SIZE))

/** The latest posts from the whole group, unread ones first. */
export function GroupWhatsNew({ groupId, pinned, whatsNew, newsfeedHeader, onLoad }: GroupWhatsNewProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const list = usePagedList({
    query: PaginatedNewsFeed,
    variables: { groupId, limit: PAGE_SIZE },
    getPage: ({ paginatedNewsFeed }) => paginatedNewsFeed,
    nextPageSize: POSTS_PER_PAGE,
  })
  const posts = (list.items as readonly ContentCard[] | undefined)?.filter(({ _id }) => !pinned.some((card) => card._id === _id))
  // The posts that were unread at first stay under "What's new", so that none moves while the user reads. Further pages are added below.
  const [unreadAtOpening, setUnreadAtOpening] = useState<string[]>()
  if (posts && !list.isLoading && !unreadAtOpening) setUnreadAtOpening(unreadOfFirstPage(posts))
  const newIds = unreadAtOpening ?? unreadOfFirstPage(posts)
  const receipts = useCardReceipts(currentUser ? unreadOf(posts) : [])

  const notifyLoaded = useEffectEvent(() => posts && onLoad(posts))
  const count = posts?.length
  // biome-ignore lint/correctness/useExhaustiveDependencies: the first post may arrive later
  useEffect(() => {
    if (!list.isLoading) notifyLoaded()
  }, [list.isLoading, count])

  return (
    <PagedList list={{ ...list, items: posts }}>
      {(all) => {
        const unread = all.filter(({ _id }) => newIds.includes(_id))
        const others = all.filter(({ _id }) => !newIds.includes(_id))
        return (
          <div ref={receipts}>
            {unread.length > 0 && (
              <section ref={whatsNew} className="dashboard-section">
                <h2>{t('common:global.whats_new', "What's new")}</h2>
                <Newsfeed cards={unread} showReferenceHeader />
              </section>
            )}
            {others.length > 0 && (
              <section className="dashboard-section">
                <h2 ref={newsfeedHeader}>{t('common:imports.qvWeb.ui.pages.homePage.newsfeed', 'Newsfeed')}</h2>
                <Newsfeed cards={others} showReferenceHeader />
              </section>
            )}
          </div>
        )
      }}
    </PagedList>
  )
}

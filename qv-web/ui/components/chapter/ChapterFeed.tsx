import { GetChapterChildren } from 'qv-core/graphql/card/generated/queries'
import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { useIsPrinting } from 'qv-core/utilities/useIsPrinting'
import { useCallback, useEffect, useEffectEvent, useMemo } from 'react'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { CardList } from '../card/CardList'
import { ContentCardView } from '../card/ContentCardView'
import type { ChapterSettings, ContentCard } from '../card/contentCard'
import { PagedList, POSTS_PER_PAGE, usePagedList } from '../generic/PagedList'
import { useLoadAllForPrint } from '../generic/useLoadAllForPrint'
import type { VoteSettings } from '../voting/voteTypes'
import { BigScreenBody } from './BigScreenBody'
import './ChapterFeed.css'
import { VoteOrSkipButton } from '../voting/screens'
import { orderFeed, rankPosts } from './feedOrder'
import type { Tag } from './TagFilter'

const CHAPTER_FEED_PAGE_SIZE = 10
const POLL_INTERVAL = 10_000
/** Page size while printing. */
const PRINT_PAGE_SIZE = 100

export interface ChapterFeedProps {
  /** URL of the card whose posts are listed. */
  currentTerminalUrl?: string | null
  sortType: FilterType
  tagFilters?: readonly Tag[]
  chapterSettings?: ChapterSettings | null
  voteSettings?: VoteSettings | null
  /** Shown behind the posts that are voted on. */
  backgroundImage?: string
  /** Shows a button to load more posts, instead of loading them on scroll. */
  manualFetchMore?: boolean
  gotoDefaultChapterSort?(): void
  /** Called when there are no more posts to vote on. */
  noContentToVoteOrSkip?(): void
}

const NO_TAGS: readonly Tag[] = []

/** The posts of a chapter: as cards, as a leaderboard, or one by one to vote on. */
export function ChapterFeed(props: ChapterFeedProps) {
  const { currentTerminalUrl: url, sortType, tagFilters = NO_TAGS, manualFetchMore } = props
  const empty = useEmptyTexts(tagFilters.length > 0)
  const variables = { url: url ?? '', limit: CHAPTER_FEED_PAGE_SIZE, sortType, tags: tagFilters.map(({ _id }) => _id) }
  const posts = usePagedList({
    query: GetChapterChildren,
    variables,
    skip: !url,
    getPage: ({ paginatedChildrenFromCard }) => paginatedChildrenFromCard,
    nextPageSize: useIsPrinting() ? PRINT_PAGE_SIZE : POSTS_PER_PAGE,
  })
  useLoadAllForPrint(posts)
  const { startPolling, stopPolling } = posts.queryResult
  const isVote = sortType === FilterType.Vote
  const isEmptyVote = isVote && posts.items?.length === 0

  const reportNothingLeft = useEffectEvent(() => props.noContentToVoteOrSkip?.())
  useEffect(() => {
    if (isEmptyVote) reportNothingLeft()
  }, [isEmptyVote])

  const isLeaderboard = sortType === FilterType.Leaderboard
  useEffect(() => {
    if (!isLeaderboard) return
    startPolling(POLL_INTERVAL)
    return stopPolling
  }, [isLeaderboard, startPolling, stopPolling])

  if (isVote && posts.items) {
    const fetchMore = async () => {
      if ((await posts.getNextPage()) === false) throw new Error('The next page failed to load')
    }
    const voting = { startPolling, stopPolling, fetchMore }
    return <VoteOrSkipButton {...props} {...voting} childrenFromCard={posts.items} />
  }
  return (
    <div id={`${url}-fade-in`} className="chapter-feed">
      <PagedList list={posts} empty={empty} hasMoreButton={manualFetchMore}>
        {(cards) => {
          if (!isLeaderboard) return <FullCards {...props} cards={cards} isComplete={!posts.hasMore} />
          const ranked = rankPosts(cards)
          return ranked.length > 0 ? ranked.map((row) => <BigScreenBody key={row.post._id} {...row} />) : <EmptyState {...empty} />
        }}
      </PagedList>
    </div>
  )
}

interface FullCardsProps extends ChapterFeedProps {
  cards: readonly ContentCard[]
  isComplete: boolean
}

function FullCards({ cards, isComplete, sortType, chapterSettings, voteSettings }: FullCardsProps) {
  const ordered = useMemo(() => orderFeed(cards, sortType), [cards, sortType])
  const last = isComplete ? ordered.at(-1)?._id : undefined
  const renderCard = useCallback(
    (card: ContentCard) => (
      <ContentCardView card={card} isLast={card._id === last} chapterSettings={chapterSettings} voteSettings={voteSettings} />
    ),
    [last, chapterSettings, voteSettings],
  )
  return <CardList cards={ordered}>{renderCard}</CardList>
}

function useEmptyTexts(isFiltered: boolean) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  if (isFiltered) return { declaration: t('no_tagged_posts.declaration', 'No posts with these tags') }
  return {
    declaration: t('nothing_posted.declaration', 'Nothing here yet'),
    instruction: t('nothing_posted.instruction', 'Posts shared in this channel will appear here.'),
  }
}

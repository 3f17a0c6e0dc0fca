import { GetChapterChildren } from 'qv-core/graphql/card/generated/queries'
import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { logger } from 'qv-core/services/logger'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { useCallback, useEffect, useEffectEvent, useMemo } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { CardList } from '../card/CardList'
import { ContentCardView } from '../card/ContentCardView'
import type { ChapterSettings, ContentCard } from '../card/contentCard'
import type { VoteSettings } from '../voting/voteTypes'
import { BigScreenBody } from './BigScreenBody'
import './ChapterFeed.css'
import { VoteOrSkipButton } from '../voting/screens'
import { orderFeed, rankPosts } from './feedOrder'
import type { Tag } from './TagFilter'

const log = logger('ChapterFeed')

const CHAPTER_FEED_PAGE_SIZE = 10
const POLL_INTERVAL = 10_000
/** The next posts are on their way before the reader sees the end. */
const NEXT_PAGE_OFFSET = 800

export interface ChapterFeedProps {
  /** The address word of the card whose posts are listed. */
  currentTerminalUrl?: string | null
  sortType: FilterType
  tagFilters?: readonly Tag[]
  chapterSettings?: ChapterSettings | null
  voteSettings?: VoteSettings | null
  /** Shown behind the posts that are voted on. */
  backgroundImage?: string
  /** A button in place of loading while the reader scrolls. */
  manualFetchMore?: boolean
  gotoDefaultChapterSort?(): void
  /** Called when nothing is left to vote on. */
  noContentToVoteOrSkip?(): void
}

const NO_TAGS: readonly Tag[] = []

/** The posts of a chapter: as cards, as a leaderboard, or one by one to vote on. */
export function ChapterFeed(props: ChapterFeedProps) {
  const { currentTerminalUrl: url, sortType, tagFilters = NO_TAGS, manualFetchMore } = props
  const { t } = useTranslation('common', { keyPrefix: 'global' })
  const { queryResult, setRef, getNextPage } = useInfiniteScrollQuery({
    query: {
      query: GetChapterChildren,
      options: {
        variables: { url: url ?? '', limit: CHAPTER_FEED_PAGE_SIZE, sortType, tags: tagFilters.map(({ _id }) => _id) },
        skip: !url,
      },
    },
    visibleOffset: NEXT_PAGE_OFFSET,
  })
  const { data, error, startPolling, stopPolling } = queryResult
  const page = data?.paginatedChildrenFromCard
  const cards = page?.results as ContentCard[] | undefined
  const isVote = sortType === FilterType.Vote
  const isEmptyVote = isVote && cards?.length === 0

  const tellNothingIsLeft = useEffectEvent(() => props.noContentToVoteOrSkip?.())
  useEffect(() => {
    if (isEmptyVote) tellNothingIsLeft()
  }, [isEmptyVote])

  const isLive = sortType === FilterType.Leaderboard
  useEffect(() => {
    if (!isLive) return
    startPolling(POLL_INTERVAL)
    return stopPolling
  }, [isLive, startPolling, stopPolling])

  useEffect(() => {
    if (error) log.error(error)
  }, [error])

  if (error && !cards) {
    return (
      <EmptyState
        type="error"
        declaration={t('introContentErr.declaration', "Something isn't right here")}
        instruction={t('introContentErr.instruction', 'This part of the page could not be shown. The rest still works.')}
      />
    )
  }
  if (!cards) return <LoadingIndicator type="skeleton" size="fill" repeat />
  if (isVote) {
    return <VoteOrSkipButton {...props} {...{ startPolling, stopPolling }} childrenFromCard={cards} fetchMore={getNextPage} />
  }

  const rows = sortType === FilterType.Leaderboard ? rankPosts(cards) : cards
  if (rows.length === 0) return <NoPosts isFiltered={tagFilters.length > 0} />
  return (
    <div id={`${url}-fade-in`} className="chapter-feed">
      {sortType === FilterType.Leaderboard ? (
        rankPosts(cards).map((row) => <BigScreenBody key={row.post._id} {...row} />)
      ) : (
        <FullCards {...props} cards={cards} isComplete={!page?.hasMore} />
      )}
      {page?.hasMore && manualFetchMore && (
        <Button variant="secondary" loading={queryResult.loading} onClick={getNextPage}>
          {t('actions.feed.view_more', 'View more')}
        </Button>
      )}
      {page?.hasMore && !manualFetchMore && (
        <div ref={setRef}>
          <LoadingIndicator type="skeleton" size="fill" count={1} />
        </div>
      )}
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
  const draw = useCallback(
    (card: ContentCard) => (
      <ContentCardView card={card} isLast={card._id === last} chapterSettings={chapterSettings} voteSettings={voteSettings} />
    ),
    [last, chapterSettings, voteSettings],
  )
  return <CardList cards={ordered}>{draw}</CardList>
}

function NoPosts({ isFiltered }: { isFiltered: boolean }) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  if (isFiltered) return <EmptyState type="nocontent" declaration={t('no_tagged_posts.declaration', 'No posts with these tags')} />
  return (
    <EmptyState
      type="nocontent"
      declaration={t('nothing_posted.declaration', 'Nothing here yet')}
      instruction={t('nothing_posted.instruction', 'What people share in this chapter appears here.')}
    />
  )
}

import type { ContentCard } from '../card/contentCard'
import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { ChapterFeedProps } from './ChapterFeed'

// What the chapters open and show of other features. Each becomes a lazy import as soon as it is there.

export const ChannelsCard = lazyScreen(() => import('../group/channels/ChannelsCard'))

interface VoteOrSkipProps
  extends Pick<ChapterFeedProps, 'chapterSettings' | 'voteSettings' | 'backgroundImage' | 'gotoDefaultChapterSort'> {
  childrenFromCard: readonly ContentCard[]
  initialRetrieveCount: number
  fetchMore(): Promise<unknown>
  startPolling(interval: number): void
  setSortOfChapter: ChapterFeedProps['setSortType']
}
export const VoteOrSkipButton = notBuiltYet<VoteOrSkipProps>('Vote')

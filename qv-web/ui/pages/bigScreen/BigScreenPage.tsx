import { useGetBigScreenBooksFromShelfQuery } from 'qv-core/graphql/card/generated/queries'
import { useParams } from 'react-router'
import { BigScreenBody } from '../../components/chapter/BigScreenBody'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { LeaderboardBoard } from './LeaderboardBoard'
import { DEFAULT_PAGE_LIMIT, rankedChapters } from './visibleChapters'

const BIG_SCREEN_POLL_INTERVAL = 5000

/** The best posts of a shelf's books, for a large screen in a room. It updates by itself. */
export default function BigScreenPage() {
  const { shelfName = '' } = useParams()
  return (
    <div className="bigscreen-page">
      <BigScreenLeaderboard key={shelfName} currentURL={shelfName} />
    </div>
  )
}

function BigScreenLeaderboard({ currentURL }: { currentURL: string }) {
  const result = useGetBigScreenBooksFromShelfQuery({
    variables: { url: currentURL, chapterLimit: DEFAULT_PAGE_LIMIT + 1, chapterOffset: 0 },
    pollInterval: BIG_SCREEN_POLL_INTERVAL,
  })
  // If a refetch fails, keep showing the previous data.
  const data = result.data ?? result.previousData

  if (result.error && !data) return <LoadFailure error={result.error} retry={result.refetch} />
  if (!data) return <LoadingIndicator />
  const books = data.booksFromShelf?.map((book) => ({ ...book, children: rankedChapters(book) }))
  return (
    <LeaderboardBoard library={data.shelf?.rootLibrary} shelf={books} pageLimit={DEFAULT_PAGE_LIMIT}>
      {(post, rank, { library_settings }) => (
        <BigScreenBody key={post._id} post={post} chapterSettings={library_settings} rank={rank} bigScreenView />
      )}
    </LeaderboardBoard>
  )
}

import { useGetFullScreenBooksFromShelfQuery } from 'qv-core/graphql/card/generated/queries'
import { useParams, useSearchParams } from 'react-router'
import { ContentCardView } from '../../components/card/ContentCardView'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { LeaderboardBoard } from '../bigScreen/LeaderboardBoard'
import { readPageLimit } from '../bigScreen/visibleChapters'

/** The best posts of a shelf's books as full cards, in scrolling columns. */
export default function FullScreenPage() {
  const { shelfName = '' } = useParams()
  const [search] = useSearchParams()
  return (
    <div className="bigscreen-page">
      <FullScreenLeaderboard key={shelfName} currentURL={shelfName} pageLimit={readPageLimit(search.get('pageLimit'))} />
    </div>
  )
}

function FullScreenLeaderboard({ currentURL, pageLimit }: { currentURL: string; pageLimit: number }) {
  const { data, error, refetch } = useGetFullScreenBooksFromShelfQuery({ variables: { url: currentURL } })

  if (error && !data) return <LoadFailure error={error} retry={refetch} />
  if (!data) return <LoadingIndicator />
  return (
    <LeaderboardBoard library={data.shelf?.rootLibrary} shelf={data.booksFromShelf} pageLimit={pageLimit} scrollable>
      {(post, rank, { library_settings, vote_settings }) => (
        <ContentCardView
          key={post._id}
          card={post}
          rank={rank}
          chapterSettings={library_settings}
          voteSettings={vote_settings}
          hideTopRightDropdown
        />
      )}
    </LeaderboardBoard>
  )
}

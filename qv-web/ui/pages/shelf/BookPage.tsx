import { Navigate, useParams } from 'react-router'
import { ChapterPage } from '../../components/chapter/ChapterPage'
import { CurrentChapterProvider } from '../../components/chapter/CurrentChapterProvider'
import { constructUrl, type Shelf, sortByRank } from '../../components/shelf/libraryCards'
import { useShelfBooks } from '../../components/shelf/useShelfBooks'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'

/** A book of a shelf, opened at the chapter in the URL or at the first one. */
export default function BookPage() {
  const { shelfName = '', bookName = '' } = useParams()
  const { shelf, books, error, loading, refetch } = useShelfBooks(shelfName)
  const book = books?.find(({ url }) => url === bookName)

  if (error && !book) return <LoadFailure error={error} retry={refetch} />
  // A new book isn't in the cached list yet.
  if (loading && !book) return <LoadingIndicator />
  if (!shelf || !book) return <ClosedBook shelf={shelf} />

  const path = constructUrl(shelfName, bookName)
  return (
    <CurrentChapterProvider key={path} bookPath={path} firstChapter={sortByRank(book.children)[0]?.url}>
      <ChapterPage shelf={shelf} book={book} />
    </CurrentChapterProvider>
  )
}

/** Redirects viewers without access to the book: to the group's page, which explains how to join, or to the shelf. */
function ClosedBook({ shelf }: { shelf?: Shelf | null }) {
  const group = shelf?.reference?.groupSource
  if (group) return <Navigate replace to={`/g/${group._id}?showNonMemberModal=true`} />
  return <Navigate replace to={shelf ? constructUrl(shelf.url) : '/404'} />
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { CARD_BOOK } from '../../components/card/cardTypes'
import { ErrorBoundary } from '../../components/generic/ErrorBoundary'
import { canCreate } from '../../components/shelf/canCreate'
import { type Book, constructUrl, type Shelf, sortByRank } from '../../components/shelf/libraryCards'
import { NewBookInput } from '../../components/shelf/NewBookInput'
import { ShelfBrowse } from '../../components/shelf/ShelfBrowse'
import { UpdateCardModal } from '../../components/shelf/UpdateCardModal'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import './ShelfBookGrid.css'

interface ShelfBookGridProps {
  shelf: Shelf
  books?: readonly Book[] | null
  error?: unknown
  refetch(): unknown
}

/** The books of a shelf. Editors can reorder them and add new ones. */
export function ShelfBookGrid({ shelf, books, error, refetch }: ShelfBookGridProps) {
  const { currentUser } = useCurrentUser()
  const isEditor = shelf.loggedInUserCanEdit

  if (error && !books) return <LoadFailure error={error} retry={refetch} />
  if (!books) return <LoadingIndicator />
  const items = books.map((book) => ({
    key: book._id,
    title: book.title,
    picture: book.media?.thumb,
    url: constructUrl(shelf.url, book.url, sortByRank(book.children)[0]?.url),
    menu: book.loggedInUserCanEdit && <UpdateCardModal cardToEdit={book} />,
    book,
  }))
  return (
    <section className="shelf-book-grid">
      {isEditor && canCreate(currentUser, CARD_BOOK) && (
        <ErrorBoundary>
          <NewBookInput shelf={shelf} />
        </ErrorBoundary>
      )}
      <ShelfBrowse items={items} dragAndDropReorder={isEditor} />
    </section>
  )
}

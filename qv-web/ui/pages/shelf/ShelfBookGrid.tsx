import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { CARD_BOOK } from '../../components/card/cardTypes'
import { ErrorBoundary } from '../../components/generic/ErrorBoundary'
import { type Book, byRank, libraryPath, type Shelf } from '../../components/shelf/libraryCards'
import { mayCreate } from '../../components/shelf/mayCreate'
import { NewBookInput } from '../../components/shelf/NewBookInput'
import { ShelfBrowse } from '../../components/shelf/ShelfBrowse'
import { UpdateCardModal } from '../../components/shelf/UpdateCardModal'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import './ShelfBookGrid.css'

interface ShelfBookGridProps {
  shelf: Shelf
  books?: readonly Book[] | null
  error?: unknown
}

/** The books of a shelf. Editors put them in order and add new ones. */
export function ShelfBookGrid({ shelf, books, error }: ShelfBookGridProps) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  const { currentUser } = useCurrentUser()
  const isEditor = shelf.loggedInUserCanEdit

  if (error && !books) {
    return (
      <EmptyState
        type="error"
        declaration={t('declaration', "Something isn't right here")}
        instruction={t('instruction', 'This part of the page could not be shown. The rest still works.')}
      />
    )
  }
  if (!books) return <LoadingIndicator type="book" size="large" />
  const items = books.map((book) => ({
    key: book._id,
    title: book.title,
    picture: book.media?.thumb,
    url: libraryPath(shelf.url, book.url, byRank(book.children)[0]?.url),
    menu: book.loggedInUserCanEdit && <UpdateCardModal cardToEdit={book} />,
    book,
  }))
  return (
    <section className="shelf-book-grid">
      {isEditor && mayCreate(currentUser, CARD_BOOK) && (
        <ErrorBoundary>
          <NewBookInput shelf={shelf} />
        </ErrorBoundary>
      )}
      <ShelfBrowse items={items} dragAndDropReorder={isEditor} />
    </section>
  )
}

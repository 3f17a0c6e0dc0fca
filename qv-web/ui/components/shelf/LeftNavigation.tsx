import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { Link, useLocation, useNavigate } from 'react-router'
import { IconButton } from '../../dsc/button/IconButton'
import { ArrowLeftIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../dsc/image/gradientBackground'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import { CARD_CHAPTER } from '../card/cardTypes'
import { useCurrentChapter } from '../chapter/CurrentChapterProvider'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import { hasBackButton } from '../navigation/hasBackButton'
import { usePlainText } from '../search/usePlainText'
import { ChapterLinks } from './ChapterLinks'
import { CreateChapter } from './CreateChapter'
import './LeftNavigation.css'
import { canCreate } from './canCreate'
import { type Book, chosenPicture, constructUrl, type Shelf, sortByRank } from './libraryCards'
import { buildResourceMenu } from './libraryMenu'
import { useLibraryActions } from './useLibraryActions'

/** The panel beside a book, with its header and chapters. */
export function LeftNavigation({ shelf, book }: { shelf: Shelf; book: Book }) {
  const { currentUser } = useCurrentUser()
  const { currentChapter, setCurrentChapterAndScrollToIt } = useCurrentChapter()
  return (
    <nav className="left-nav-wrapper" aria-label={book.title ?? undefined}>
      <BookHeader shelf={shelf} book={book} isMember={Boolean(currentUser)} />
      <div className="ln-links-container">
        <ChapterLinks
          book={book}
          chapters={sortByRank(book.children)}
          shelfUrl={shelf.url}
          current={currentChapter}
          canReorder={shelf.loggedInUserCanEdit}
          onChoose={(url) => setCurrentChapterAndScrollToIt(url, false)}
        />
        {book.loggedInUserCanEdit && canCreate(currentUser, CARD_CHAPTER) && (
          <ErrorBoundary>
            <CreateChapter key={book._id} parent={book} />
          </ErrorBoundary>
        )}
      </div>
    </nav>
  )
}

function BookHeader({ shelf, book, isMember }: { shelf: Shelf; book: Book; isMember: boolean }) {
  const { t } = useTranslation()
  const { move, editTags, report, ...actions } = useLibraryActions(book, constructUrl(shelf.url))
  // A group's books can't be moved elsewhere.
  const menuList = buildResourceMenu(book, shelf.group ? actions : { ...actions, move }, t)
  const cover = chosenPicture(book.media?.thumb, shelf.media?.thumb) ?? getDefaultCoverImage(book.title)
  return (
    <header className="ln-header-container" style={getGradientBackgroundStyle(cover, 0.45, 0.6)}>
      <BackButton />
      <Avatar name={book.title} picture={chosenPicture(book.media?.icon)} size={52} isPerson={false} />
      <div className="ln-header-content">
        <h2>{book.title}</h2>
        <BookOrigin book={book} />
      </div>
      {isMember && <DropdownMenu menuList={menuList} inverted="nobg" />}
    </header>
  )
}

function BookOrigin({ book }: { book: Book }) {
  const toPlainText = usePlainText()
  const group = book.reference?.groupSource
  if (group) return <Link to={`/g/${group._id}`}>By {group.profile?.full_name}</Link>
  return book.author?.profile?.full_name && book.body ? <p>{toPlainText(book.body)}</p> : null
}

/** Shown where the frame has no back button. */
function BackButton() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const navigate = useNavigate()
  if (hasBackButton(pathname) || window.history.length < 2) return null
  return (
    <IconButton className="left-nav-back-button" label={t('common:global.nav.back_to', 'Back')} onClick={() => navigate(-1)}>
      <ArrowLeftIcon />
    </IconButton>
  )
}

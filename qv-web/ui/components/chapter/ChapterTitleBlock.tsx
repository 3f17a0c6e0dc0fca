import { useCurrentUser } from 'qv-core/client/currentUser'
import { Link } from 'react-router'
import { StarIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { type Book, type Chapter, constructUrl, pictureOfChapter, type Shelf } from '../shelf/libraryCards'
import './ChapterTitleBlock.css'

interface ChapterTitleBlockProps {
  chapter?: Chapter
  book: Book
  shelf: Shelf
  className?: string
}

/** The chapter's title and location. */
export function ChapterTitleBlock({ chapter, book, shelf, className = '' }: ChapterTitleBlockProps) {
  const { currentUser } = useCurrentUser()
  const picture = pictureOfChapter(chapter, book)
  const pinnedItems = book.rootLibrary?.library_settings?.dashboardContentItems
  const isOnDashboard = pinnedItems?.some((item) => item?.url && item.url === chapter?.url)
  const parent = getParentLink(book, shelf, Boolean(currentUser))
  return (
    <section className={`chapter-title-block ${className}`}>
      {picture && <Avatar picture={picture} size={40} isPerson={false} />}
      <div>
        <h1>
          <bdi>{(chapter ?? book).title || '-'}</bdi>
          {isOnDashboard && <StarIcon size={18} />}
        </h1>
        <p>
          {parent && <Link to={parent.path}>{parent.name}</Link>}
          {parent && chapter && ' › '}
          {chapter && (book.title || '-')}
        </p>
      </div>
    </section>
  )
}

/** A link to the group if the book is its own, otherwise to the shelf. Logged-in users have the link to the group in the bar above. */
function getParentLink({ subtype, reference }: Book, shelf: Shelf, isLoggedIn: boolean) {
  const group = reference?.groupSource
  if (!subtype || !group) return { path: constructUrl(shelf.url), name: shelf.title }
  return isLoggedIn ? undefined : { path: `/g/${group._id}`, name: group.profile?.full_name }
}

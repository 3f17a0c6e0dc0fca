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

/** What the chapter is called, and where it lies. */
export function ChapterTitleBlock({ chapter, book, shelf, className = '' }: ChapterTitleBlockProps) {
  const { currentUser } = useCurrentUser()
  const pins = book.rootLibrary?.library_settings?.dashboardContentItems
  const isOnDashboard = pins?.some((item) => item?.url && item.url === chapter?.url)
  const group = book.subtype ? book.reference?.groupSource : undefined
  const place = group ? { path: `/g/${group._id}`, name: group.profile?.full_name } : { path: constructUrl(shelf.url), name: shelf.title }
  // The bar above names the group for members.
  const isNamedAbove = group && currentUser
  return (
    <section className={`chapter-title-block ${className}`}>
      <Avatar name={book.title} picture={pictureOfChapter(chapter, book)} size={40} isPerson={false} />
      <div>
        <h1>
          <bdi>{(chapter ?? book).title || '-'}</bdi>
          {isOnDashboard && <StarIcon size={18} />}
        </h1>
        <p>
          {!isNamedAbove && (
            <>
              <Link to={place.path}>{place.name}</Link> ›{' '}
            </>
          )}
          {book.title || '-'}
        </p>
      </div>
    </section>
  )
}

import { Link } from 'react-router'
import { StarIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { type Book, type Chapter, chosenPicture, constructUrl, type Shelf } from '../shelf/libraryCards'
import './ChapterTitleBlock.css'

interface ChapterTitleBlockProps {
  chapter?: Chapter
  book: Book
  shelf: Shelf
  className?: string
}

/** What the chapter is called, and where it lies. */
export function ChapterTitleBlock({ chapter, book, shelf, className = '' }: ChapterTitleBlockProps) {
  const picture = chosenPicture(chapter?.media?.icon)
  const pins = book.rootLibrary?.library_settings?.dashboardContentItems
  const isOnDashboard = pins?.some((item) => item?.url && item.url === chapter?.url)
  const place = getPlace(book, shelf)
  return (
    <section className={`chapter-title-block ${className}`}>
      {picture && <Avatar picture={picture} size={44} isPerson={false} />}
      <div>
        <h1>
          <bdi>{(chapter ?? book).title || '-'}</bdi>
          {isOnDashboard && <StarIcon size={18} />}
        </h1>
        <p>
          <Link to={place.path}>{place.name}</Link> › {book.title || '-'}
        </p>
      </div>
    </section>
  )
}

/** A group's own books, such as the one of its channels, are at home on the group's page. */
function getPlace({ subtype, reference }: Book, shelf: Shelf) {
  const group = reference?.groupSource
  if (subtype && group) return { path: `/g/${group._id}`, name: group.profile?.full_name }
  return { path: constructUrl(shelf.url), name: shelf.title }
}

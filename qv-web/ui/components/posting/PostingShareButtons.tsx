import { IconButton } from '../../dsc/button/IconButton'
import { BookmarkIcon, ShareIcon } from '../../dsc/icons'

interface PostingShareButtonsProps {
  share(): void
  bookmark(): void
  isBookmarked?: boolean | null
  mayBookmark: boolean
  /** For the pointer that rests on it. */
  bookmarkTitle?: string
}

export const PostingShareButtons = ({
  share,
  bookmark,
  isBookmarked,
  mayBookmark,
  bookmarkTitle = 'Bookmark',
}: PostingShareButtonsProps) => (
  <span className="posting-share">
    <IconButton label="Share Posting" onClick={share}>
      <ShareIcon />
    </IconButton>
    {mayBookmark && (
      <IconButton label="Bookmark" title={bookmarkTitle} aria-pressed={Boolean(isBookmarked)} onClick={bookmark}>
        <BookmarkIcon />
      </IconButton>
    )}
  </span>
)

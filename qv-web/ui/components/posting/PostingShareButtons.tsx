import { IconButton } from '../../dsc/button/IconButton'
import { BookmarkIcon, ShareIcon } from '../../dsc/icons'

interface PostingShareButtonsProps {
  share(): void
  bookmark(): void
  isBookmarked?: boolean | null
  canBookmark: boolean
  /** Shown when the pointer rests on the button. */
  bookmarkTitle?: string
}

export const PostingShareButtons = ({
  share,
  bookmark,
  isBookmarked,
  canBookmark,
  bookmarkTitle = 'Bookmark',
}: PostingShareButtonsProps) => (
  <span className="posting-share">
    <IconButton label="Share Posting" onClick={share}>
      <ShareIcon />
    </IconButton>
    {canBookmark && (
      <IconButton label="Bookmark" title={bookmarkTitle} aria-pressed={Boolean(isBookmarked)} onClick={bookmark}>
        <BookmarkIcon />
      </IconButton>
    )}
  </span>
)

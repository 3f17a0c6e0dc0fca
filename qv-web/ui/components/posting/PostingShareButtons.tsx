import { IconButton } from '../../dsc/button/IconButton'
import { BookmarkIcon, ShareIcon } from '../../dsc/icons'

interface PostingShareButtonsProps {
  share(): void
  bookmark(): void
  isBookmarked?: boolean | null
  mayBookmark: boolean
}

export const PostingShareButtons = ({ share, bookmark, isBookmarked, mayBookmark }: PostingShareButtonsProps) => (
  <span className="posting-share">
    <IconButton label="Share Posting" onClick={share}>
      <ShareIcon />
    </IconButton>
    {mayBookmark && (
      <IconButton label="Bookmark" aria-pressed={Boolean(isBookmarked)} onClick={bookmark}>
        <BookmarkIcon />
      </IconButton>
    )}
  </span>
)

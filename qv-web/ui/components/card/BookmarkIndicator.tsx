import { useTranslation } from 'react-i18next'
import './BookmarkIndicator.css'

/** A ribbon on cards that the viewer has bookmarked. */
export function BookmarkIndicator({ isBookmarked }: { isBookmarked: boolean | null | undefined }) {
  const { t } = useTranslation()
  return isBookmarked ? <div role="img" aria-label={t('common:bookmarked', 'Bookmarked')} className="bookmark-indicator" /> : null
}

import { useTranslation } from 'react-i18next'
import { getGradientBackgroundStyle } from '../../dsc/image/gradientBackground'
import type { BoardBook } from './LeaderboardBoard'

interface BigScreenMenuProps {
  books: readonly BoardBook[]
  currentBookID: string
  isOpen: boolean
  handleSelect(bookID: string): void
}

/** The other books of the shelf. */
export function BigScreenMenu({ books, currentBookID, isOpen, handleSelect }: BigScreenMenuProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.leaderboard.bigScreenMenu' })
  return (
    <nav className={`leaderboard-menu ${isOpen ? 'open' : ''}`} inert={!isOpen}>
      {books
        .filter(({ _id }) => _id !== currentBookID)
        .map(({ _id, title, media }) => (
          <button
            key={_id}
            type="button"
            dir="auto"
            style={getGradientBackgroundStyle(media?.thumb, 0.3, 0.6)}
            onClick={() => handleSelect(_id)}
          >
            {t('book_title', '{{bookTitle}}', { bookTitle: title })}
          </button>
        ))}
    </nav>
  )
}

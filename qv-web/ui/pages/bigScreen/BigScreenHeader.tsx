import { getBrandLogos } from 'qv-core/config/brandedConfig'
import { useTranslation } from 'react-i18next'
import { ChevronDownIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { getGradientBackgroundStyle } from '../../dsc/image/gradientBackground'
import type { BoardBook, BoardLibrary } from './LeaderboardBoard'

interface BigScreenHeaderProps {
  library: BoardLibrary
  currentBook: BoardBook
  isMenuOpen: boolean
  handleToggle(): void
}

export function BigScreenHeader({ library, currentBook, isMenuOpen, handleToggle }: BigScreenHeaderProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.leaderboard.bigScreenHeader' })
  const { title, media } = currentBook
  const [, whiteLogo] = getBrandLogos()
  return (
    <header className="leaderboard-header" style={getGradientBackgroundStyle(media?.thumb, 0.5, 0.7)}>
      {library && <img className="leaderboard-logo" src={library.media?.logoLight || whiteLogo} alt={library.title ?? ''} />}
      <Avatar name={title} picture={media?.icon} size={56} isPerson={false} />
      <div>
        <span className="leaderboard-top">{t('top', 'Top 3')}</span>
        <h1>
          <button type="button" aria-expanded={isMenuOpen} onClick={handleToggle}>
            <span dir="auto">{t('current_book_title', '{{currentBookTitle}}', { currentBookTitle: title })}</span>
            <ChevronDownIcon />
          </button>
        </h1>
      </div>
    </header>
  )
}

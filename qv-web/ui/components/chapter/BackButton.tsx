import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { IconButton } from '../../dsc/button/IconButton'
import { ArrowLeftIcon } from '../../dsc/icons'

/** Only shown on narrow screens, where a book hides the app's own top bar. */
export function BackButton() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  return (
    <IconButton
      className="mobile-only chapter-back-button"
      label={t('common:imports.qvWeb.ui.components.chapter.BackButton.label', 'Back button')}
      onClick={() => navigate(-1)}
    >
      <ArrowLeftIcon size={22} />
    </IconButton>
  )
}

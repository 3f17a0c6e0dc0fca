import { useTranslation } from 'react-i18next'
import { MoreIcon } from '../../dsc/icons'
import './FlaggedNotice.css'

/** Replaces a reported card until the viewer chooses to see it. */
export function FlaggedNotice({ reveal }: { reveal(): void }) {
  const { t } = useTranslation()
  const reason = t(
    'common:imports.qvWeb.ui.components.card.contentCard.flagged_content_moderation',
    'This has been reported and is hidden.',
  )
  return (
    <div className="flagged-notice">
      <em>{reason}</em>
      <button type="button" className="dropdown-dots" aria-label="Show Media" title="Show Media" onClick={reveal}>
        <MoreIcon />
      </button>
    </div>
  )
}

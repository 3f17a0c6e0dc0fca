import { useTranslation } from 'react-i18next'
import './IncompletePrintNotice.css'

/** Printed below an incomplete list, because the browser's own print command doesn't wait for the remaining pages. */
export function IncompletePrintNotice() {
  const { t } = useTranslation()
  return (
    <p className="incomplete-print-notice">
      {t('common:more_follows', 'There is more. Only what was loaded on the screen has been printed.')}
    </p>
  )
}

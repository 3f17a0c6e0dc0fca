import { useTranslation } from 'react-i18next'
import './IncompletePrintNotice.css'

/** Stands before the way to a list's next page. The browser's own menu prints at once what is there, and the paper says so. */
export function IncompletePrintNotice() {
  const { t } = useTranslation()
  return (
    <p className="incomplete-print-notice">
      {t('common:more_follows', 'There is more. Only what was loaded on the screen has been printed.')}
    </p>
  )
}

import { useDismissReportsMutation } from 'qv-core/graphql/card/generated/mutations'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { useAction } from '../generic/useAction'
import './FlaggedNotice.css'

/** Tells admins that reports hide the card from others, and lets them show it again. */
export function HiddenByReportsNotice({ url }: { url: string | null | undefined }) {
  const { t } = useTranslation()
  const [dismissReports] = useDismissReportsMutation()
  const [showAgain, { isRunning }] = useAction(() => dismissReports({ variables: { url: url ?? '' } }))
  return (
    <div className="flagged-notice">
      <em>{t('common:hidden_by_reports', 'This has been reported and is hidden from others.')}</em>
      <Button variant="secondary" onClick={showAgain} loading={isRunning}>
        {t('common:show_again', 'Show again')}
      </Button>
    </div>
  )
}

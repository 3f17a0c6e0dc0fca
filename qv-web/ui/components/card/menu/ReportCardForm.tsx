import { useFlagContentMutation } from 'qv-core/graphql/card/generated/mutations'
import { type FormEvent, useContext } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { useGuardedClose } from '../../../dsc/overlay/useCloseGuard'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useDraftState } from '../../editing/FormDraft'
import { useAction } from '../../generic/useAction'
import type { CardScreenProps } from '../screens'
import '../../../dsc/overlay/ConfirmationDialog.css'

/** Reports a card to the admins. */
export function ReportCardForm({ card, close }: CardScreenProps) {
  const { t } = useTranslation()
  const { showToast } = useContext(ToastContext)
  const leave = useGuardedClose(close)
  const [reason, setReason] = useDraftState('reason', '')
  const [flagContent] = useFlagContentMutation()

  const [report, { isRunning, error }] = useAction(
    async () => {
      await flagContent({ variables: { url: card.url ?? '', reason: reason.trim() } })
      close()
      showToast(t('common:imports.qvWeb.ui.components.card.contentCard.alert_flagging', "Thank you. We'll look into it."), null, 5000)
    },
    { showsError: true },
  )
  function send(event: FormEvent) {
    event.preventDefault()
    report()
  }

  return (
    <form className="confirmation" onSubmit={send}>
      <h2>{t('common:imports.qvWeb.ui.components.card.contentCard.prompt', 'Why are you reporting this?')}</h2>
      <FilledTextField
        multiline
        label={t('common:report_reason', 'Reason')}
        value={reason}
        onChange={setReason}
        error={Boolean(error)}
        helperText={error}
      />
      <div className="confirmation-buttons">
        <Button variant="secondary" onClick={leave}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button type="submit" loading={isRunning} disabled={!reason.trim()}>
          {t('common:imports.qvWeb.ui.components.card.contentCard.top_right_list.report', 'Report')}
        </Button>
      </div>
    </form>
  )
}

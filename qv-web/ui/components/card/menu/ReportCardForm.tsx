import { useFlagContentMutation } from 'qv-core/graphql/card/generated/mutations'
import { type FormEvent, useContext, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { useLeave } from '../../../dsc/overlay/useClosing'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useChange } from '../../generic/useChange'
import type { CardScreenProps } from '../screens'
import '../../../dsc/overlay/ConfirmationDialog.css'

/** Tells those who look after a place what is wrong with a card. */
export function ReportCardForm({ card, close }: CardScreenProps) {
  const { t } = useTranslation()
  const { showToast } = useContext(ToastContext)
  const leave = useLeave(close)
  const [reason, setReason] = useState('')
  const [flagContent] = useFlagContentMutation()

  const [report, { isRunning, failure }] = useChange(
    async () => {
      await flagContent({ variables: { url: card.url ?? '', reason: reason.trim() } })
      close()
      showToast(t('common:imports.qvWeb.ui.components.card.contentCard.alert_flagging', 'Thank you. We will look at it.'), null, 5000)
    },
    { showsFailure: true },
  )
  function send(event: FormEvent) {
    event.preventDefault()
    report()
  }

  return (
    <form className="confirmation" onSubmit={send}>
      <h2>{t('common:imports.qvWeb.ui.components.card.contentCard.prompt', 'Why do you report this?')}</h2>
      <FilledTextField
        multiline
        label={t('common:report_reason', 'Reason')}
        value={reason}
        onChange={setReason}
        error={Boolean(failure)}
        helperText={failure}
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

import { useAddAdminAnnouncementMutation } from 'qv-core/graphql/notification/generated/mutations'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import { SendIcon } from '../../../../dsc/icons'
import { TextField } from '../../../../dsc/input/TextField'
import { useAction } from '../../../generic/useAction'
import { useCardEdit } from '../useCardEdit'

const MIN_LENGTH = 3

/** Sends an announcement to all members of a card. */
export function SendAdminNotificationContainer({ cardUrl }: { cardUrl: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.editScreen.sendAdminNotificationContainer' })
  const { announcement: message, setAnnouncement: setMessage } = useCardEdit()
  const [addAnnouncement] = useAddAdminAnnouncementMutation()

  const [send, { isRunning, isDone, error }] = useAction(
    async () => {
      await addAnnouncement({ variables: { cardUrl, message } })
      setMessage('')
    },
    { confirm: t('send_message_prompt', 'Send this to all members?', { title: '' }), confirmLabel: t('send', 'Send'), showsError: true },
  )

  return (
    <>
      <TextField
        rows={3}
        maxLength={470}
        placeholder={t('text_area_placeholder', 'Write to all members')}
        value={message}
        disabled={isRunning}
        onChange={setMessage}
      />
      {message.length >= MIN_LENGTH && (
        <Button variant="secondary" icon={<SendIcon size={18} />} loading={isRunning} onClick={send}>
          {t('send', 'Send')}
        </Button>
      )}
      <p role="status" className={error ? 'input-validation-msg' : undefined}>
        {error ?? (isRunning ? t('sending', 'Sending...') : isDone && !message && t('sent', 'Sent.'))}
      </p>
    </>
  )
}

import { useAddAdminAnnouncementMutation } from 'qv-core/graphql/notification/generated/mutations'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import { SendIcon } from '../../../../dsc/icons'
import '../../../../dsc/input/field.css'
import { GrowingTextArea } from '../../../../dsc/input/GrowingTextArea'
import { useConfirmation } from '../../../../dsc/overlay/useConfirmation'

const SHORTEST = 3

/** Writes to all members of a card. */
export function SendAdminNotificationContainer({ cardUrl }: { cardUrl: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.editScreen.sendAdminNotificationContainer' })
  const confirm = useConfirmation()
  const [message, setMessage] = useState('')
  const [addAnnouncement, { loading, data, error, reset }] = useAddAdminAnnouncementMutation()

  async function send() {
    try {
      await addAnnouncement({ variables: { cardUrl, message } })
      setMessage('')
    } catch {
      // Said below the text, which stays.
    }
  }
  function write(text: string) {
    setMessage(text)
    reset()
  }

  const placeholder = t('text_area_placeholder', 'Write to all members')
  return (
    <>
      <GrowingTextArea
        className="text-field"
        maxLength={470}
        placeholder={placeholder}
        aria-label={placeholder}
        value={message}
        disabled={loading}
        onChange={({ target }) => write(target.value)}
      />
      {message.length >= SHORTEST && (
        <Button
          variant="secondary"
          icon={<SendIcon size={18} />}
          loading={loading}
          onClick={() => confirm(t('send_message_prompt', 'Send this to all members?', { title: '' }), send)}
        >
          {t('send', 'Send')}
        </Button>
      )}
      <p role="status" className={error ? 'input-validation-msg' : undefined}>
        {error?.message ?? (loading ? t('sending', 'Sending...') : data && t('sent', 'Sent.'))}
      </p>
    </>
  )
}

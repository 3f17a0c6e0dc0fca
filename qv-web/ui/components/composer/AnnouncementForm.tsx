import { useAddAdminAnnouncementMutation } from 'qv-core/graphql/notification/generated/mutations'
import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { MentionMarkdownEditor } from '../../dsc/markdown/MentionMarkdownEditor'
import { useConfirmBeforeClosing } from '../../dsc/overlay/useCloseGuard'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { useDraftState } from '../editing/FormDraft'
import { useAction } from '../generic/useAction'
import { CharacterCount } from './CharacterCount'
import { ComposerFrame } from './ComposerFrame'
import './NewPostContainer.css'
import { MAX_POST_LENGTH } from './useNewPost'

interface AnnouncementFormProps {
  /** URL of the card whose members get the announcement. */
  cardUrl: string
  close(): void
}

/** Sends an announcement from an admin to all members. */
export default function AnnouncementForm({ cardUrl, close }: AnnouncementFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.editScreen.sendAdminNotificationContainer' })
  const { t: translate } = useTranslation()
  const { showToast } = use(ToastContext)
  const [message, setMessage] = useDraftState('message', '')
  const isWritten = message.trim() !== ''
  const leave = useConfirmBeforeClosing(
    isWritten
      ? translate(
          'common:imports.qvWeb.ui.components.content.newPost.newPostContainer.confirm_close',
          'Are you sure you want to cancel without posting?',
        )
      : undefined,
  )

  const [addAnnouncement] = useAddAdminAnnouncementMutation()
  const [send, { isRunning }] = useAction(
    async () => {
      await addAnnouncement({ variables: { cardUrl, message } })
      showToast(t('sent', 'Sent.'), null, 19_000)
      close()
    },
    { confirm: t('send_message_prompt', 'Send this to all members?', { title: '' }), confirmLabel: t('send', 'Send') },
  )

  return (
    <ComposerFrame title={t('send_announcement', 'Send an announcement')} close={leave ?? close}>
      <div className="new-post-text">
        <MentionMarkdownEditor
          className="new-post-editor"
          placeholder={t('text_area_placeholder', 'Write to all members')}
          defaultValue={message}
          onChange={(getMarkdown) => setMessage(getMarkdown())}
        />
      </div>
      <footer className="new-post-footer announcement-footer">
        <CharacterCount count={MAX_POST_LENGTH - message.length} />
        <Button disabled={!isWritten || message.length > MAX_POST_LENGTH} loading={isRunning} onClick={() => send()}>
          {t('send', 'Send')}
        </Button>
      </footer>
    </ComposerFrame>
  )
}

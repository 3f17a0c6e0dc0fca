import { useCurrentUser } from 'qv-core/client/currentUser'
import { useConfirmBeforeUnload } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useOutgoingText } from 'qv-core/utilities/useOutgoingText'
import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useMessagingState } from '../MessagingProvider'
import { getThreadHeader } from '../threadAppearance'
import type { ThreadMessages } from './useThreadMessages'

/** The message that is being written or edited. With an attachment, it needs no text. */
export function useComposer({ draft, methods }: ThreadMessages['current'], isEdit: boolean, hasAttachment: boolean) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.thread.threadMessageInput' })
  const { currentUser } = useCurrentUser()
  const { showToast } = use(ToastContext)
  const { threadId, selectedThreadData: thread } = useMessagingState()
  const name = thread?._id === threadId ? getThreadHeader(thread, currentUser?._id).name : ''
  const outgoing = useOutgoingText(draft, methods.submitMessageForm, {
    canBeEmpty: hasAttachment,
    reportFailure: () =>
      showToast(
        isEdit
          ? t('edit_not_saved', 'Your edit was not saved. Press "Edit" to see it again.')
          : name
            ? t('not_sent_to', { defaultValue: 'Your message to {{name}} was not sent.', name })
            : t('not_sent', 'Your message was not sent.'),
        null,
        10_000,
      ),
  })
  useConfirmBeforeUnload(() => outgoing.text.trim() !== '' || outgoing.isSending)
  return outgoing
}

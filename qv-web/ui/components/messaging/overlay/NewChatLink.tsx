import { useCurrentUser } from 'qv-core/client/currentUser'
import { useCreateMessageThreadMutation } from 'qv-core/graphql/message/generated/mutations'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { useIsUploading } from '../../../dsc/overlay/useCloseGuard'
import { useAction } from '../../generic/useAction'
import { moveThreadToTop } from '../cachedThreads'
import { useMessagingActions, useMessagingState } from '../MessagingProvider'
import { canStartThread } from './threadForm'

/** Creates the conversation and opens it. */
export function NewChatLink() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.newChatLink' })
  const navigate = useNavigate()
  const { currentUser } = useCurrentUser()
  const { messageContacts, groupName, fileUrl } = useMessagingState()
  const { setMessageContacts, toggleThread } = useMessagingActions()
  const isUploading = useIsUploading()
  const [createThread] = useCreateMessageThreadMutation()

  const [start, { isRunning }] = useAction(async () => {
    if (!currentUser) return
    const participants = [...messageContacts.map(({ user }) => user._id), currentUser._id]
    const { data } = await createThread({
      variables: { input: { participants, displayName: groupName, displayIcon: fileUrl } },
      update: (cache, { data }) => data?.createMessageThread && moveThreadToTop(cache, currentUser._id, data.createMessageThread),
    })
    const thread = data?.createMessageThread
    if (!thread) return
    setMessageContacts([])
    toggleThread(thread._id)
    navigate(`/messages/${thread._id}`, { replace: true })
  })

  return (
    <>
      <LoaderBar isLoading={isRunning} />
      <Button size="small" disabled={!canStartThread({ messageContacts, groupName })} loading={isRunning || isUploading} onClick={start}>
        {messageContacts.length > 1 && window.innerWidth > 320 ? t('start_group_chat', 'Start Group Chat') : t('start_chat', 'Start Chat')}
      </Button>
    </>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { useUpdateMessageThreadMutation } from 'qv-core/graphql/message/generated/mutations'
import { useTranslation } from 'react-i18next'
import { useParams } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { useIsUploading } from '../../../dsc/overlay/useCloseGuard'
import { useAction } from '../../generic/useAction'
import { moveThreadToTop } from '../cachedThreads'
import { contactsOf, useMessagingState } from '../MessagingProvider'
import { canSaveThread } from './threadForm'

export function SaveThreadButton({ close }: { close(): void }) {
  const { t } = useTranslation()
  const { threadId } = useParams()
  const { currentUser } = useCurrentUser()
  const { messageContacts, groupName, fileUrl, selectedThreadData } = useMessagingState()
  const isUploading = useIsUploading()
  const [updateThread] = useUpdateMessageThreadMutation()

  const [save, { isRunning }] = useAction(async () => {
    if (!currentUser || !threadId) return
    const before = contactsOf(selectedThreadData).map(({ user }) => user._id)
    const participants = messageContacts.map(({ user }) => user._id)
    const displayIcon = fileUrl || selectedThreadData?.displayIcon
    await updateThread({
      variables: { input: { threadId, participants, displayName: groupName, displayIcon }, before },
      update: (cache, { data }) => data?.updateMessageThread && moveThreadToTop(cache, currentUser._id, data.updateMessageThread),
    })
    close()
  })

  return (
    <>
      <LoaderBar isLoading={isRunning} />
      <Button size="small" disabled={!canSaveThread({ messageContacts, groupName })} loading={isRunning || isUploading} onClick={save}>
        {t('common:global.verbs.save', 'Save')}
      </Button>
    </>
  )
}

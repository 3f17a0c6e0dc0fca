import { useEffect, useEffectEvent, useId } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { CloseGuardContext, useCloseGuard } from '../../../dsc/overlay/useCloseGuard'
import { contactsOf, useMessagingActions, useMessagingState } from '../MessagingProvider'
import { useMessagesLocation } from '../useMessagesLocation'
import { GroupNameField } from './GroupNameField'
import './MessageOverlay.css'
import { NewChatLink } from './NewChatLink'
import { RecipientPicker } from './RecipientPicker'
import { SaveThreadButton } from './SaveThreadButton'

/** The form for a new conversation, or for one that several people have. */
export function MessageOverlay() {
  const { t } = useTranslation()
  const { messageOverlay, messageContacts } = useMessagingState()
  const id = useId()
  const isEdit = messageOverlay === 'edit'
  const close = useCloseOverlay()
  const { closing } = useCloseGuard(close)
  useEditedThread()

  return (
    <div role="dialog" aria-labelledby={id} className="message-overlay" onKeyDown={({ key }) => key === 'Escape' && close()}>
      <CloseGuardContext value={closing}>
        <header className="message-overlay-header">
          <h2 id={id}>
            {isEdit ? 'Edit Message' : t('common:imports.qvWeb.ui.components.messaging.messageOverlay.new_message', 'New message')}
          </h2>
          <Button variant="quiet" size="small" onClick={close}>
            {t('common:global.verbs.cancel', 'Cancel')}
          </Button>
          {isEdit ? <SaveThreadButton close={close} /> : <NewChatLink />}
        </header>
        {messageContacts.length > 1 && <GroupNameField />}
        <RecipientPicker />
      </CloseGuardContext>
    </div>
  )
}

/** An edit that began above the open conversation ends there, any other where it came from. */
function useCloseOverlay() {
  const navigate = useNavigate()
  const { key } = useLocation()
  const { view } = useMessagesLocation()
  const { setMessageOverlay } = useMessagingActions()
  return () => {
    setMessageOverlay(false)
    if (view === 'thread') return
    // Whoever came by a link has nowhere to go back to.
    if (key === 'default') navigate('/messages')
    else navigate(-1)
  }
}

/** The form is filled as soon as it is known whom it is about. A live message changes nothing about it. */
function useEditedThread() {
  const { selectedThreadData, messageOverlay } = useMessagingState()
  const { setGroupName, setMessageContacts } = useMessagingActions()
  const contacts = contactsOf(selectedThreadData)
  const identity = [selectedThreadData?._id, ...contacts.map(({ user }) => user._id)].join()

  const fill = useEffectEvent(() => {
    if (messageOverlay !== 'edit') return
    setGroupName(selectedThreadData?.displayName ?? '')
    setMessageContacts(contacts)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: only other people or another conversation fill it again
  useEffect(fill, [identity])
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { type KeyboardEvent, useEffect, useEffectEvent, useId, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { CloseGuardContext, useCloseGuard } from '../../../dsc/overlay/useCloseGuard'
import { contactsOf, type MessageContact, useMessagingActions, useMessagingState } from '../MessagingProvider'
import { useMessagesLocation } from '../useMessagesLocation'
import { GroupNameField } from './GroupNameField'
import './MessageOverlay.css'
import { NewChatLink } from './NewChatLink'
import { RecipientPicker } from './RecipientPicker'
import { SaveThreadButton } from './SaveThreadButton'

/** The form that creates a conversation, or edits one with several people. */
export function MessageOverlay() {
  const { t } = useTranslation()
  const { messageOverlay, messageContacts, selectedThreadData } = useMessagingState()
  const { currentUser } = useCurrentUser()
  const id = useId()
  const isEdit = messageOverlay === 'edit'
  const isChosen = (userId: string) => messageContacts.some(({ user }) => user._id === userId)
  const isRemoving = isEdit && messageContacts.length > 0 && !contactsOf(selectedThreadData).every(({ user }) => isChosen(user._id))
  const close = useCloseOverlay()
  const { guard, leave } = useCloseGuard(close)
  useEditedThread()
  function leaveOnEscape(event: KeyboardEvent) {
    if (event.key !== 'Escape') return
    // `leave` may ask for confirmation. Without this, the same key press would also close that dialog.
    event.preventDefault()
    leave()
  }

  return (
    <div role="dialog" aria-labelledby={id} className="message-overlay" onKeyDown={leaveOnEscape}>
      <CloseGuardContext value={guard}>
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
        {isRemoving && (
          <p role="status" className="message-overlay-note">
            {selectedThreadData?.startedBy === currentUser?._id
              ? 'Only you can add a removed person again. '
              : 'Only you and the person who started this conversation can add a removed person again. '}
            The link that invites people to it will stop working.
          </p>
        )}
        <RecipientPicker />
      </CloseGuardContext>
    </div>
  )
}

/** Closes the form. Returns to the conversation if the form was opened over it, otherwise to the previous page. */
function useCloseOverlay() {
  const navigate = useNavigate()
  const { key } = useLocation()
  const { view } = useMessagesLocation()
  const { setMessageOverlay } = useMessagingActions()
  return () => {
    setMessageOverlay(false)
    if (view === 'thread') return
    // A user who followed a link has no previous page.
    if (key === 'default') navigate('/messages')
    else navigate(-1)
  }
}

const isListed = (list: readonly MessageContact[], { user }: MessageContact) => list.some((contact) => contact.user._id === user._id)

/** Fills the form once the participants are known. People who join or leave later are added or removed; the user's other changes stay. */
function useEditedThread() {
  const { selectedThreadData, messageOverlay, messageContacts } = useMessagingState()
  const { setGroupName, setMessageContacts } = useMessagingActions()
  const contacts = contactsOf(selectedThreadData)
  const participantsKey = [selectedThreadData?._id, ...contacts.map(({ user }) => user._id)].join()
  const lastThread = useRef<typeof selectedThreadData>(undefined)

  const fill = useEffectEvent(() => {
    const before = lastThread.current
    lastThread.current = selectedThreadData
    if (messageOverlay !== 'edit') return
    if (before?._id !== selectedThreadData?._id) {
      setGroupName(selectedThreadData?.displayName ?? '')
      return setMessageContacts(contacts)
    }
    const known = contactsOf(before)
    const remaining = messageContacts.filter((contact) => isListed(contacts, contact) || !isListed(known, contact))
    setMessageContacts([...remaining, ...contacts.filter((contact) => !isListed([...known, ...remaining], contact))])
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: only other participants or another conversation change the form
  useEffect(fill, [participantsKey])
}

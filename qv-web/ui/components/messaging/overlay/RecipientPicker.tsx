import { useCurrentUser } from 'qv-core/client/currentUser'
import { useSearchNetworkQuery } from 'qv-core/graphql/user/generated/queries'
import { logger } from 'qv-core/services/logger'
import { type MouseEvent, useId, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { CloseIcon } from '../../../dsc/icons'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { contactsOf, type MessageContact, useMessagingActions, useMessagingState } from '../MessagingProvider'
import './RecipientPicker.css'
import { SUGGEST_ADD_TO_MESSAGE, SuggestedList } from './SuggestedList'

const log = logger('RecipientPicker')

/** Selects the participants of a conversation. */
export function RecipientPicker() {
  const { t } = useTranslation()
  const id = useId()
  const field = useRef<HTMLInputElement>(null)
  const { currentUser } = useCurrentUser()
  const { messageContacts, groupName, searchQuery, messageOverlay, selectedThreadData } = useMessagingState()
  // The person who started a conversation can leave it, but can't be removed.
  const starterId = messageOverlay === 'edit' ? selectedThreadData?.startedBy : undefined
  const { setMessageContacts, setGroupName, setSearchQuery } = useMessagingActions()
  const { data, previousData, error, refetch } = useSearchNetworkQuery({
    variables: { searchQuery },
  })

  const found = (data ?? previousData)?.listUsers ?? []
  const isChosen = (userId: string) => messageContacts.some(({ user }) => user._id === userId)
  const suggestions = found.flatMap((user) =>
    user._id && user._id !== currentUser?._id && !isChosen(user._id) ? [{ ...user, _id: user._id }] : [],
  )
  const before = messageOverlay === 'edit' ? contactsOf(selectedThreadData) : []
  useConfirmBeforeClosing(messageContacts.length !== before.length || !before.every(({ user }) => isChosen(user._id)))
  const others = messageContacts.filter(({ user }) => user._id !== currentUser?._id)

  function add({ currentTarget }: MouseEvent<HTMLElement>) {
    const user = suggestions.find(({ _id }) => _id === currentTarget.id)
    if (!user) return log.error('The contact you have clicked is not in your contacts list!')
    const { __typename, _id, profile } = user
    setMessageContacts([...messageContacts, { __typename: 'UserParticipant', user: { __typename, _id, profile } }])
    setSearchQuery('')
    field.current?.focus()
  }

  function remove({ user }: MessageContact) {
    const remaining = messageContacts.filter((contact) => contact.user._id !== user._id)
    setMessageContacts(remaining)
    if (groupName && remaining.length < 2) setGroupName('')
    field.current?.focus()
  }

  return (
    <>
      <div className="recipients">
        <label htmlFor={id}>{t('common:global.prepositions.to', 'To')}:</label>
        {others.map((contact) => (
          <button
            key={contact.user._id}
            type="button"
            className="recipient"
            title={contact.user._id === starterId ? undefined : t('common:global.verbs.remove', 'Remove')}
            disabled={contact.user._id === starterId}
            onClick={() => remove(contact)}
          >
            {contact.user.profile?.full_name}
            {contact.user._id !== starterId && <CloseIcon size={14} />}
          </button>
        ))}
        <input
          ref={field}
          id={id}
          value={searchQuery}
          maxLength={256}
          autoComplete="off"
          placeholder={`${t('common:global.search', 'Search')}...`}
          // biome-ignore lint/a11y/noAutofocus: choosing people is the purpose of this form
          autoFocus
          onChange={(event) => setSearchQuery(event.target.value)}
        />
      </div>
      {error && !data ? (
        <LoadFailure error={error} retry={refetch} />
      ) : (
        <SuggestedList suggestions={suggestions} suggestType={SUGGEST_ADD_TO_MESSAGE} searchQuery={searchQuery} handleClick={add} />
      )}
    </>
  )
}

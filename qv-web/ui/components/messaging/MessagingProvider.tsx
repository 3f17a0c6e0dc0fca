import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { createCtx } from 'qv-core/utilities/createCtx'
import { type Dispatch, type ReactNode, type RefObject, type SetStateAction, useMemo, useRef, useState } from 'react'

/** A participant of a conversation, or a recipient chosen for a new one. */
export interface MessageContact {
  __typename: 'UserParticipant'
  user: { __typename: 'User'; _id: string; profile?: { full_name?: string | null; picture?: string | null } | null }
}

/** The open form, if any: for a new conversation, or to edit one. `true` until the URL says which. */
export type MessageOverlayMode = boolean | 'new' | 'edit'

interface MessagingData {
  /** Id of the open conversation, or empty. */
  threadId: string
  selectedThreadData?: MessageThreadFragment
  messageOverlay: MessageOverlayMode
  messageContacts: MessageContact[]
  groupName: string
  /** The uploaded picture of the conversation. */
  fileUrl: string
  searchQuery: string
}

interface MessagingState extends MessagingData {
  /** The element around the message field. The field itself is replaced once the editor has loaded, so it is looked up in here. */
  messageInputRef: RefObject<HTMLDivElement | null>
  focusMessageInput(): void
}

type MessagingActions = ReturnType<typeof createActions>

const INITIAL_DATA: MessagingData = {
  threadId: '',
  messageOverlay: false,
  messageContacts: [],
  groupName: '',
  fileUrl: '',
  searchQuery: '',
}

const [useMessagingState, MessagingContext] = createCtx<MessagingState>()
const [useMessagingActions, MessagingActionsContext] = createCtx<MessagingActions>()

export { useMessagingActions, useMessagingState }

/** The state that the messaging screens share. It outlives them, so that users can visit other pages while they write. */
export function MessagingProvider({ children }: { children: ReactNode }) {
  const [data, setData] = useState(INITIAL_DATA)
  const messageInputRef = useRef<HTMLDivElement>(null)
  const [actions] = useState(() => createActions(setData))
  const state = useMemo(() => {
    const findField = () => messageInputRef.current?.querySelector<HTMLElement>('textarea, [contenteditable="true"]')
    return { ...data, messageInputRef, focusMessageInput: () => findField()?.focus() }
  }, [data])
  return (
    <MessagingContext value={state}>
      <MessagingActionsContext value={actions}>{children}</MessagingActionsContext>
    </MessagingContext>
  )
}

/** The participants whose accounts still exist. */
export const contactsOf = (thread: MessageThreadFragment | undefined) =>
  (thread?.participants ?? []).filter((participant): participant is typeof participant & MessageContact => Boolean(participant.user))

function createActions(setData: Dispatch<SetStateAction<MessagingData>>) {
  const update = (change: (data: MessagingData) => Partial<MessagingData>) => setData((data) => ({ ...data, ...change(data) }))
  const setter =
    <Name extends keyof MessagingData>(name: Name) =>
    (value: MessagingData[Name]) =>
      update(() => ({ [name]: value }))

  return {
    toggleThread: setter('threadId'),
    setMessageContacts: setter('messageContacts'),
    setFileUrl: setter('fileUrl'),
    setSelectedThreadData: setter('selectedThreadData'),
    setGroupName: setter('groupName'),
    setSearchQuery: setter('searchQuery'),
    /** Also resets the form's fields. */
    setMessageOverlay: (messageOverlay: MessageOverlayMode) =>
      update(({ selectedThreadData }) => {
        const edited = messageOverlay === 'edit' ? selectedThreadData : undefined
        return {
          messageOverlay,
          messageContacts: contactsOf(edited),
          groupName: edited?.displayName ?? '',
          fileUrl: '',
          searchQuery: '',
        }
      }),
  }
}

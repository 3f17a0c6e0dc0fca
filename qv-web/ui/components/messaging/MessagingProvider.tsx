import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { createCtx } from 'qv-core/utilities/createCtx'
import { type Dispatch, type ReactNode, type RefObject, type SetStateAction, useMemo, useRef, useState } from 'react'
import { isOnItsWay, type MessageAttachment } from './messageAttachment'

/** Somebody who takes part in a conversation, or who is chosen for one. */
export interface MessageContact {
  __typename: 'UserParticipant'
  user: { __typename: 'User'; _id: string; profile?: { full_name?: string | null; picture?: string | null } | null }
}

export interface MessageDraft {
  message: string
  attachment?: MessageAttachment
}

/** How the form for a conversation is open; true until the address says which of the two it is. */
export type MessageOverlayMode = boolean | 'new' | 'edit'

interface MessagingData {
  /** The open conversation; empty when there is none. */
  threadId: string
  selectedThreadData?: MessageThreadFragment
  messageOverlay: MessageOverlayMode
  messageContacts: MessageContact[]
  groupName: string
  /** The picture uploaded for the conversation. */
  fileUrl: string
  searchQuery: string
  attachment?: MessageAttachment
  /** What was written and not sent, by conversation. */
  drafts: Record<string, MessageDraft>
}

interface MessagingState extends MessagingData {
  /** The text in the message field. It changes with every letter, so nothing is drawn again for it. */
  messageRef: RefObject<string>
  messageInputRef: RefObject<HTMLElement | null>
  getMessage(): string
  focusMessageInput(): void
}

type MessagingActions = ReturnType<typeof createActions>

const START: MessagingData = {
  threadId: '',
  messageOverlay: false,
  messageContacts: [],
  groupName: '',
  fileUrl: '',
  searchQuery: '',
  drafts: {},
}

const [useMessagingState, MessagingContext] = createCtx<MessagingState>()
const [useMessagingActions, MessagingActionsContext] = createCtx<MessagingActions>()

export { useMessagingActions, useMessagingState }

/** What the screens for messages share. It outlives them, so that somebody can look something up and write on. */
export function MessagingProvider({ children }: { children: ReactNode }) {
  const [data, setData] = useState(START)
  const messageRef = useRef('')
  const messageInputRef = useRef<HTMLElement>(null)
  const [actions] = useState(() => createActions(setData, messageRef))
  const state = useMemo(
    () => ({
      ...data,
      messageRef,
      messageInputRef,
      getMessage: () => messageRef.current,
      focusMessageInput: () => messageInputRef.current?.focus(),
    }),
    [data],
  )
  return (
    <MessagingContext value={state}>
      <MessagingActionsContext value={actions}>{children}</MessagingActionsContext>
    </MessagingContext>
  )
}

/** The people of a conversation; an account that is gone has left no name behind. */
export const contactsOf = (thread: MessageThreadFragment | undefined) =>
  (thread?.participants ?? []).filter((participant): participant is typeof participant & MessageContact => Boolean(participant.user))

function createActions(setData: Dispatch<SetStateAction<MessagingData>>, messageRef: RefObject<string>) {
  const update = (change: (data: MessagingData) => Partial<MessagingData>) => setData((data) => ({ ...data, ...change(data) }))
  const setter =
    <Name extends keyof MessagingData>(name: Name) =>
    (value: MessagingData[Name]) =>
      update(() => ({ [name]: value }))
  const putDraft = (threadId: string, draft: MessageDraft) => update(({ drafts }) => ({ drafts: { ...drafts, [threadId]: draft } }))

  return {
    toggleThread: setter('threadId'),
    setMessageContacts: setter('messageContacts'),
    setFileUrl: setter('fileUrl'),
    setSelectedThreadData: setter('selectedThreadData'),
    setGroupName: setter('groupName'),
    setSearchQuery: setter('searchQuery'),
    setDrafts: setter('drafts'),
    setAttachment: (next: SetStateAction<MessageAttachment | undefined>) =>
      update(({ attachment }) => ({ attachment: typeof next === 'function' ? next(attachment) : next })),
    /** Whatever the form was last open for, it begins afresh. */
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
    /** Keeps what is in the message field for when the conversation is opened again. */
    addDraft(threadId: string) {
      const message = messageRef.current
      // A file that is still on its way comes into the draft by itself.
      update(({ drafts, attachment }) => ({
        drafts: { ...drafts, [threadId]: { message, attachment: isOnItsWay(attachment) ? undefined : attachment } },
      }))
    },
    clearDraft: (threadId: string) => putDraft(threadId, { message: '' }),
    /** What could not be sent waits in the draft, before what has been written there since. */
    returnToDraft: (threadId: string, { message, attachment }: MessageDraft) =>
      update(({ drafts }) => {
        const present = drafts[threadId]
        const text = [message, present?.message].filter(Boolean).join('\n\n')
        return { drafts: { ...drafts, [threadId]: { message: text, attachment: present?.attachment ?? attachment } } }
      }),
    setMessage(text: string) {
      messageRef.current = text
    },
  }
}

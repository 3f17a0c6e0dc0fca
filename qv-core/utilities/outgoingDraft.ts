import { clearUserSessionStorage, userSessionStorage } from './userSessionStorage'

/** A message that is being written, with its attachment. */
export interface Draft<Attachment = undefined> {
  message: string
  /** For an edit: the text that it started from. */
  original?: string
  attachment?: Attachment
  /** Sending it has failed. */
  hasFailed?: boolean
}

interface State<Attachment> {
  draft: Draft<Attachment>
  /** The editor keeps its own text. A new key remounts it with the text of the draft. */
  editorKey: number
  /** Messages that are being sent, in order. */
  queue: readonly { draft: Draft<Attachment>; send(draft: Draft<Attachment>): Promise<unknown>; hasArrived?: boolean }[]
  error?: Error
}

const isEmpty = ({ message, attachment }: Draft<unknown>) => !message.trim() && !attachment

/** Joins several drafts into one. */
const join = <Attachment>(drafts: Draft<Attachment>[]): Draft<Attachment> => ({
  message: drafts
    .map(({ message }) => message)
    .filter((text) => text.trim())
    .join('\n\n'),
  original: drafts.findLast(({ original }) => original)?.original,
  attachment: drafts.findLast(({ attachment }) => attachment)?.attachment,
  hasFailed: drafts.at(-1)?.hasFailed,
})

/**
 * Holds a draft and its send queue, whether or not an input field is mounted. Submitting clears the draft and adds it to the queue, which
 * sends one message at a time, in order. If one fails, it and all after it return to the draft, before anything typed since.
 */
export function createOutgoingDraft<Attachment = undefined>(
  initial: Draft<Attachment> = { message: '' },
  store?: (draft: Draft<Attachment>) => void,
) {
  let state: State<Attachment> = { draft: initial, editorKey: 0, queue: [] }
  const listeners = new Set<() => void>()
  let mountedFields = 0

  /** All queued messages that haven't arrived, followed by the draft. */
  const withQueue = () => join([...state.queue.filter(({ hasArrived }) => !hasArrived).map(({ draft }) => draft), state.draft])
  function change(changes: Partial<State<Attachment>>) {
    state = { ...state, ...changes }
    // Queued messages are stored too, because sending may still fail.
    store?.(withQueue())
    for (const listener of listeners) listener()
  }
  function updateDraft(changes: Partial<Draft<Attachment>>, error = state.error) {
    const draft = { ...state.draft, ...changes }
    change({ draft: { ...draft, hasFailed: draft.hasFailed && !isEmpty(draft) }, error })
  }
  /** Replaces the text of the draft. The editor has to remount to show it. */
  const fill = (draft: Draft<Attachment>, more?: Partial<State<Attachment>>) => change({ ...more, draft, editorKey: state.editorKey + 1 })

  return {
    getState: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    /** Registers a mounted input field, which shows errors itself. Returns a function that unregisters it. */
    registerField() {
      mountedFields += 1
      return () => {
        mountedFields -= 1
      }
    },
    fill,
    setMessage: (message: string) => updateDraft({ message }),
    setAttachment: (attachment: Attachment | undefined) => updateDraft({ attachment }),
    /** Call this when the attachment can't be uploaded. `reportFailure` is called if no input field is mounted to show the error. */
    failAttachment(error: Error, reportFailure: () => void) {
      updateDraft({ attachment: undefined }, error)
      if (mountedFields === 0) reportFailure()
    },

    /** Call this when a message has reached others before its response arrived. If the response is lost, it won't return to the draft. */
    markArrived(message: string) {
      const [first, ...others] = state.queue
      if (first?.draft.message === message) change({ queue: [{ ...first, hasArrived: true }, ...others] })
    },

    /** `reportFailure` is called if no input field is mounted to show an error. */
    async submit(send: State<Attachment>['queue'][number]['send'], reportFailure?: () => void) {
      const { draft, queue } = state
      fill({ message: '' }, { queue: [...queue, { draft, send }], error: undefined })
      if (queue.length > 0) return
      try {
        for (let next = state.queue[0]; next; next = state.queue[0]) {
          const { draft, send } = next
          await send(draft).catch((error) => {
            if (!state.queue[0].hasArrived) throw error
          })
          change({ queue: state.queue.slice(1) })
        }
      } catch (error) {
        fill({ ...withQueue(), hasFailed: true }, { queue: [], error: error as Error })
        if (mountedFields === 0) reportFailure?.()
      }
    },
  }
}

export type OutgoingDraft<Attachment = undefined> = ReturnType<typeof createOutgoingDraft<Attachment>>

const drafts = new Map<string, unknown>()

/**
 * The draft for one place, such as a conversation. All input fields there share it, and it survives a reload. `restore` corrects a stored
 * draft.
 */
export function getOutgoingDraft<Attachment = undefined>(
  userId: string,
  place: string,
  restore = (draft: Draft<Attachment>): Draft<Attachment> => draft,
): OutgoingDraft<Attachment> {
  const name = `${userId} ${place}`
  const existing = drafts.get(name) as OutgoingDraft<Attachment> | undefined
  if (existing) return existing
  const storage = userSessionStorage(userId, place)
  const stored = storage.read()
  // An earlier release stored the text only.
  const initial = stored.startsWith('{"message":') ? restore(JSON.parse(stored)) : { message: stored }
  const created: OutgoingDraft<Attachment> = createOutgoingDraft(initial, (draft) => {
    // After a logout, failed messages must not be stored again.
    if (drafts.get(name) === created) storage.write(isEmpty(draft) ? '' : JSON.stringify(draft))
  })
  drafts.set(name, created)
  return created
}

/** Deletes all drafts on logout. */
export function clearDrafts() {
  drafts.clear()
  clearUserSessionStorage()
}

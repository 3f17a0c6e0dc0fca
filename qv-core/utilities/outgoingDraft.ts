import { forgetUnsentTexts, unsentText } from './unsentText'

/** A message that is being written, with its attachment. */
export interface Draft<Attachment = undefined> {
  message: string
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
  attachment: drafts.findLast(({ attachment }) => attachment)?.attachment,
  hasFailed: drafts.at(-1)?.hasFailed,
})

/**
 * Holds a draft and its send queue, whether or not an input field is mounted. Submitting clears the draft and adds it to the queue, which
 * sends one message at a time, in order. If one fails, it and all after it return to the draft, before anything typed since.
 */
export function createOutgoingDraft<Attachment = undefined>(
  begun: Draft<Attachment> = { message: '' },
  store?: (draft: Draft<Attachment>) => void,
) {
  let state: State<Attachment> = { draft: begun, editorKey: 0, queue: [] }
  const listeners = new Set<() => void>()
  let fields = 0

  const withLine = () => join([...state.queue.filter(({ hasArrived }) => !hasArrived).map(({ draft }) => draft), state.draft])
  function change(changes: Partial<State<Attachment>>) {
    state = { ...state, ...changes }
    // Queued messages are stored too, because sending may still fail.
    store?.(withLine())
    for (const listener of listeners) listener()
  }
  function put(changes: Partial<Draft<Attachment>>, error = state.error) {
    const draft = { ...state.draft, ...changes }
    change({ draft: { ...draft, hasFailed: draft.hasFailed && !isEmpty(draft) }, error })
  }
  /** Replaces the draft from code, and so remounts the editor. */
  const fill = (draft: Draft<Attachment>, more?: Partial<State<Attachment>>) => change({ ...more, draft, editorKey: state.editorKey + 1 })

  return {
    getState: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    /** Called by an input field that shows the draft and its errors, while it is mounted. */
    show() {
      fields += 1
      return () => {
        fields -= 1
      }
    },
    fill,
    setMessage: (message: string) => put({ message }),
    setAttachment: (attachment: Attachment | undefined) => put({ attachment }),
    /** Uploading the attachment has failed. `sayFailure` is called if no input field is mounted to show the error. */
    loseAttachment(error: Error, sayFailure: () => void) {
      put({ attachment: undefined }, error)
      if (fields === 0) sayFailure()
    },

    /** The message has reached others, although its response hasn't arrived yet. It won't return to the draft. */
    tellArrival(message: string) {
      const [first, ...others] = state.queue
      if (first?.draft.message === message) change({ queue: [{ ...first, hasArrived: true }, ...others] })
    },

    /** `sayFailure` is called if no input field is mounted to show an error. */
    async submit(send: State<Attachment>['queue'][number]['send'], sayFailure?: () => void) {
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
        fill({ ...withLine(), hasFailed: true }, { queue: [], error: error as Error })
        if (fields === 0) sayFailure?.()
      }
    },
  }
}

export type OutgoingDraft<Attachment = undefined> = ReturnType<typeof createOutgoingDraft<Attachment>>

const drafts = new Map<string, unknown>()

/** The draft for one place, such as a conversation. All input fields there share it, and it survives a reload. */
export function outgoingDraftAt<Attachment = undefined>(
  userId: string,
  place: string,
  reread = (draft: Draft<Attachment>): Draft<Attachment> => draft,
): OutgoingDraft<Attachment> {
  const name = `${userId} ${place}`
  const found = drafts.get(name) as OutgoingDraft<Attachment> | undefined
  if (found) return found
  const unsent = unsentText(userId, place)
  const kept = unsent.read()
  // An earlier release stored the text only.
  const begun = kept.startsWith('{"message":') ? reread(JSON.parse(kept)) : { message: kept }
  const made: OutgoingDraft<Attachment> = createOutgoingDraft(begun, (draft) => {
    // After a logout, failed messages must not be stored again.
    if (drafts.get(name) === made) unsent.keep(isEmpty(draft) ? '' : JSON.stringify(draft))
  })
  drafts.set(name, made)
  return made
}

/** Deletes all drafts on logout. */
export function forgetDrafts() {
  drafts.clear()
  forgetUnsentTexts()
}

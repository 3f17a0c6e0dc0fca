import { forgetUnsentTexts, unsentText } from './unsentText'

/** What somebody writes to others, with what goes along. */
export interface Draft<Attachment = undefined> {
  message: string
  attachment?: Attachment
  /** It was sent in vain. */
  hasFailed?: boolean
}

interface State<Attachment> {
  draft: Draft<Attachment>
  /** An editor knows only what is typed in it. A new key makes another one. */
  editorKey: number
  /** What is sent and not there yet, in its order. */
  queue: readonly { draft: Draft<Attachment>; send(draft: Draft<Attachment>): Promise<unknown>; hasArrived?: boolean }[]
  error?: Error
}

const isEmpty = ({ message, attachment }: Draft<unknown>) => !message.trim() && !attachment

/** One draft of several. */
const join = <Attachment>(drafts: Draft<Attachment>[]): Draft<Attachment> => ({
  message: drafts
    .map(({ message }) => message)
    .filter((text) => text.trim())
    .join('\n\n'),
  attachment: drafts.findLast(({ attachment }) => attachment)?.attachment,
  hasFailed: drafts.at(-1)?.hasFailed,
})

/**
 * The one place for what somebody writes and sends, whether or not a field shows it. The draft is empty as soon as it is
 * sent, and waits in line, so that each arrives by itself and in its order. When one fails, it and those behind it come
 * back, before whatever was written meanwhile.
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
    // What is on its way may still fail.
    store?.(withLine())
    for (const listener of listeners) listener()
  }
  function put(changes: Partial<Draft<Attachment>>, error = state.error) {
    const draft = { ...state.draft, ...changes }
    change({ draft: { ...draft, hasFailed: draft.hasFailed && !isEmpty(draft) }, error })
  }
  /** Changes what stands in the field without anybody having typed it. */
  const fill = (draft: Draft<Attachment>, more?: Partial<State<Attachment>>) => change({ ...more, draft, editorKey: state.editorKey + 1 })

  return {
    getState: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    /** For a field that shows the draft, and what went wrong with it. */
    show() {
      fields += 1
      return () => {
        fields -= 1
      }
    },
    fill,
    setMessage: (message: string) => put({ message }),
    setAttachment: (attachment: Attachment | undefined) => put({ attachment }),
    /** What should go along didn't arrive. `sayFailure` is called when no field is there to show that. */
    loseAttachment(error: Error, sayFailure: () => void) {
      put({ attachment: undefined }, error)
      if (fields === 0) sayFailure()
    },

    /** Others have what is on its way, though its answer isn't here: it waits no longer, and doesn't come back. */
    tellArrival(message: string) {
      const [first, ...others] = state.queue
      if (first?.draft.message === message) change({ queue: [{ ...first, hasArrived: true }, ...others] })
    },

    /** `sayFailure` is called when no field is there to show a failure. */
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

/** What somebody writes at one place: the same wherever it is shown, and there again when the page is loaded again. */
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
  // An earlier release kept the words alone.
  const begun = kept.startsWith('{"message":') ? reread(JSON.parse(kept)) : { message: kept }
  const made: OutgoingDraft<Attachment> = createOutgoingDraft(begun, (draft) => {
    // What fails after a logout is gone with the person.
    if (drafts.get(name) === made) unsent.keep(isEmpty(draft) ? '' : JSON.stringify(draft))
  })
  drafts.set(name, made)
  return made
}

/** Whoever logs out takes along what he has begun to write. */
export function forgetDrafts() {
  drafts.clear()
  forgetUnsentTexts()
}

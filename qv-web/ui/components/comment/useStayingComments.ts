import type { OutgoingDraft } from 'qv-core/utilities/outgoingDraft'
import { useEffect, useState } from 'react'

export const NO_COMMENTS: readonly never[] = []

/** The comments that are being answered, with the answers. */
const answered = new Map<string, OutgoingDraft>()

/** Says that somebody is answering a comment, as long as there is a draft. */
export function useAnswering(commentId: string, draft: OutgoingDraft | undefined) {
  useEffect(() => {
    if (!draft) return
    answered.set(commentId, draft)
    return () => void answered.delete(commentId)
  }, [commentId, draft])
}

/** A list of comments as it is by now, in which one that was deleted stays while somebody writes an answer to it. */
export function useStayingComments<Comment extends { _id: string }>(present: readonly Comment[]) {
  const [{ last, shown }, setShown] = useState({ last: present, shown: present })
  const isGone = ({ _id }: Comment) => !present.some((comment) => comment._id === _id)
  if (last !== present) {
    const next = [...present]
    for (const [place, comment] of shown.entries())
      if (isGone(comment) && answered.get(comment._id)?.getState().draft.message.trim()) next.splice(place, 0, comment)
    setShown({ last: present, shown: next })
  }
  return shown.map((comment) => ({ comment, isGone: isGone(comment) }))
}

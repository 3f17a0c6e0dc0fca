import type { OutgoingDraft } from 'qv-core/utilities/outgoingDraft'
import { useEffect, useState } from 'react'

export const NO_COMMENTS: readonly never[] = []

/** The drafts of open replies, by the id of the comment they reply to. */
const activeReplies = new Map<string, OutgoingDraft>()

/** Registers that the user is replying to a comment, as long as there is a draft. */
export function useReplyInProgress(commentId: string, draft: OutgoingDraft | undefined) {
  useEffect(() => {
    if (!draft) return
    activeReplies.set(commentId, draft)
    return () => void activeReplies.delete(commentId)
  }, [commentId, draft])
}

/** The current comments. A deleted one stays in the list while the user is writing a reply to it. */
export function useRetainedComments<Comment extends { _id: string }>(comments: readonly Comment[]) {
  const [{ last, shown }, setShown] = useState({ last: comments, shown: comments })
  const wasDeleted = ({ _id }: Comment) => !comments.some((comment) => comment._id === _id)
  if (last !== comments) {
    const next = [...comments]
    for (const [index, comment] of shown.entries())
      if (wasDeleted(comment) && activeReplies.get(comment._id)?.getState().draft.message.trim()) next.splice(index, 0, comment)
    setShown({ last: comments, shown: next })
  }
  return shown.map((comment) => ({ comment, isDeleted: wasDeleted(comment) }))
}

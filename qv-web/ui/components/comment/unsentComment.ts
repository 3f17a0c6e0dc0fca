import { joinTexts } from 'qv-core/utilities/useOutgoingText'

interface CommentPlace {
  userId: string
  cardUrl: string
  parentCommentId?: string
}

/** Keeps what somebody has begun to write at one place, until it is sent or the tab is closed. */
export function unsentComment({ userId, cardUrl, parentCommentId = '' }: CommentPlace) {
  const name = `unsent-comment ${userId} ${cardUrl} ${parentCommentId}`
  const read = () => sessionStorage.getItem(name) ?? ''
  const keep = (text: string) => (text.trim() ? sessionStorage.setItem(name, text) : sessionStorage.removeItem(name))
  return { read, keep, add: (text: string) => keep(joinTexts(text, read())) }
}

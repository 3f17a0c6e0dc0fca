import { forgetNotices } from '../notification/notify'
import { type CardRecord, cards } from '../records'
import { Collection, type Stored } from '../store/collection'

export interface CommentRecord extends Stored {
  /** The card it stands under. */
  stream: string
  parentId: string | null
  creator: string | null
  body: string | null
  publish: string
}

export const comments = new Collection<CommentRecord>(
  'comments',
  { stream: 'stream', parentId: 'parentId', creator: 'creator', publish: 'publish' },
  [
    ['stream', 'parentId', 'publish'],
    ['parentId', 'publish'],
  ],
)

/** Removes a comment with everything that answers it. */
export function removeComment(comment: CommentRecord) {
  const gone = [comment]
  for (const { _id } of gone) gone.push(...comments.list({ parentId: _id }))
  for (const { _id } of gone) {
    comments.remove(_id)
    forgetNotices(_id)
  }
  const card = cards.get(comment.stream)
  if (card) countComments(card, -gone.length)
}

export const countComments = ({ _id, commentCount }: CardRecord, change: number) =>
  cards.update(_id, { commentCount: Math.max((commentCount ?? 0) + change, 0) })

/** For a card that is deleted. */
export function removeCommentsOf(card: CardRecord) {
  for (const { _id } of comments.list({ stream: card._id })) {
    comments.remove(_id)
    forgetNotices(_id)
  }
}

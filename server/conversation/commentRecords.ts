import { removeNotifications } from '../notification/notify'
import { canViewComment, type Viewer } from '../permissions'
import { countVisible } from '../permissions/countVisible'
import { Collection, type Stored, type Where } from '../store/collection'
import { type CardRecord, cards } from '../store/records'

export interface CommentRecord extends Stored {
  /** The card that the comment is about. */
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

/** Removes a comment with all replies. */
export function removeComment(comment: CommentRecord) {
  const removed = [comment]
  for (const { _id } of removed) removed.push(...comments.list({ parentId: _id }))
  for (const { _id } of removed) {
    comments.remove(_id)
    removeNotifications(_id)
  }
  updateCommentCount(comment.stream)
}

/** Updates `commentCount`, by which feeds measure engagement. Comments of suspended accounts don't count, since no list shows them. */
export function updateCommentCount(card: string) {
  const byActiveUsers = { sql: "coalesce(creator, '') NOT IN (SELECT _id FROM users WHERE isShut = 1)" }
  if (cards.get(card)) cards.update(card, { commentCount: comments.count({ stream: card }, byActiveUsers) })
}

/** The number of comments on a card, or of replies to a comment, that the viewer may see. */
export const countVisibleComments = (viewer: Viewer, where: Where) =>
  countVisible(viewer, comments, {
    where,
    order: 'publish',
    userColumn: 'creator',
    isVisible: (comment) => canViewComment(viewer, comment),
  })

/** To be called when an account was deactivated or reactivated. */
export function updateCommentCountsFor(user: string) {
  for (const card of new Set(comments.list({ creator: user }).map(({ stream }) => stream))) updateCommentCount(card)
}

/** To be called when a card is deleted. */
export function removeCommentsOf(card: CardRecord) {
  for (const { _id } of comments.list({ stream: card._id })) {
    comments.remove(_id)
    removeNotifications(_id)
  }
}

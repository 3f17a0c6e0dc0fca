import { type CommentRecord, comments } from '../conversation/commentRecords'
import { ensure } from '../errors'
import { removeNotifications } from '../notification/notify'
import { groupAsPerson } from '../people/groupAsPerson'
import { canEditCard, hasHiddenAuthor, isAuthor, showsAuthors, type Viewer } from '../permissions'
import { type CardRecord, cards, groups, type UserRecord, users } from '../store/records'
import { isContainer } from './card'

// Decides whether a post shows its author's name. An author who posted anonymously, or in a channel that hides names, must not be revealed
// by a later change.

/** Whether a new post is anonymous, because its author chose that or the container hides names. */
export const isWrittenAnonymously = (parent: CardRecord | undefined, showsName: boolean | null | undefined) =>
  showsName === false || showsAuthors(parent) === false

/** Whether the user may show or hide the author's name on a post. Only the author may, and only if the channel doesn't hide all names. */
export const canChooseAnonymity = (user: UserRecord, card: CardRecord) =>
  isAuthor(user, card) && showsAuthors(cards.get(card.parent)) !== false

/** The new `isAnonymous` of an existing post, or undefined if it doesn't change. */
export function newAnonymity(user: UserRecord, card: CardRecord, showsName: boolean | null | undefined): boolean | undefined {
  if (isContainer(card) || showsName === undefined || (showsName === false) === (card.isAnonymous ?? false)) return undefined
  ensure(
    canChooseAnonymity(user, card),
    'Only the author can decide whether a post shows their name, and only where the channel shows names.',
  )
  return showsName === false
}

/** Deletes notifications that name the author of a post that is now anonymous. */
export function removeAuthorNotifications({ _id, author }: CardRecord) {
  for (const source of [_id, ...comments.list({ stream: _id, creator: author ?? '' }).map((comment) => comment._id)])
    removeNotifications(source)
}

/** The author, if the viewer may know them. Editors of the card always do, since they are responsible for it. */
export function visibleAuthor(viewer: Viewer, card: CardRecord): UserRecord | null {
  if (hasHiddenAuthor(card) && !canEditCard(viewer, card)) return null
  const group = groups.get(card.author)
  return users.get(card.author) ?? (group ? groupAsPerson(group) : null)
}

/** The user, or null if naming them would reveal that they wrote an anonymous card. */
export const visibleActor = (card: CardRecord | undefined, user: UserRecord): UserRecord | null =>
  card && card.author === user._id && hasHiddenAuthor(card) ? null : user

/** The author of a comment. The author of an anonymous post stays anonymous in its comments. */
export function visibleCommenter({ creator, stream }: CommentRecord): UserRecord | null {
  const user = users.get(creator)
  return user ? visibleActor(cards.get(stream), user) : null
}

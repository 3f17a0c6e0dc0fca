import { type CommentRecord, comments } from '../conversation/commentRecords'
import { ensure } from '../errors'
import { removeNotifications } from '../notification/notify'
import { groupAsPerson } from '../people/groupAsPerson'
import { canEditCard, hasHiddenAuthor, isAuthor, showsAuthors, type Viewer } from '../permissions'
import { type CardRecord, cards, groups, type UserRecord, users } from '../store/records'
import { isContainer } from './card'

// Whose name stands above what is written. Who posts where no names are shown, or as "Anonymous", relies on that for good.

/** Whether a new post is written without its author's name. */
export function isWrittenAnonymously(place: CardRecord | undefined, showsName: boolean | null | undefined): boolean {
  // The author may have begun while the place was another one: his name isn't shown against his word.
  ensure(showsName !== false || !showsAuthors(place), 'This place now shows who wrote what. Please reload the page.')
  return showsName === false || showsAuthors(place) === false
}

/** Whether the user decides if a post bears its author's name. What was written without it only the author takes back. */
export function canChooseAnonymity(user: UserRecord, card: CardRecord): boolean {
  const shown = showsAuthors(cards.get(card.parent))
  return isAuthor(user, card) && (shown === undefined || (shown && card.isAnonymous === true))
}

/** What a wish for a post that is there makes of it. */
export function newAnonymity(user: UserRecord, card: CardRecord, showsName: boolean | null | undefined): boolean | undefined {
  if (isContainer(card) || showsName === undefined || (showsName === false) === (card.isAnonymous ?? false)) return undefined
  ensure(
    canChooseAnonymity(user, card),
    'Only the author can decide whether a post shows their name, and only where the channel allows it.',
  )
  return showsName === false
}

/** Whose post it was is no longer told: the notices that did go. */
export function removeAuthorNotifications({ _id, author }: CardRecord) {
  for (const source of [_id, ...comments.list({ stream: _id, creator: author ?? '' }).map((comment) => comment._id)])
    removeNotifications(source)
}

/** The author as the viewer may know him: who looks after the place has to answer for what stands there. */
export function visibleAuthor(viewer: Viewer, card: CardRecord): UserRecord | null {
  if (hasHiddenAuthor(card) && !canEditCard(viewer, card)) return null
  const group = groups.get(card.author)
  return users.get(card.author) ?? (group ? groupAsPerson(group) : null)
}

/** The user, where he does something about a card by which others would learn that it is his: nobody. */
export const visibleActor = (card: CardRecord | undefined, user: UserRecord): UserRecord | null =>
  card && card.author === user._id && hasHiddenAuthor(card) ? null : user

/** Who wrote a comment. The author of an anonymous post has no name below it either. */
export function visibleCommenter({ creator, stream }: CommentRecord): UserRecord | null {
  const user = users.get(creator)
  return user ? visibleActor(cards.get(stream), user) : null
}

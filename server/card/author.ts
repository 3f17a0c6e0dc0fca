import { type CommentRecord, comments } from '../conversation/comment'
import { forgetNotices } from '../notification/notify'
import { groupAsPerson } from '../people/groupAsPerson'
import { type CardRecord, cards, groups, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { editsCard, hidesAuthor, isAuthor, showsNames, type Viewer } from '../rights'
import { isContainer } from './card'

// Whose name stands above what is written. Who posts where no names are shown, or as "Anonymous", relies on that for good.

/** Whether a new post is written without its author's name. */
export function isWrittenAnonymously(place: CardRecord | undefined, wish: boolean | null | undefined): boolean {
  // The author may have begun while the place was another one: his name isn't shown against his word.
  demand(wish !== false || !showsNames(place), 'This place now shows who wrote what. Please reload the page.')
  return wish === false || showsNames(place) === false
}

/** Whether the user decides if a post bears its author's name. What was written without it only the author takes back. */
export function choosesName(user: UserRecord, card: CardRecord): boolean {
  const shown = showsNames(cards.get(card.parent))
  return isAuthor(user, card) && (shown === undefined || (shown && card.isAnonymous === true))
}

/** What a wish for a post that is there makes of it. */
export function newAnonymity(user: UserRecord, card: CardRecord, wish: boolean | null | undefined): boolean | undefined {
  if (isContainer(card) || wish === undefined || (wish === false) === (card.isAnonymous ?? false)) return undefined
  demand(choosesName(user, card), 'Only the author decides whether a post shows a name, and only where the place allows it.')
  return wish === false
}

/** Whose post it was is no longer told: the notices that did go. */
export function forgetAuthor({ _id, author }: CardRecord) {
  for (const source of [_id, ...comments.list({ stream: _id, creator: author ?? '' }).map((comment) => comment._id)]) forgetNotices(source)
}

/** The author as the viewer may know him: who looks after the place has to answer for what stands there. */
export function authorFor(viewer: Viewer, card: CardRecord): UserRecord | null {
  if (hidesAuthor(card) && !editsCard(viewer, card)) return null
  const group = groups.get(card.author)
  return users.get(card.author) ?? (group ? groupAsPerson(group) : null)
}

/** The user, where he does something about a card by which others would learn that it is his: nobody. */
export const namedAt = (card: CardRecord | undefined, user: UserRecord): UserRecord | null =>
  card && card.author === user._id && hidesAuthor(card) ? null : user

/** Who wrote a comment. The author of an anonymous post has no name below it either. */
export function commenterOf({ creator, stream }: CommentRecord): UserRecord | null {
  const user = users.get(creator)
  return user ? namedAt(cards.get(stream), user) : null
}

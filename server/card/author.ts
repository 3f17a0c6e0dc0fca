import type { CommentRecord } from '../conversation/comment'
import { groupAsPerson } from '../people/groupAsPerson'
import { type CardRecord, cards, groups, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { editsCard, hidesAuthor, isAuthor, showsNames, type Viewer } from '../rights'
import { isContainer } from './card'

// Whose name stands above what is written. Who posts where no names are shown, or as "Anonymous", relies on that for good.

/** Whether a new post is written without its author's name. */
export function isWrittenAnonymously(place: CardRecord | undefined, wish: boolean | null | undefined): boolean {
  // The author may have begun while the place was another one: his name isn't shown against his word.
  demand(wish !== false || !showsNames(place), 'By now this place shows who has written what. Please load the page again.')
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
  demand(choosesName(user, card), 'Whether a post bears a name is for its author to say, where its place leaves that open.')
  return wish === false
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

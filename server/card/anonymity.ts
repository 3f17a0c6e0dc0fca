import { getCardFacts } from 'qv-core/rules/cardFacts'
import type { CommentRecord } from '../conversation/comment'
import { type CardRecord, cards, type UserRecord, users } from '../records'

// Whose name stands above what is written. Who posts where no names are shown, or as "Anonymous", relies on that for good.

/** Whether a place shows the names of authors, or hides them; where it says neither, each author decides for himself. */
export const showsNames = (place: CardRecord | undefined) => place?.library_settings?.displaySocialHeaders ?? undefined

const isContainer = ({ type }: CardRecord) => getCardFacts(type).isContainer

/** Whether readers learn nothing of who wrote a card. */
export function hidesAuthor(card: CardRecord): boolean {
  const above = cards.get(card.parent)
  if (card.isAnonymous || !above) return card.isAnonymous === true
  // What stands behind a post, or is a chapter of its own, tells whose post it is.
  return isContainer(above) && !isContainer(card) ? showsNames(above) === false : hidesAuthor(above)
}

/** The user, where he does something about a card by which others would learn that it is his: nobody. */
export const namedAt = (card: CardRecord | undefined, user: UserRecord): UserRecord | null =>
  card && card.author === user._id && hidesAuthor(card) ? null : user

/** Who wrote a comment. The author of an anonymous post has no name below it either. */
export function commenterOf({ creator, stream }: CommentRecord): UserRecord | null {
  const user = users.get(creator)
  return user ? namedAt(cards.get(stream), user) : null
}

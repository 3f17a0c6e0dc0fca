import type { CommentRecord } from '../conversation/commentRecords'
import { cards, isSuspended, users } from '../store/records'
import { canViewCard, hasHiddenAuthor, isCardAdmin } from './cards'
import { areMutuallyHidden, canActFor } from './people'
import type { Viewer } from './viewer'

/** A comment is visible to everybody who can view its card, unless its author is suspended or hidden from the viewer. */
export function canViewComment(viewer: Viewer, { creator, stream }: CommentRecord): boolean {
  const card = cards.get(stream)
  const author = users.get(creator)
  if (!card || !canViewCard(viewer, card) || (author && isSuspended(author))) return false
  const isByHiddenAuthor = card.author === creator && hasHiddenAuthor(card)
  // A block doesn't hide the comment from admins of the card, nor from people responsible for its author.
  return !author || isByHiddenAuthor || !areMutuallyHidden(viewer, author) || canActFor(viewer, author) || isCardAdmin(viewer, card)
}

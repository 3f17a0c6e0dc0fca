import type { CommentRecord } from '../conversation/commentRecords'
import { cards, isSuspended, users } from '../store/records'
import { canViewCard, hasHiddenAuthor, isCardAdmin } from './cards'
import { areMutuallyHidden, canActFor } from './people'
import type { Viewer } from './viewer'

/** Comments are read with their card, but for those of closed accounts, and of somebody who is apart from the viewer. */
export function canViewComment(viewer: Viewer, { creator, stream }: CommentRecord): boolean {
  const card = cards.get(stream)
  const author = users.get(creator)
  if (!card || !canViewCard(viewer, card) || (author && isSuspended(author))) return false
  const isNameless = card.author === creator && hasHiddenAuthor(card)
  // Who looks after the place or the person still has to.
  return !author || isNameless || !areMutuallyHidden(viewer, author) || canActFor(viewer, author) || isCardAdmin(viewer, card)
}

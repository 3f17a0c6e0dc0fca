import type { CommentRecord } from '../conversation/comment'
import { cards, isShut, users } from '../records'
import { editsCard, hidesAuthor, seesCard } from './cards'
import { actsFor, areApart } from './people'
import type { Viewer } from './viewer'

/** Comments are read with their card, but for those of closed accounts, and of somebody who is apart from the viewer. */
export function seesComment(viewer: Viewer, { creator, stream }: CommentRecord): boolean {
  const card = cards.get(stream)
  const author = users.get(creator)
  if (!card || !seesCard(viewer, card) || (author && isShut(author))) return false
  const isNameless = card.author === creator && hidesAuthor(card)
  // Who looks after the place or the person still has to.
  return !author || isNameless || !areApart(viewer, author) || actsFor(viewer, author) || editsCard(viewer, card)
}

import { marks } from '../card/marks'
import { administratorsOf } from '../group/standing'
import { canEditCard, cardPath, groupOfCard } from '../permissions'
import { type CardRecord, cardRoles, memberships, users } from '../store/records'

export const followersOf = (card: string) => marks.list({ kind: 'follow', target: card }).map(({ user }) => user)

/** The author of a card, as long as it is his to look after, and the administrators of its group. */
export function editorsOf(card: CardRecord): string[] {
  const group = groupOfCard(card)
  const author = users.get(card.author)
  return [...(author && canEditCard(author, card) ? [author._id] : []), ...(group ? administratorsOf(group) : [])]
}

/** Everybody to whom a card belongs: the members of its group, and who holds a role at it. */
export function membersOf(card: CardRecord): string[] {
  const group = groupOfCard(card)
  const roles = cardRoles.list({ card: cardPath(card).map(({ _id }) => _id) }).filter(({ role }) => role !== 'none')
  return [...(group ? memberships.list({ group: group._id, standing: ['admin', 'member'] }) : []), ...roles].map(({ user }) => user)
}

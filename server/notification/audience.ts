import { marks } from '../card/marks'
import { type CardRecord, cardRoles, memberships } from '../records'
import { cardPath, groupOfCard } from '../rights'

export const followersOf = (card: string) => marks.list({ kind: 'follow', target: card }).map(({ user }) => user)

/** Everybody to whom a card belongs: the members of its group, and who holds a role at it. */
export function membersOf(card: CardRecord): string[] {
  const group = groupOfCard(card)
  const roles = cardRoles.list({ card: cardPath(card).map(({ _id }) => _id) }).filter(({ role }) => role !== 'none')
  return [...(group ? memberships.list({ group: group._id, standing: ['admin', 'member'] }) : []), ...roles].map(({ user }) => user)
}

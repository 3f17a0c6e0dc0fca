import { marks } from '../card/marks'
import { activeAdministratorsOf, superAdmins } from '../group/standing'
import { canEditCard, cardPath, groupOfCard, isHero } from '../permissions'
import { type CardRecord, cardRoles, memberships, users } from '../store/records'

export const followersOf = (card: string) => marks.list({ kind: 'follow', target: card }).map(({ user }) => user)

/** The card's author, if they can still edit it, and the admins of its group. */
export function editorsOf(card: CardRecord): string[] {
  const group = groupOfCard(card)
  const author = users.get(card.author)
  return [...(author && canEditCard(author, card) ? [author._id] : []), ...(group ? activeAdministratorsOf(group) : [])]
}

/** Who reviews a report: the admins or, if none of them is an impartial adult, the super admins. */
export function reviewersAmong(admins: string[], involved: (string | null)[]): string[] {
  const impartial = (people: string[]) => people.filter((id) => !involved.includes(id) && !isHero(users.get(id)))
  const others = impartial(admins)
  return others.length > 0 ? others : impartial(superAdmins())
}

/** The members of the card's group, and everybody with a role on the card or its parents. */
export function membersOf(card: CardRecord): string[] {
  const group = groupOfCard(card)
  const roles = cardRoles.list({ card: cardPath(card).map(({ _id }) => _id) }).filter(({ role }) => role !== 'none')
  return [...(group ? memberships.list({ group: group._id, standing: ['admin', 'member'] }) : []), ...roles].map(({ user }) => user)
}

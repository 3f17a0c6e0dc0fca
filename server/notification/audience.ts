import { marks } from '../card/marks'
import { activeAdministratorsOf, superAdmins } from '../group/standing'
import { areChildAndStranger, canEditCard, canViewCard, cardPath, groupOfCard, isHero } from '../permissions'
import { type CardRecord, cardRoles, memberships, users } from '../store/records'

export const followersOf = (card: string) => marks.list({ kind: 'follow', target: card }).map(({ user }) => user)

/** The card's author, if they can still edit it, and the admins of its group. */
export function editorsOf(card: CardRecord): string[] {
  const group = groupOfCard(card)
  const author = users.get(card.author)
  return [...(author && canEditCard(author, card) ? [author._id] : []), ...(group ? activeAdministratorsOf(group) : [])]
}

/**
 * Who reviews a report: the admins or, if none of them is an impartial adult, the super admins. The report names the people involved, and
 * one of them may be a child to whom the admins are strangers.
 */
export function reviewersAmong(admins: string[], involved: (string | null)[]): string[] {
  const people = users.getAll(involved)
  const isImpartial = (id: string) => {
    const admin = users.get(id)
    return admin && !isHero(admin) && people.every((person) => person._id !== id && !areChildAndStranger(admin, person))
  }
  const others = admins.filter(isImpartial)
  return others.length > 0 ? others : superAdmins().filter(isImpartial)
}

/** The members of the card's group, and everybody who can view the card with a role on it or on its parents. */
export function membersOf(card: CardRecord): string[] {
  const group = groupOfCard(card)
  const roles = cardRoles
    .list({ card: cardPath(card).map(({ _id }) => _id) })
    .filter(({ role, user }) => role !== 'none' && canViewCard(users.get(user), card))
  return [...(group ? memberships.list({ group: group._id, standing: ['admin', 'member'] }) : []), ...roles].map(({ user }) => user)
}

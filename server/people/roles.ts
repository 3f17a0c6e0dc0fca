import type { Role } from 'qv-core/graphql/generated/schemaTypes'
import type { Resolvers } from '../api/context'
import { findCard, getCard } from '../card/card'
import { setMark } from '../card/marks'
import { ensure } from '../errors'
import { applyMembershipChange } from '../group/joining'
import { notify } from '../notification/notify'
import {
  canActFor,
  canContact,
  canEditCard,
  canManageCard,
  canViewMembership,
  groupOfCard,
  groupsOf,
  isRemovedFrom,
  isSuperAdmin,
  type Viewer,
} from '../permissions'
import { type CardRecord, type CardRoleRecord, cardRoles, cards, groups, memberships, pairId, type UserRecord } from '../store/records'

const groupRoles = { admin: 'admin', member: 'view' } as const

type HeldRole = Pick<CardRoleRecord, 'role' | 'customRoles'>

/** The person's role on this very card or group, if the viewer may see who has roles there. */
function roleAt(viewer: Viewer, person: UserRecord, url: string | null | undefined): HeldRole | undefined {
  const group = groups.get(url)
  if (group) {
    const standing = memberships.get(pairId(group._id, person._id))?.standing
    const isMember = standing === 'admin' || standing === 'member'
    return isMember && canViewMembership(viewer, person, group) ? { role: groupRoles[standing] } : undefined
  }
  const card = findCard(url)
  return card && (canActFor(viewer, person) || canEditCard(viewer, card)) ? cardRoles.get(pairId(card._id, person._id)) : undefined
}

export const roleFields: Resolvers['UserRoles'] = {
  roles: (person: UserRecord) => (isSuperAdmin(person) ? ['admin'] : []),
  adminOf(person: UserRecord, _, { viewer }) {
    if (!canActFor(viewer, person)) return []
    const shelves = groupsOf(person._id, ['admin']).map(({ shelf }) => shelf)
    const held = cardRoles.list({ user: person._id }).filter(({ role }) => role === 'admin')
    // Authors of libraries are their admins.
    const authored = cards.list({ author: person._id, type: 'library' }).map(({ _id }) => _id)
    const all = cards.getAll([...new Set([...authored, ...shelves, ...held.map(({ card }) => card)])])
    return all.filter((card) => canEditCard(person, card))
  },
  isSpeakerOf: (person: UserRecord) => cardRoles.list({ user: person._id }).some(({ role }) => role === 'speaker'),
  roleOf(person: UserRecord, { url }, { viewer }) {
    const role = roleAt(viewer, person, url)?.role
    return role && role !== 'none' ? { role, url } : null
  },
  customRolesOf: (person: UserRecord, { url }, { viewer }) =>
    (roleAt(viewer, person, url)?.customRoles ?? []).map((role) => ({ role, url })),
  platformFeatures: (person: UserRecord) => ({ createLibraries: isSuperAdmin(person), createReports: isSuperAdmin(person) }),
}

function getManagedCard(actor: UserRecord, url: string): CardRecord {
  const card = getCard(actor, url)
  ensure(canManageCard(actor, card), "You can't change this.")
  return card
}

function ensureCanGiveRole(actor: UserRecord, card: CardRecord, person: UserRecord) {
  const group = groupOfCard(card)
  ensure(canContact(actor, person), "You can't contact this person.")
  ensure(!group || !isRemovedFrom(person, group), 'This person was removed from the group. An administrator has to add them again first.')
}

/** Gives a person a role on a card or in a group, in place of the previous one. "none" removes it. */
export function setRole(actor: UserRecord, url: string, person: UserRecord, role: Role) {
  const group = groups.get(url)
  if (group) return applyMembershipChange(actor, group, person, { remove: role === 'none', admin: role === 'admin' })
  const card = getManagedCard(actor, url)
  if (role !== 'none') ensureCanGiveRole(actor, card, person)
  const _id = pairId(card._id, person._id)
  const customRoles = role === 'none' ? [] : cardRoles.get(_id)?.customRoles
  cardRoles.remove(_id)
  if (role !== 'none') cardRoles.insert({ _id, card: card._id, user: person._id, role, customRoles, givenBy: actor._id })
  setMark('request', person._id, card._id, false)
  if (role === 'admin') notify('roleAdminPromotion', [person._id], { actor, card })
}

export function setCustomRole(actor: UserRecord, url: string, person: UserRecord, role: string, remove: boolean) {
  const card = getManagedCard(actor, url)
  const availableRoles = card.library_settings?.customRoles ?? []
  ensure(remove || availableRoles.some((each) => each.url === role), 'This role no longer exists.')
  if (!remove) ensureCanGiveRole(actor, card, person)
  const _id = pairId(card._id, person._id)
  const before = cardRoles.get(_id)
  const customRoles = [...(before?.customRoles ?? []).filter((each) => each !== role), ...(remove ? [] : [role])]
  cardRoles.remove(_id)
  if (before || !remove)
    cardRoles.insert({ role: 'view', givenBy: actor._id, ...before, _id, card: card._id, user: person._id, customRoles })
}

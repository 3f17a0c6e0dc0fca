import type { Role } from 'qv-core/graphql/generated/schemaTypes'
import { findCard, seenCard } from '../card/card'
import { mark } from '../card/marks'
import type { Resolvers } from '../context'
import { changePlace } from '../group/joining'
import { notify } from '../notification/notify'
import { type CardRecord, type CardRoleRecord, cardRoles, cards, groups, memberships, pair, type UserRecord } from '../records'
import { demand } from '../refusal'
import { actsFor, arrangesCard, editsCard, isSuperAdmin, reaches, seesMembers, type Viewer } from '../rights'

const groupRoles = { admin: 'admin', member: 'view' } as const

type Held = Pick<CardRoleRecord, 'role' | 'customRoles'>

/** The role that a person holds at the very card or group with this address, for who may read the list of those who do. */
function roleAt(viewer: Viewer, person: UserRecord, url: string | null | undefined): Held | undefined {
  const isOwn = actsFor(viewer, person)
  const group = groups.get(url)
  if (group) {
    const standing = memberships.get(pair(group._id, person._id))?.standing
    const isMember = standing === 'admin' || standing === 'member'
    return isMember && (isOwn || seesMembers(viewer, group)) ? { role: groupRoles[standing] } : undefined
  }
  const card = findCard(url)
  return card && (isOwn || editsCard(viewer, card)) ? cardRoles.get(pair(card._id, person._id)) : undefined
}

export const roleFields: Resolvers['UserRoles'] = {
  roles: (person: UserRecord) => (isSuperAdmin(person) ? ['admin'] : []),
  adminOf(person: UserRecord, _, { viewer }) {
    if (!actsFor(viewer, person)) return []
    const shelves = groups
      .getAll(memberships.list({ user: person._id, standing: 'admin' }).map(({ group }) => group))
      .map(({ shelf }) => shelf)
    const held = cardRoles.list({ user: person._id }).filter(({ role }) => role === 'admin')
    // Whoever has made a library looks after it.
    const made = cards.list({ author: person._id, type: 'library' }).map(({ _id }) => _id)
    return cards.getAll([...new Set([...made, ...shelves, ...held.map(({ card }) => card)])])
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

function arrangedCard(actor: UserRecord, url: string): CardRecord {
  const card = seenCard(actor, url)
  demand(arrangesCard(actor, card), 'You may not change this.')
  return card
}

/** Gives a role at a card or a group, in place of the one held before; "none" takes it away. */
export function setRole(actor: UserRecord, url: string, person: UserRecord, role: Role) {
  const group = groups.get(url)
  if (group) return changePlace(actor, group, person, { remove: role === 'none', admin: role === 'admin' })
  const card = arrangedCard(actor, url)
  demand(role === 'none' || reaches(actor, person), "This person can't be reached.")
  const _id = pair(card._id, person._id)
  const customRoles = role === 'none' ? [] : cardRoles.get(_id)?.customRoles
  cardRoles.remove(_id)
  if (role !== 'none') cardRoles.insert({ _id, card: card._id, user: person._id, role, customRoles })
  mark('request', person._id, card._id, false)
  if (role === 'admin') notify('roleAdminPromotion', [person._id], { actor, card })
}

export function setCustomRole(actor: UserRecord, url: string, person: UserRecord, role: string, remove: boolean) {
  const card = arrangedCard(actor, url)
  const offered = card.library_settings?.customRoles ?? []
  demand(remove || offered.some((each) => each.url === role), 'This role no longer exists.')
  demand(remove || reaches(actor, person), "This person can't be reached.")
  const _id = pair(card._id, person._id)
  const before = cardRoles.get(_id)
  const customRoles = [...(before?.customRoles ?? []).filter((each) => each !== role), ...(remove ? [] : [role])]
  cardRoles.remove(_id)
  if (before || !remove) cardRoles.insert({ role: 'view', ...before, _id, card: card._id, user: person._id, customRoles })
}

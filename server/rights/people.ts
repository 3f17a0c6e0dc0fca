import type { UserType } from 'qv-core/graphql/generated/schemaTypes'
import { marked } from '../card/marks'
import { connections } from '../people/connection'
import { memberships, pair, type UserRecord, users } from '../records'
import { isSuperAdmin, type Sight, type Viewer } from './viewer'

/** May read and change what a person tells only a few: address, phone, codes, cards of payment. */
export const actsFor = (viewer: Viewer, person: UserRecord) =>
  viewer !== undefined && (viewer._id === person._id || person.guardian === viewer._id || isSuperAdmin(viewer))

/** Whose child somebody surely is: a guardian's code can come from anywhere. */
export const familyOf = ({ guardian, guardianCode }: UserRecord) => (guardianCode ? undefined : guardian)

/** Administrators reach the members of their groups, and children their guardian. */
export function readsContact(viewer: Viewer, person: UserRecord): boolean {
  if (actsFor(viewer, person)) return true
  if (!viewer) return false
  if (familyOf(viewer) === person._id) return true
  return memberships
    .list({ user: viewer._id, standing: 'admin' })
    .some(({ group }) => ['admin', 'member'].includes(memberships.get(pair(group, person._id))?.standing ?? ''))
}

/** Whom somebody has blocked can't write to him. */
export const hasBlocked = (person: string, other: string | null) => other !== null && marked('block', users.get(person), other)

/** Whether a conversation may be begun with the person. Children are reached by their family and by people they know. */
export function reaches(viewer: UserRecord, person: UserRecord): boolean {
  if (hasBlocked(person._id, viewer._id)) return false
  return (
    person.type !== 'child' ||
    readsContact(viewer, person) ||
    (familyOf(viewer) ?? viewer._id) === person.guardian ||
    connections.get(pair(viewer._id, person._id))?.status === 'connected'
  )
}

/** Neither finds the other when one has blocked the other. */
export const areApart = (viewer: Viewer, person: UserRecord) =>
  viewer !== undefined && (hasBlocked(viewer._id, person._id) || hasBlocked(person._id, viewer._id))

const INSIDE = `standing IN ('admin', 'member')`

/** A private profile is whole for the person's connections and for those who share a group with him. */
export function personSight(viewer: Viewer, person: UserRecord): Sight {
  if (areApart(viewer, person)) return 'nothing'
  if (person.profile.protectionLevel !== 'private' || readsContact(viewer, person)) return 'whole'
  if (!viewer) return 'head'
  if (connections.get(pair(viewer._id, person._id))?.status === 'connected') return 'whole'
  const shared = memberships.select(
    `WHERE user = ? AND ${INSIDE} AND "group" IN (SELECT "group" FROM memberships WHERE user = ? AND ${INSIDE}) LIMIT 1`,
    [viewer._id, person._id],
  )
  return shared.length > 0 ? 'whole' : 'head'
}

/** Somebody answers for the account: he has shown that its address or phone is his. */
export const isConfirmed = ({ type, isVerified, phone }: UserRecord) => type !== 'ephemeral' && (isVerified === true || Boolean(phone))

const HIDDEN_TYPES: UserType[] = ['child', 'ephemeral', 'system']

/** Whether a list or a search may name the person. */
export const findsPerson = (viewer: Viewer, person: UserRecord) =>
  (person.accountStatus ?? 'active') === 'active' && !HIDDEN_TYPES.includes(person.type) && !areApart(viewer, person)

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

/** Whether they surely belong to one family, and one of them is a child of it. */
const isFamilyOf = (viewer: UserRecord, person: UserRecord) => (familyOf(viewer) ?? viewer._id) === person.guardian

const isConnected = (viewer: UserRecord, person: UserRecord) => connections.get(pair(viewer._id, person._id))?.status === 'connected'

/** Whom somebody has blocked can't write to him. */
export const hasBlocked = (person: string, other: string | null) => other !== null && marked('block', users.get(person), other)

/** Whether a conversation may be begun with the person. Children write with their family and with people they know, and only these with them. */
export function reaches(viewer: UserRecord, person: UserRecord): boolean {
  if (hasBlocked(person._id, viewer._id)) return false
  const isAmongGrownUps = viewer.type !== 'child' && person.type !== 'child'
  return (
    isAmongGrownUps || readsContact(viewer, person) || actsFor(person, viewer) || isFamilyOf(viewer, person) || isConnected(viewer, person)
  )
}

/** Neither finds the other when one has blocked the other. */
export const areApart = (viewer: Viewer, person: UserRecord) =>
  viewer !== undefined && (hasBlocked(viewer._id, person._id) || hasBlocked(person._id, viewer._id))

const INSIDE = `standing IN ('admin', 'member')`

/** A private profile is whole for the person's connections and for those who share a group with him. Every child's is private. */
export function personSight(viewer: Viewer, person: UserRecord): Sight {
  if (areApart(viewer, person)) return 'nothing'
  const isPrivate = person.type === 'child' || person.profile.protectionLevel === 'private'
  if (!isPrivate || readsContact(viewer, person)) return 'whole'
  if (!viewer) return 'head'
  if (isFamilyOf(viewer, person) || isConnected(viewer, person)) return 'whole'
  const shared = memberships.select(
    `WHERE user = ? AND ${INSIDE} AND "group" IN (SELECT "group" FROM memberships WHERE user = ? AND ${INSIDE}) LIMIT 1`,
    [viewer._id, person._id],
  )
  return shared.length > 0 ? 'whole' : 'head'
}

/** Somebody answers for the account: he has shown that its address or phone is his. */
export const isConfirmed = ({ type, isVerified, phone }: UserRecord) => type !== 'ephemeral' && (isVerified === true || Boolean(phone))

/** A guardian decides it for each child. */
export const sharesPhotos = (viewer: Viewer) =>
  viewer?.type !== 'child' || viewer.featureSets?.includes('feature_sfl_share_photos') === true

const HIDDEN_TYPES: UserType[] = ['child', 'ephemeral', 'system']

/** Whether a list or a search may name the person. */
export const findsPerson = (viewer: Viewer, person: UserRecord) =>
  (person.accountStatus ?? 'active') === 'active' && !HIDDEN_TYPES.includes(person.type) && !areApart(viewer, person)

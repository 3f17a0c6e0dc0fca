import { marks } from '../card/marks'
import { type GroupRecord, groups, type UserRecord, users } from '../store/records'
import { groupAccess, groupsAbove, groupsOf, invitedRole, isGroupMember } from './groups'
import type { Viewer } from './viewer'

// A person whom an admin has removed from a group stays out of it, and of all groups and events below it, until an admin approves or
// invites them again. Codes, links, tickets, orders and card roles don't let them back in. They can still read what is public, but not
// respond to it.
//
// They also know the group's invite code or the conversation's link, and could return with a second account. So after a removal, the code
// only lets people ask to join, and the link admits nobody.

const idsOf = (group: GroupRecord) => [group, ...groupsAbove(group)].map(({ _id }) => _id)

/** Removals of the person, or of their guardian, from the group and those above it, the latest first. */
function removalsOf(person: UserRecord, group: GroupRecord) {
  const family = [person._id, knownGuardianOf(person) ?? person._id]
  return marks.list({ kind: 'putOut', user: family, target: idsOf(group) }, { order: '-at' })
}

export const lastRemoval = (person: UserRecord, group: GroupRecord): number | undefined => removalsOf(person, group)[0]?.at

/** The groups from which the person has been removed: this one, or groups above it. Only their admins can let them in again. */
export const groupsWithout = (person: UserRecord, group: GroupRecord): GroupRecord[] =>
  groups.getAll(removalsOf(person, group).map(({ target }) => target))

/** The confirmed email addresses that people had when they were removed from the group or those above it. */
export const removedAddresses = (group: GroupRecord) => marks.list({ kind: 'putOut', target: idsOf(group) }).map(({ email }) => email)

export const isRemovedFrom = (viewer: Viewer, group: GroupRecord): boolean =>
  viewer !== undefined && lastRemoval(viewer, group) !== undefined && !isGroupMember(viewer, group) && !invitedRole(viewer, group)

/** The guardian, unless the child signed up with a class code: anybody may have given them the code. */
export const knownGuardianOf = ({ guardian, guardianCode }: UserRecord) => (guardianCode ? undefined : guardian)

/**
 * A group from which the hero's guardian was removed, but in which the hero still is. A removed member's own children leave with them, but
 * pupils who signed up with a class code stay. Public groups don't count: the guardian can read them anyway.
 */
export function barringGroup(hero: UserRecord): GroupRecord | undefined {
  const teacher = hero.guardianCode ? users.get(hero.guardian) : undefined
  // Most teachers were never removed from anything. This keeps lists of pupils fast.
  if (!teacher || !marks.first({ kind: 'putOut', user: teacher._id })) return undefined
  return groupsOf(hero._id).find((group) => groupAccess(undefined, group) !== 'full' && isRemovedFrom(teacher, group))
}

/**
 * The adult who may act for the hero, contact them and introduce them to others. A teacher who was removed from a group can't, as long as
 * the pupil is in it. `UserRecord.guardian` only says whose code or family the account came from.
 */
export const guardianOf = (hero: UserRecord): string | undefined => (barringGroup(hero) ? undefined : (hero.guardian ?? undefined))

/** All invite codes that the group has had. */
export const usedCodes = ({ compromisedCodes = [], settings: { shortCode } }: GroupRecord) => [
  ...new Set(shortCode ? [...compromisedCodes, shortCode] : compromisedCodes),
]

/**
 * Whether people outside the group may know its invite code, because it was public or a removed or suspended member knows it. A new code ends
 * this, and so does the member's return.
 */
export function isCodeCompromised(group: GroupRecord): boolean {
  const { shortCode } = group.settings
  if (!shortCode) return false
  const suspensions = marks.list({ kind: 'suspended', target: group._id })
  if (shortCode === group.openCode || suspensions.some(({ codes }) => codes?.includes(shortCode))) return true
  return group.compromisedCodes?.includes(shortCode) === true && marks.first({ kind: 'putOut', target: idsOf(group) }) !== undefined
}

/** Whether a removed participant still knows the link to the conversation. Unlike a code, the link can't be changed. */
export const isLinkCompromised = (thread: string) => marks.first({ kind: 'putOut', target: thread }) !== undefined

import { marked } from '../card/marks'
import { productsOf } from '../commerce/product'
import { emailInvites } from '../group/emailInvite'
import { type GroupRecord, groups, memberships, pair, type Standing, type StoredSession, type UserRecord } from '../records'
import { only, READ_IN_SESSIONS } from './readers'
import { isSuperAdmin, type Sight, type Viewer } from './viewer'

/** Who is known by no name is invited by his address alone. */
const isInvitedByAddress = ({ isAnonymous, isVerified, email }: UserRecord, { _id }: GroupRecord) =>
  isAnonymous && isVerified && emailInvites.get(pair(_id, email ?? '')) !== undefined

export function standingIn(viewer: Viewer, group: GroupRecord): Standing | undefined {
  if (!viewer) return undefined
  return memberships.get(pair(group._id, viewer._id))?.standing ?? (isInvitedByAddress(viewer, group) ? 'invited' : undefined)
}

/** The groups above this one, the nearest first. */
export function groupsAbove(group: GroupRecord): GroupRecord[] {
  const above: GroupRecord[] = []
  for (let next = groups.get(group.parentGroup); next && !above.includes(next); next = groups.get(next.parentGroup)) above.push(next)
  return above
}

/** An administrator of a group administers the groups below it as well. */
export function administersGroup(viewer: Viewer, group: GroupRecord): boolean {
  return isSuperAdmin(viewer) || [group, ...groupsAbove(group)].some((each) => standingIn(viewer, each) === 'admin')
}

export function belongsToGroup(viewer: Viewer, group: GroupRecord): boolean {
  return standingIn(viewer, group) === 'member' || administersGroup(viewer, group)
}

/** The groups to which somebody belongs, and those above them: whoever administers one of these looks after him. */
export function groupsAround(person: UserRecord): GroupRecord[] {
  const own = groups.getAll(memberships.list({ user: person._id, standing: ['admin', 'member'] }).map(({ group }) => group))
  return own.flatMap((group) => [group, ...groupsAbove(group)])
}

/** The ids of all groups that somebody administers by an office in them or above. */
export function groupsUnder(viewer: UserRecord): string[] {
  const administered = new Set(memberships.list({ user: viewer._id, standing: 'admin' }).map(({ group }) => group))
  // The set grows while it is gone through, until nothing lies below.
  for (const parentGroup of administered) for (const { _id } of groups.list({ parentGroup })) administered.add(_id)
  return [...administered]
}

/** The ids of all groups to which somebody belongs, the same way. */
export const groupsOf = (viewer: Viewer): string[] =>
  viewer ? [...memberships.list({ user: viewer._id, standing: ['admin', 'member'] }).map(({ group }) => group), ...groupsUnder(viewer)] : []

/** Whoever has a group's code may come in, whatever its settings. The hosts of an event look at everybody. */
export const isOpenedByCode = ({ foundBy, subtype }: ShownGroup) => foundBy === 'code' && subtype !== 'event'

/** Whether the administrators decide who comes in. A group without a level is a draft, as a secret one. */
export function needsApproval(group: ShownGroup): boolean {
  const { protectionLevel, approvalRequired } = group.settings
  return !isOpenedByCode(group) && protectionLevel !== 'public' && (protectionLevel !== 'private' || approvalRequired === true)
}

/** A member removed by an administrator comes back with an administrator's approval, even into an open group. */
export const isRemovedFrom = (person: Viewer, group: GroupRecord) => marked('putOut', person, group._id) && !belongsToGroup(person, group)

/** No code, ticket or order brings somebody back whom a host has put out of a closed group. */
export const isPutOut = (person: Viewer, group: GroupRecord) => needsApproval(group) && isRemovedFrom(person, group)

export function groupSight(viewer: Viewer, group: GroupRecord): Sight {
  return group.settings.protectionLevel === 'public' || belongsToGroup(viewer, group) ? 'whole' : 'head'
}

/** Who belongs to a group is read with it; who will come to an event is told to nobody without a name, who may be one whom a guest has blocked. */
export const seesMembers = (viewer: Viewer, group: GroupRecord) =>
  groupSight(viewer, group) === 'whole' && (viewer !== undefined || group.subtype !== 'event')

/** Whether a list or a search may name the group. Everybody can ask for a place, so having asked opens nothing. */
export function findsGroup(viewer: Viewer, group: GroupRecord): boolean {
  const level = group.settings.protectionLevel
  const standing = standingIn(viewer, group) ?? 'requested'
  return level === 'public' || level === 'private' || standing !== 'requested' || administersGroup(viewer, group)
}

/** A group that a record refers to, where the viewer may learn of it. */
export function foundGroup(viewer: Viewer, id: string | null | undefined): GroupRecord | null {
  const group = groups.get(id)
  return group && findsGroup(viewer, group) ? group : null
}

/** A group, and what opened it to somebody who would not find it: its code, an invitation by mail or a ticket for him. */
export type ShownGroup = GroupRecord & { foundBy?: 'code' | 'compromisedCode' | 'invitation' | 'ticket' }

/** A session for somebody who only finds the group. */
function announced(session: StoredSession): StoredSession {
  const { eventLocationSettings: place } = session
  return { ...only(READ_IN_SESSIONS.newcomers, session), eventLocationSettings: place && { type: place.type } }
}

/** A session for somebody who has no ticket: the link would let him in. */
function withoutLink(session: StoredSession): StoredSession {
  const { eventLocationSettings: place } = session
  return { ...session, link: null, eventLocationSettings: place && { ...place, link: null } }
}

/**
 * The group with the sessions of its event as the viewer may know them. Where a closed one meets is told to those who are in
 * or have a ticket waiting for them; the link to a meeting that costs something only to those who are in.
 */
export function eventFor<Group extends ShownGroup>(viewer: Viewer, group: Group): Group {
  const isOpen = groupSight(viewer, group) === 'whole' || group.foundBy === 'ticket'
  if ((isOpen && productsOf(group).length === 0) || belongsToGroup(viewer, group)) return group
  const told = isOpen ? withoutLink : announced
  const { eventOverviewDetails, timeAndPlaceSettings } = group
  return {
    ...group,
    eventOverviewDetails: eventOverviewDetails && told(eventOverviewDetails),
    timeAndPlaceSettings: timeAndPlaceSettings?.map(told),
  }
}

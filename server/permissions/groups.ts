import { hasMark } from '../card/marks'
import { productsOf } from '../commerce/product'
import { emailInvites } from '../group/emailInviteRecords'
import { type GroupRecord, groups, memberships, pairId, type Standing, type StoredSession, type UserRecord } from '../store/records'
import { pickFields, SESSION_FIELDS } from './fieldVisibility'
import { type Access, isSuperAdmin, type Viewer } from './viewer'

/** Who is known by no name is invited by his address alone. */
const isInvitedByAddress = ({ isAnonymous, isVerified, email }: UserRecord, { _id }: GroupRecord) =>
  isAnonymous && isVerified && emailInvites.get(pairId(_id, email ?? '')) !== undefined

export function standingIn(viewer: Viewer, group: GroupRecord): Standing | undefined {
  if (!viewer) return undefined
  return memberships.get(pairId(group._id, viewer._id))?.standing ?? (isInvitedByAddress(viewer, group) ? 'invited' : undefined)
}

/** The groups above this one, the nearest first. */
export function groupsAbove(group: GroupRecord): GroupRecord[] {
  const above: GroupRecord[] = []
  for (let next = groups.get(group.parentGroup); next && !above.includes(next); next = groups.get(next.parentGroup)) above.push(next)
  return above
}

/** An administrator of a group administers the groups below it as well. */
export function isGroupAdmin(viewer: Viewer, group: GroupRecord): boolean {
  return isSuperAdmin(viewer) || [group, ...groupsAbove(group)].some((each) => standingIn(viewer, each) === 'admin')
}

export function isGroupMember(viewer: Viewer, group: GroupRecord): boolean {
  return standingIn(viewer, group) === 'member' || isGroupAdmin(viewer, group)
}

/** The groups to which somebody belongs, and those above them: whoever administers one of these looks after him. */
export function groupsWithParentsOf(person: UserRecord): GroupRecord[] {
  const own = groups.getAll(memberships.list({ user: person._id, standing: ['admin', 'member'] }).map(({ group }) => group))
  return own.flatMap((group) => [group, ...groupsAbove(group)])
}

/** The ids of all groups that somebody administers by an office in them or above. */
export function administeredGroupIds(viewer: UserRecord): string[] {
  const administered = new Set(memberships.list({ user: viewer._id, standing: 'admin' }).map(({ group }) => group))
  // The set grows while it is gone through, until nothing lies below.
  for (const parentGroup of administered) for (const { _id } of groups.list({ parentGroup })) administered.add(_id)
  return [...administered]
}

/** The ids of all groups to which somebody belongs, the same way. */
export const groupIdsOf = (viewer: Viewer): string[] =>
  viewer
    ? [...memberships.list({ user: viewer._id, standing: ['admin', 'member'] }).map(({ group }) => group), ...administeredGroupIds(viewer)]
    : []

/** Whoever has a group's code may come in, whatever its settings. The hosts of an event look at everybody. */
export const isOpenedByCode = ({ openedBy, subtype }: OpenedGroup) => openedBy === 'code' && subtype !== 'event'

/** Whether the administrators decide who comes in. A group without a level is a draft, as a secret one. */
export function needsApproval(group: OpenedGroup): boolean {
  const { protectionLevel, approvalRequired } = group.settings
  return !isOpenedByCode(group) && protectionLevel !== 'public' && (protectionLevel !== 'private' || approvalRequired === true)
}

/** A member removed by an administrator comes back with an administrator's approval, even into an open group. */
export const isRemovedFrom = (person: Viewer, group: GroupRecord) => hasMark('putOut', person, group._id) && !isGroupMember(person, group)

/** No code, ticket or order brings somebody back whom a host has put out of a closed group. */
export const isRemovedFromClosedGroup = (person: Viewer, group: GroupRecord) => needsApproval(group) && isRemovedFrom(person, group)

export function groupAccess(viewer: Viewer, group: GroupRecord): Access {
  return group.settings.protectionLevel === 'public' || isGroupMember(viewer, group) ? 'full' : 'preview'
}

/** Who belongs to a group is read with it; who will come to an event is told to nobody without a name, who may be one whom a guest has blocked. */
export const canViewMembers = (viewer: Viewer, group: GroupRecord) =>
  groupAccess(viewer, group) === 'full' && (viewer !== undefined || group.subtype !== 'event')

/** Whether a list or a search may name the group. Everybody can ask for a place, so having asked opens nothing. */
export function canFindGroup(viewer: Viewer, group: GroupRecord): boolean {
  const level = group.settings.protectionLevel
  const standing = standingIn(viewer, group) ?? 'requested'
  return level === 'public' || level === 'private' || standing !== 'requested' || isGroupAdmin(viewer, group)
}

/** A group that a record refers to, where the viewer may learn of it. */
export function visibleGroup(viewer: Viewer, id: string | null | undefined): GroupRecord | null {
  const group = groups.get(id)
  return group && canFindGroup(viewer, group) ? group : null
}

/** A group, and what opened it to somebody who would not find it: its code, an invitation by mail or a ticket for him. */
export type OpenedGroup = GroupRecord & { openedBy?: 'code' | 'compromisedCode' | 'invitation' | 'ticket' }

/** A session for somebody who only finds the group. */
function sessionTeaser(session: StoredSession): StoredSession {
  const { eventLocationSettings: place } = session
  return { ...pickFields(SESSION_FIELDS.newcomers, session), eventLocationSettings: place && { type: place.type } }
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
export function withVisibleEvent<Group extends OpenedGroup>(viewer: Viewer, group: Group): Group {
  const isOpen = groupAccess(viewer, group) === 'full' || group.openedBy === 'ticket'
  if ((isOpen && productsOf(group).length === 0) || isGroupMember(viewer, group)) return group
  const told = isOpen ? withoutLink : sessionTeaser
  const { eventOverviewDetails, timeAndPlaceSettings } = group
  return {
    ...group,
    eventOverviewDetails: eventOverviewDetails && told(eventOverviewDetails),
    timeAndPlaceSettings: timeAndPlaceSettings?.map(told),
  }
}

import { productsOf } from '../commerce/product'
import { emailInvites } from '../group/emailInviteRecords'
import { type GroupRecord, groups, memberships, pairId, type Standing, type StoredSession, type UserRecord } from '../store/records'
import { pickFields, SESSION_FIELDS } from './fieldVisibility'
import { type Access, isSuperAdmin, type Viewer } from './viewer'

/** People who signed up anonymously are invited by email, not by account. */
const isInvitedByAddress = ({ isAnonymous, isVerified, email }: UserRecord, { _id }: GroupRecord) =>
  isAnonymous && isVerified && emailInvites.get(pairId(_id, email ?? '')) !== undefined

export function standingIn(viewer: Viewer, group: GroupRecord): Standing | undefined {
  if (!viewer) return undefined
  return memberships.get(pairId(group._id, viewer._id))?.standing ?? (isInvitedByAddress(viewer, group) ? 'invited' : undefined)
}

/** The role that the person can take without approval. See `invitedAs` in `MembershipRecord`. */
export const invitedRole = (viewer: Viewer, group: GroupRecord) =>
  memberships.get(pairId(group._id, viewer?._id ?? ''))?.invitedAs ?? (standingIn(viewer, group) === 'invited' ? 'member' : undefined)

/** The groups in which the person has one of these standings. By default, these are the groups to which they belong. */
export const groupsOf = (user: string, standing: Standing[] = ['admin', 'member']) =>
  groups.getAll(memberships.list({ user, standing }).map(({ group }) => group))

/** The parent groups, nearest first. */
export function groupsAbove(group: GroupRecord): GroupRecord[] {
  const above: GroupRecord[] = []
  for (let next = groups.get(group.parentGroup); next && !above.includes(next); next = groups.get(next.parentGroup)) above.push(next)
  return above
}

/** Admins of a group are also admins of the groups below it. */
export function isGroupAdmin(viewer: Viewer, group: GroupRecord): boolean {
  return isSuperAdmin(viewer) || [group, ...groupsAbove(group)].some((each) => standingIn(viewer, each) === 'admin')
}

export function isGroupMember(viewer: Viewer, group: GroupRecord): boolean {
  return standingIn(viewer, group) === 'member' || isGroupAdmin(viewer, group)
}

/** People who joined without approval may be following a member who blocked them, or looking for children. */
export const isApprovedMember = (person: Viewer, group: GroupRecord) =>
  isGroupMember(person, group) && !memberships.get(pairId(group._id, person?._id ?? ''))?.walkedIn

/** The person's groups and all their parent groups. Admins of any of these are responsible for the person. */
export const groupsWithParentsOf = (person: UserRecord): GroupRecord[] =>
  groupsOf(person._id).flatMap((group) => [group, ...groupsAbove(group)])

/** Ids of all groups that the person is an admin of, directly or through a parent group. */
export function administeredGroupIds(viewer: UserRecord): string[] {
  const administered = new Set(memberships.list({ user: viewer._id, standing: 'admin' }).map(({ group }) => group))
  // The loop also visits ids that are added while it runs.
  for (const parentGroup of administered) for (const { _id } of groups.list({ parentGroup })) administered.add(_id)
  return [...administered]
}

/** Ids of all groups that the viewer belongs to, also as an admin of a parent group. */
export const groupIdsOf = (viewer: Viewer): string[] =>
  viewer
    ? [...memberships.list({ user: viewer._id, standing: ['admin', 'member'] }).map(({ group }) => group), ...administeredGroupIds(viewer)]
    : []

/** Whether admins approve new members. A group without a protection level is a draft and treated as secret. */
export const needsApproval = ({ settings: { protectionLevel, approvalRequired } }: GroupRecord) =>
  protectionLevel !== 'public' && (protectionLevel !== 'private' || approvalRequired === true)

export function groupAccess(viewer: Viewer, group: GroupRecord): Access {
  return group.settings.protectionLevel === 'public' || isGroupMember(viewer, group) ? 'full' : 'preview'
}

/** Everybody who can view a group sees its members. Events need a login for that: a visitor may be somebody whom a guest has blocked. */
export const canViewMembers = (viewer: Viewer, group: GroupRecord) =>
  groupAccess(viewer, group) === 'full' && (viewer !== undefined || group.subtype !== 'event')

/** Whether lists and search results may include the group. A pending request doesn't count, since anybody can make one. */
export function canFindGroup(viewer: Viewer, group: GroupRecord): boolean {
  const level = group.settings.protectionLevel
  const standing = standingIn(viewer, group) ?? 'requested'
  return level === 'public' || level === 'private' || standing !== 'requested' || isGroupAdmin(viewer, group)
}

/** Null if the viewer may not know about the group. */
export function visibleGroup(viewer: Viewer, id: string | null | undefined): GroupRecord | null {
  const group = groups.get(id)
  return group && canFindGroup(viewer, group) ? group : null
}

/** A group, and what gave the viewer access to it: its invite code, an emailed invitation or a ticket. */
export type OpenedGroup = GroupRecord & { openedBy?: 'code' | 'invitation' | 'ticket' }

/** The session for viewers who can only find the group. */
function sessionTeaser(session: StoredSession): StoredSession {
  const { eventLocationSettings: location } = session
  return { ...pickFields(SESSION_FIELDS.newcomers, session), eventLocationSettings: location && { type: location.type } }
}

/** The session for viewers without a ticket: the link would let them in. */
function withoutLink(session: StoredSession): StoredSession {
  const { eventLocationSettings: location } = session
  return { ...session, link: null, eventLocationSettings: location && { ...location, link: null } }
}

/**
 * The group with those event details that the viewer may see. Only members, invited people and those with a ticket to claim see where a
 * closed event takes place. Only members see the link to a paid online event.
 */
export function withVisibleEvent<Group extends OpenedGroup>(viewer: Viewer, group: Group): Group {
  const canSeeLocation = groupAccess(viewer, group) === 'full' || group.openedBy === 'ticket' || invitedRole(viewer, group) !== undefined
  if ((canSeeLocation && productsOf(group).length === 0) || isGroupMember(viewer, group)) return group
  const redact = canSeeLocation ? withoutLink : sessionTeaser
  const { eventOverviewDetails, timeAndPlaceSettings } = group
  return {
    ...group,
    eventOverviewDetails: eventOverviewDetails && redact(eventOverviewDetails),
    timeAndPlaceSettings: timeAndPlaceSettings?.map(redact),
  }
}

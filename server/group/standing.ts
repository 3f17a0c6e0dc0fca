import { publish } from '../api/events'
import { setMark } from '../card/marks'
import { cancelSubscriptions } from '../commerce/closeShop'
import { syncGroupChats } from '../conversation/groupChats'
import { ensure } from '../errors'
import { admission, groupsAbove, invitedRole, type OpenedGroup, ownAdministratorsOf, standingIn } from '../permissions'
import { forEachInBatches } from '../scheduling/backgroundJobs'
import {
  cardRoles,
  cards,
  type GroupRecord,
  groups,
  isHero,
  type MembershipRecord,
  memberships,
  pairId,
  type Standing,
  type UserRecord,
  users,
} from '../store/records'
import { emailInvites } from './emailInviteRecords'

export const isMemberOrAdmin = (standing: Standing | undefined) => standing === 'admin' || standing === 'member'

/** Whether the person is an admin of the group, and no other adult with an active account is one. Children can always leave. */
export const isOnlyAdministrator = (group: GroupRecord, user: string) =>
  memberships.get(pairId(group._id, user))?.standing === 'admin' &&
  !isHero(users.get(user)) &&
  ownAdministratorsOf(group._id).every((id) => id === user)

/** Includes deactivated accounts, so that reports wait for their return if there is nobody else. */
export const superAdmins = () => users.list({ isUserSuperAdmin: true }).map(({ _id }) => _id)

/**
 * Who is told about requests and reports: the group's admins or, if none of them is an adult with an active account, those of a group above,
 * or else the super admins.
 */
export const activeAdministratorsOf = (group: GroupRecord): string[] =>
  [group, ...groupsAbove(group)].map(({ _id }) => ownAdministratorsOf(_id)).find(({ length }) => length > 0) ?? superAdmins()

/** Moves the group to the top of lists by latest activity. */
export const recordActivity = (group: GroupRecord) => groups.update(group._id, { active: Date.now() })

/** Moves the group to the top of the person's recent groups. */
export function recordVisit(group: GroupRecord, user: string) {
  const _id = pairId(group._id, user)
  if (memberships.get(_id)) memberships.update(_id, { lastActive: Date.now() })
}

/**
 * Updates the active group, which "/dashboard" opens, after a person has joined or left a group. The first group that they join becomes
 * active. When they leave the active group, another of their groups takes its place. Templates are never active.
 */
export function updateActiveGroup(userId: string, group: GroupRecord, isMember: boolean) {
  const user = users.get(userId)
  if (!user) return
  if (isMember && !user.activeGroup && !group.isTemplate) users.update(userId, { activeGroup: group._id })
  if (!isMember && user.activeGroup === group._id) {
    const next = memberships
      .list({ user: userId, standing: ['admin', 'member'] }, { order: '-since' })
      .find((each) => each.group !== group._id && !groups.get(each.group)?.isTemplate)
    users.update(userId, { activeGroup: next?.group ?? null })
  }
}

/** People who leave a group lose their roles on its cards. */
function removeRoles(group: GroupRecord, user: string) {
  for (const { _id, card } of cardRoles.list({ user })) if (group.shelf && cards.get(card)?.shelf === group.shelf) cardRoles.remove(_id)
}

/** Whether the person still needs an admin's approval. A later invitation or admin role counts as approval, a mere RSVP doesn't. */
function isUnapproved(group: OpenedGroup, user: string, standing: Standing, before: MembershipRecord | undefined): boolean | undefined {
  if (standing === 'admin' || standing === 'invited') return undefined
  if (standing !== 'member' || isMemberOrAdmin(before?.standing)) return before?.walkedIn
  return admission(users.get(user), group) === 'unapproved'
}

/** Marks a member who joined without approval as approved, together with their children. */
export function approveMember(group: GroupRecord, user: string) {
  for (const _id of [user, ...users.list({ guardian: user }).map((child) => child._id)].map((each) => pairId(group._id, each)))
    if (memberships.get(_id)?.walkedIn) memberships.update(_id, { walkedIn: false })
  publish('groupMembershipUpdated', { groupId: group._id, userId: user })
}

/** Leaves out people who have declined an event: the admin doesn't see them in the list, and they can join again without asking. */
export async function approveAllMembers({ _id: group }: GroupRecord, actor: string) {
  const unapproved = memberships.list({ group, standing: 'member', walkedIn: true })
  await forEachInBatches(unapproved, ({ _id }) => memberships.get(_id) && memberships.update(_id, { walkedIn: false }))
  publish('groupMembershipUpdated', { groupId: group, userId: actor })
}

/** Sets or removes a person's standing in a group, and updates everything that depends on it, such as chats and subscriptions. */
export function setStanding(
  group: OpenedGroup,
  user: string,
  standing: Standing | undefined,
  invitedAs: MembershipRecord['invitedAs'] = null,
) {
  const _id = pairId(group._id, user)
  const before = memberships.get(_id)
  ensure(standing === 'admin' || !isOnlyAdministrator(group, user), 'A group needs an administrator. Please choose another one first.')
  const walkedIn = standing && isUnapproved(group, user, standing, before)
  memberships.remove(_id)
  if (standing) {
    const since = before && isMemberOrAdmin(before.standing) && isMemberOrAdmin(standing) ? before.since : Date.now()
    const invitedBy = isMemberOrAdmin(standing) ? undefined : before?.invitedBy
    memberships.insert({ ...before, _id, group: group._id, user, standing, invitedAs, invitedBy, walkedIn, since })
  }
  if (!standing) removeRoles(group, user)
  if (isMemberOrAdmin(standing)) setMark('putOut', user, group._id, false)
  if (before?.standing === 'admin' && standing !== 'admin') setMark('wasAdmin', user, group._id)
  if (before?.standing === standing) return
  if (isMemberOrAdmin(before?.standing) && !isMemberOrAdmin(standing)) cancelSubscriptions(user, group._id)
  if (isMemberOrAdmin(standing)) emailInvites.remove(pairId(group._id, users.get(user)?.email ?? ''))
  if (isMemberOrAdmin(standing) || isMemberOrAdmin(before?.standing)) {
    recordActivity(group)
    updateActiveGroup(user, group, isMemberOrAdmin(standing))
    syncGroupChats(group, user)
  }
  publish('groupMembershipUpdated', { groupId: group._id, userId: user })
}

/** Makes the person a member, or an admin if they are invited as one. Does nothing for members, and for people who can only ask to join. */
export function admit(user: UserRecord, group: OpenedGroup) {
  if (isMemberOrAdmin(standingIn(user, group)) || admission(user, group) === 'request') return
  setStanding(group, user._id, invitedRole(user, group) ?? 'member')
}

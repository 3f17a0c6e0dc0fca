import { loginLink } from '../account/emails'
import { saleStatusOf } from '../commerce/saleStatus'
import { ensure } from '../errors'
import { escapeMarkdown } from '../input/plainText'
import { limitGuesses, rateLimits } from '../limits/rateLimits'
import { mailText } from '../mail/sendMail'
import { deliverReport, notify } from '../notification/notify'
import {
  admission,
  canContact,
  canFindGroup,
  guardianOf,
  hasBlocked,
  isGroupAdmin,
  isHero,
  isRemovedFrom,
  isSuperAdmin,
  joinAction,
  needsApproval,
  type OpenedGroup,
  ownAdministratorsOf,
  standingIn,
  type Viewer,
} from '../permissions'
import { defineJob } from '../scheduling/backgroundJobs'
import { type GroupRecord, groups, memberships, pairId, type UserRecord, users } from '../store/records'
import { isAwaitingApproval } from './groupActions'
import { ensureCanReadmit, removalNotice } from './readmission'
import { removeMember } from './removeMember'
import { activeAdministratorsOf, admit, approveMember, isMemberOrAdmin, setStanding } from './standing'

export const normalizeCode = (text: string | null | undefined) => text?.trim().toUpperCase() || null

export const findByCode = (code: string) => groups.first({ shortCode: normalizeCode(code) ?? '' })

/** The group with this invite code, for people who enter it to join. Attempts are rate limited. */
export function groupByCode(code: string): OpenedGroup | undefined {
  const group = limitGuesses(code, () => findByCode(code))
  return group && { ...group, openedBy: 'code' }
}

/** Admins may check many codes to find a free one. For others, each check counts as an attempt to guess a code. */
export function isCodeAvailable(viewer: Viewer, code: string): boolean {
  const isAnyAdmin = viewer && (isSuperAdmin(viewer) || memberships.count({ user: viewer._id, standing: 'admin' }) > 0)
  if (!isAnyAdmin) return !groupByCode(code)
  rateLimits.codeAvailability.consumeFor(viewer)
  return !findByCode(code)
}

const membershipOf = (user: UserRecord, group: GroupRecord) => memberships.get(pairId(group._id, user._id))

export const ensureNotHero = (user: UserRecord) => ensure(!isHero(user), 'Please ask your guardian to do this.')

/** Guests who only gave their name can't log in again. They would lose their tickets, and couldn't cancel a subscription. */
export const ensureNotGuest = ({ type }: UserRecord) =>
  ensure(type !== 'ephemeral', 'Please claim your account first, so that you can log in again later.')

/** Joins immediately, sends a request or accepts an invitation, whichever the user can do. Throws if they have to pay first. */
export function joinGroup(user: UserRecord, group: OpenedGroup) {
  if (isMemberOrAdmin(membershipOf(user, group)?.standing) || isAwaitingApproval(user, group)) return
  const action = joinAction(user, group)
  if (action === 'joinGroup' || action === 'acceptInviteGroup') {
    admit(user, group)
    // The code of a closed group replaces the admins' approval, so they are told who has used it: somebody may have guessed it.
    if (action === 'acceptInviteGroup' || (group.openedBy === 'code' && needsApproval(group)))
      notify('groupInviteAccepted', activeAdministratorsOf(group), { actor: user, group, isAdmin: standingIn(user, group) === 'admin' })
    return
  }
  ensure(action !== 'expressInterest', 'Tickets are not on sale yet. Until then you can say that you are interested.')
  ensure(action === 'requestJoinGroup' || action === 'requestToPurchaseAccess', 'You have to buy a membership to join this group.')
  setStanding(group, user._id, 'requested')
  notify('groupAccessRequest', activeAdministratorsOf(group), { actor: user, group, notice: removalNotice(user, group) })
}

/** Joins the group for which the user signed up, and makes it active. Does nothing if a membership has to be bought first. */
export function joinAtSignup(user: UserRecord, group: OpenedGroup) {
  // "expressInterest" means that tickets aren't on sale yet.
  if (['purchaseAccess', 'purchaseParentAccess', 'expressInterest'].includes(joinAction(user, group))) return
  joinGroup(user, group)
  // While the user waits for approval, the group only becomes their active group if they don't have one yet.
  if (isMemberOrAdmin(membershipOf(user, group)?.standing) || !users.get(user._id)?.activeGroup)
    users.update(user._id, { activeGroup: group._id })
}

/** Invites a person. If membership is sold, the invitation lets them buy it. */
export function invite(actor: UserRecord, group: GroupRecord, person: UserRecord, role: 'admin' | 'member') {
  ensure(!isHero(person), 'This is a hero. Only their guardian can add them to a group.')
  setStanding(group, person._id, 'invited', role)
  memberships.update(pairId(group._id, person._id), { invitedBy: actor._id })
  notify('groupInviteRequest', [person._id], { actor, group, role, toBuy: role === 'member' && !saleStatusOf(person, group).isPaidFor })
}

export function approve(actor: UserRecord, group: GroupRecord, person: UserRecord, role: 'admin' | 'member') {
  if (role === 'member' && !saleStatusOf(person, group).isPaidFor) return invite(actor, group, person, role)
  setStanding(group, person._id, role)
  const name = { userText: group.profile.full_name, safeText: 'the group' }
  notify(
    'groupAccessApproved',
    [person._id],
    { actor, group },
    {
      subject: mailText`Welcome to ${name}`,
      text: mailText`You are now a member of ${name}:\n${loginLink(`/g/${group._id}`, person)}`,
    },
  )
}

const approveIfWaiting = defineJob('letIn', ({ actorId, groupId }: { actorId: string; groupId: string }, user) => {
  const [actor, group, person] = [users.get(actorId), groups.get(groupId), users.get(user)]
  if (!actor || !group || !person || admission(person, group) === 'request') return
  if (membershipOf(person, group)?.standing === 'requested') approve(actor, group, person, 'member')
})

/** Approves pending requests if the group no longer requires approval. */
export function approveWaiting({ _id: actorId }: UserRecord, group: GroupRecord) {
  const waiting = needsApproval(group) ? [] : memberships.list({ group: group._id, standing: 'requested' })
  approveIfWaiting(
    { actorId, groupId: group._id },
    waiting.map(({ user }) => user),
  )
}

interface MembershipChange {
  remove?: boolean | null
  admin?: boolean | null
}

function changeOwnMembership(user: UserRecord, group: GroupRecord, { remove, admin }: MembershipChange) {
  const standing = membershipOf(user, group)?.standing
  if (remove) return setStanding(group, user._id, undefined)
  if (admin === true && isGroupAdmin(user, group)) return setStanding(group, user._id, 'admin')
  if (admin === false && standing === 'admin') return setStanding(group, user._id, 'member')
  joinGroup(user, group)
}

/**
 * Adds a person, changes their role or removes them. People who have asked to join and the admin's own children become members immediately.
 * All others get an invitation.
 */
function changeMembershipOf(actor: UserRecord, group: GroupRecord, person: UserRecord, { remove, admin }: MembershipChange) {
  ensure(isGroupAdmin(actor, group), 'Only administrators of the group can do this.')
  const standing = membershipOf(person, group)?.standing
  const role = admin ? 'admin' : 'member'
  if (remove) return removeMember(actor, group, person)
  if (!isMemberOrAdmin(standing)) ensureCanReadmit(actor, group, person)
  if (standing === 'requested' || (!isMemberOrAdmin(standing) && guardianOf(person) === actor._id))
    return approve(actor, group, person, role)
  if (standing !== 'admin' && standing !== 'member') {
    ensure(isHero(person) || canContact(actor, person), "You can't contact this person.")
    return invite(actor, group, person, role)
  }
  approveMember(group, person._id)
  if (typeof admin !== 'boolean' || standing === role) return
  setStanding(group, person._id, role)
  if (admin) notify('groupAdminPromoted', [person._id], { actor, group })
}

/** Tells the other admins. Otherwise, an admin could put a second account of their own in the place of the others, and nobody would know. */
function notifyOfAdminChange(actor: UserRecord, group: GroupRecord, person: UserRecord, isAdmin: boolean) {
  const [name, place, actorName] = [person, group, actor].map(({ profile }) => `**${escapeMarkdown(profile.full_name)}**`)
  const others = users.getAll(ownAdministratorsOf(group._id)).filter(({ _id }) => ![actor._id, person._id].includes(_id))
  // Like a report, this also reaches admins with whom there is a block. Admins who have blocked the actor don't get the
  // names, because the actor could write to them there.
  for (const admin of others)
    deliverReport(actor, [admin._id], 'adminAnnouncement', {
      target: { collection: 'GROUP', id: group._id },
      body: hasBlocked(admin, actor)
        ? 'The administrators of one of your groups have changed.'
        : `${name} is ${isAdmin ? 'now' : 'no longer'} an administrator of ${place}. ${actorName} made this change.`,
      link: `/g/${group._id}`,
      key: `${group._id}:${person._id}`,
    })
}

export function applyMembershipChange(actor: UserRecord, group: GroupRecord, person: UserRecord, change: MembershipChange) {
  if (actor._id === person._id && !change.remove) ensureNotHero(person)
  const isOwnMembership = actor._id === person._id || (guardianOf(person) === actor._id && !isGroupAdmin(actor, group))
  if (isOwnMembership) return changeOwnMembership(person, group, change)
  const wasAdmin = standingIn(person, group) === 'admin'
  changeMembershipOf(actor, group, person, change)
  const isAdmin = standingIn(person, group) === 'admin'
  if (isAdmin !== wasAdmin) notifyOfAdminChange(actor, group, person, isAdmin)
}

/** Responds to an event with "interested" or "not going". Members and invited people can still join later. */
export function respondToEvent(user: UserRecord, group: GroupRecord, response: 'interested' | 'notGoing') {
  ensure(group.subtype === 'event', 'This is not an event.')
  const before = membershipOf(user, group)
  if (!isMemberOrAdmin(before?.standing)) ensureNotHero(user)
  ensure(before?.standing !== 'admin', 'You are a host of this event.')
  ensure(canFindGroup(user, group), 'You have no access to this event.')
  ensure(!isRemovedFrom(user, group), 'A host has removed you from this event. To take part, ask to join again.')
  setStanding(group, user._id, response, before?.standing === 'member' ? 'member' : before?.invitedAs)
}

import { hasMark, marks, setMark } from '../card/marks'
import { notifyOfEndedSubscription, notifyOfLostTickets } from '../commerce/buyerEmails'
import { cancelOpenOrders } from '../commerce/fulfilment'
import { runningSubscription } from '../commerce/saleStatus'
import { ensure } from '../errors'
import { rsvps } from '../event/eventLists'
import { removeSpeaker } from '../event/speakers'
import { groupAccess, groupsAbove, groupsOf, isGroupMember, knownGuardianOf, standingIn, usedCodes } from '../permissions'
import {
  applications,
  cardRoles,
  cards,
  feedUrl,
  type GroupRecord,
  groups,
  memberships,
  pairId,
  type UserRecord,
  users,
} from '../store/records'
import { emailInvites } from './emailInviteRecords'
import { isMemberOrAdmin, isOnlyAdministrator, setStanding } from './standing'

const subgroupsOf = ({ _id }: GroupRecord): GroupRecord[] =>
  groups.list({ parentGroup: _id }).flatMap((subgroup) => [subgroup, ...subgroupsOf(subgroup)])

/** Removes the card roles that a person gave to people outside the group, and the roles that those people gave in turn. */
function removeRolesGivenBy(person: string, group: GroupRecord) {
  for (const { _id, card, user } of cardRoles.list({ givenBy: person })) {
    if (!group.shelf || cards.get(card)?.shelf !== group.shelf || isGroupMember(users.get(user), group)) continue
    cardRoles.remove(_id)
    removeRolesGivenBy(user, group)
  }
}

function withdrawInvitationsBy(person: string, group: GroupRecord) {
  for (const { _id, by } of emailInvites.list({ group: group._id })) if (by === person) emailInvites.remove(_id)
  for (const { user, invitedAs, invitedBy } of memberships.list({ group: group._id, standing: ['invited', 'interested', 'notGoing'] }))
    if (invitedAs && invitedBy === person) setStanding(group, user, undefined)
}

/** Removes the person's feed from the news and dashboards of the group. Otherwise its members would still get the person's posts. */
function removeFeedOf(person: string, { _id, settings }: GroupRecord) {
  const feed = feedUrl(person)
  const subscriptions = settings.subscriptions?.filter((url) => url !== feed)
  const dashboards = settings.dashboards?.filter(({ url }) => url !== feed)
  groups.update(_id, { settings: { ...settings, subscriptions, dashboards } })
}

/** Removes the person's responses to events and applications for jobs. Otherwise they would keep their places, and get news about them. */
function removeResponsesOf(user: string, { shelf }: GroupRecord) {
  const isInGroup = (card: string) => Boolean(shelf) && cards.get(card)?.shelf === shelf
  for (const { _id, card } of rsvps.list({ user })) if (isInGroup(card)) rsvps.remove(_id)
  for (const { _id, posting } of applications.list({ user })) if (isInGroup(posting)) applications.remove(_id)
}

/** Whether the person can read the group's invite code, or could do so while they were an admin. */
const knowsCode = (person: UserRecord, group: GroupRecord) =>
  groupAccess(person, group) === 'full' || [group, ...groupsAbove(group)].some(({ _id }) => hasMark('wasAdmin', person, _id))

/**
 * A suspended member could return with a second account, just like one who was removed. So until they are back, the invite codes that they
 * know only let people ask to join.
 */
export function closeCodesKnownTo(person: UserRecord) {
  for (const group of groupsOf(person._id))
    for (const each of [group, ...subgroupsOf(group)])
      if (knowsCode(person, each)) setMark('suspended', person._id, each._id, true, { codes: usedCodes(each) })
}

export const reopenCodesKnownTo = (person: UserRecord) => marks.removeWhere({ kind: 'suspended', user: person._id })

function endMembership(actor: UserRecord, group: GroupRecord, person: UserRecord) {
  const wasMember = isMemberOrAdmin(memberships.get(pairId(group._id, person._id))?.standing)
  if (knowsCode(person, group)) groups.update(group._id, { compromisedCodes: usedCodes(group) })
  const subscription = runningSubscription(person._id, group._id)
  setStanding(group, person._id, undefined)
  cancelOpenOrders(person._id, group._id)
  if (wasMember && subscription) notifyOfEndedSubscription(subscription, 'removed')
  // An admin may have given roles or invitations to a second account of their own, to return with it.
  removeRolesGivenBy(person._id, group)
  withdrawInvitationsBy(person._id, group)
  // Members who signed up anonymously can still have an invitation by email, with which they could return.
  if (person.isVerified && person.email) emailInvites.remove(pairId(group._id, person.email))
  removeFeedOf(person._id, groups.get(group._id)!)
  removeResponsesOf(person._id, group)
  removeSpeaker(groups.get(group._id)!, person._id)
  if (wasMember) notifyOfLostTickets(actor, group, person)
}

/**
 * Removes a member from a group and everything below it, together with their children. Otherwise they could go on reading through the
 * children's accounts. The actor becomes the admin of groups that would have none left. A person who isn't a member only loses their
 * request or invitation.
 */
export function removeMember(actor: UserRecord, group: GroupRecord, person: UserRecord) {
  if (!isMemberOrAdmin(memberships.get(pairId(group._id, person._id))?.standing)) {
    setStanding(group, person._id, undefined)
    cancelOpenOrders(person._id, group._id)
    return
  }
  ensure(
    !groupsAbove(group).some((above) => standingIn(person, above) === 'admin'),
    'This person is an administrator of a group above this one, and so of this one as well. They can only be removed there.',
  )
  setMark('putOut', person._id, group._id, true, { email: person.isVerified ? person.email : undefined })
  const children = users.list({ guardian: person._id }).filter(knownGuardianOf)
  // Subgroups come first: `endMembership` marks each invite code that the person can read. An admin can read the codes of all subgroups,
  // but only as long as they haven't been removed from the group above.
  for (const each of [group, ...subgroupsOf(group)].reverse()) {
    if (isOnlyAdministrator(each, person._id)) setStanding(each, actor._id, 'admin')
    for (const member of [person, ...children]) endMembership(actor, each, member)
  }
}

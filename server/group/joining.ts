import { wayTo } from '../account/letters'
import { brakes, guessed } from '../brake'
import { mark, marks } from '../card/marks'
import { tellOfLostSeats } from '../commerce/buyerLetters'
import { callOffOrders } from '../commerce/fulfilment'
import { saleOf } from '../commerce/sale'
import { forMany } from '../errands'
import { notify } from '../notification/notify'
import { letter } from '../outbox'
import { type GroupRecord, groups, memberships, pair, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import {
  administersGroup,
  familyOf,
  findsGroup,
  isHero,
  isPutOut,
  isRemovedFrom,
  isSuperAdmin,
  needsApproval,
  reaches,
  type ShownGroup,
  type Viewer,
} from '../rights'
import { isWaiting, leadsToShop, wayIn } from './groupActions'
import { administratorsOf, isInside, letInAfterAll, setStanding } from './standing'

export const codeFrom = (text: string | null | undefined) => text?.trim().toUpperCase() || null

export const holderOfCode = (code: string) => groups.first({ shortCode: codeFrom(code) ?? '' })

/** A removed member still knows the code, and could use it with another account. */
const isCodeCompromised = ({ _id, settings, compromisedCode }: GroupRecord) =>
  compromisedCode === settings.shortCode && marks.first({ kind: 'putOut', target: _id }) !== undefined

/** For everybody who names a code to join. */
export function groupByCode(code: string, viewer?: Viewer): ShownGroup | undefined {
  const group = guessed(code, () => holderOfCode(code))
  if (!group || isPutOut(viewer, group)) return group
  return { ...group, foundBy: isCodeCompromised(group) ? 'compromisedCode' : 'code' }
}

/** Who founds a group looks for a code that nobody has, which is no guessing. */
export function isFreeCode(viewer: Viewer, code: string): boolean {
  const founds = viewer && (isSuperAdmin(viewer) || memberships.count({ user: viewer._id, standing: 'admin' }) > 0)
  if (!founds) return !groupByCode(code)
  brakes.freeCodes.takeFor(viewer)
  return !holderOfCode(code)
}

const membershipOf = (user: UserRecord, group: GroupRecord) => memberships.get(pair(group._id, user._id))

/** Heroes come into a group by their guardian's hand. */
export const demandNoHero = (user: UserRecord) => demand(!isHero(user), 'Please ask your guardian to do this.')

/** Takes the way in that is open to a person: at once, by asking, or by the invitation he has. */
export function enter(user: UserRecord, group: ShownGroup) {
  const membership = membershipOf(user, group)
  if (isInside(membership?.standing) || isWaiting(membership?.standing, group)) return
  const way = wayIn(user, group)
  if (way === 'joinGroup') return setStanding(group, user._id, 'member')
  if (way === 'acceptInviteGroup') {
    setStanding(group, user._id, membership?.invitedAs ?? 'member')
    return notify('groupInviteAccepted', administratorsOf(group), { actor: user, group })
  }
  demand(way !== 'expressInterest', 'The tickets are not on sale yet. Until then you can say that you are interested.')
  demand(way === 'requestJoinGroup' || way === 'requestToPurchaseAccess', 'This group has to be bought.')
  setStanding(group, user._id, 'requested')
  notify('groupAccessRequest', administratorsOf(group), { actor: user, group })
}

/** Who signs up for a group finds it open when he comes back. One that has to be bought waits for him. */
export function signUpFor(user: UserRecord, group: ShownGroup) {
  if (leadsToShop(wayIn(user, group))) return
  enter(user, group)
  // Who still waits stays at home where he is.
  if (isInside(membershipOf(user, group)?.standing) || !users.get(user._id)?.activeGroup) users.update(user._id, { activeGroup: group._id })
}

/** An administrator's word opens the group to somebody; where membership is sold, he may buy it then. */
export function invite(actor: UserRecord, group: GroupRecord, person: UserRecord, role: 'admin' | 'member') {
  demand(!isHero(person), 'This is a hero. Only its guardian brings it into a group.')
  mark('putOut', person._id, group._id, false)
  setStanding(group, person._id, 'invited', role)
  notify('groupInviteRequest', [person._id], { actor, group, role, toBuy: role === 'member' && !saleOf(person, group).isPaidFor })
}

function letIn(actor: UserRecord, group: GroupRecord, person: UserRecord, role: 'admin' | 'member') {
  if (role === 'member' && !saleOf(person, group).isPaidFor) return invite(actor, group, person, role)
  mark('putOut', person._id, group._id, false)
  setStanding(group, person._id, role)
  const name = { theirs: group.profile.full_name, ours: 'the group' }
  notify(
    'groupAccessApproved',
    [person._id],
    { actor, group },
    {
      subject: letter`Welcome to ${name}`,
      text: letter`You are now a member of ${name}:\n${wayTo(`/g/${group._id}`, person)}`,
    },
  )
}

const letInIfWaiting = forMany('letIn', ({ actorId, groupId }: { actorId: string; groupId: string }, user) => {
  const [actor, group, person] = [users.get(actorId), groups.get(groupId), users.get(user)]
  if (!actor || !group || !person || needsApproval(group) || isRemovedFrom(person, group)) return
  if (membershipOf(person, group)?.standing === 'requested') letIn(actor, group, person, 'member')
})

/** Where everybody can join by now, nobody goes on waiting for an answer. */
export function letInWaiting({ _id: actorId }: UserRecord, group: GroupRecord) {
  const waiting = needsApproval(group) ? [] : memberships.list({ group: group._id, standing: 'requested' })
  letInIfWaiting(
    { actorId, groupId: group._id },
    waiting.map(({ user }) => user),
  )
}

interface Wish {
  remove?: boolean | null
  admin?: boolean | null
}

/** What one person does for himself. */
function changeOwnPlace(user: UserRecord, group: GroupRecord, { remove, admin }: Wish) {
  const standing = membershipOf(user, group)?.standing
  if (remove) return setStanding(group, user._id, undefined)
  if (admin === true && administersGroup(user, group)) return setStanding(group, user._id, 'admin')
  if (admin === false && standing === 'admin') return setStanding(group, user._id, 'member')
  enter(user, group)
}

const subgroupsOf = ({ _id }: GroupRecord): GroupRecord[] =>
  groups.list({ parentGroup: _id }).flatMap((subgroup) => [subgroup, ...subgroupsOf(subgroup)])

/**
 * Ends a removed member's place in the closed groups and events below, such as a class's trips, and in all that they administer.
 * A group that would be left without an administrator goes to the one who removes them.
 */
function removeFromSubgroups(actor: UserRecord, group: GroupRecord, person: UserRecord) {
  for (const subgroup of subgroupsOf(group)) {
    const membership = membershipOf(person, subgroup)
    const isAdmin = membership?.standing === 'admin' || membership?.invitedAs === 'admin'
    if (!membership || !(isAdmin || needsApproval(subgroup))) continue
    if (membership.standing === 'admin' && administratorsOf(subgroup).length === 1) setStanding(subgroup, actor._id, 'admin')
    sendAway(actor, subgroup, person)
  }
}

/** His own children go with him: as one of them he would still be there. */
function sendAway(actor: UserRecord, group: GroupRecord, person: UserRecord) {
  const wasInside = isInside(membershipOf(person, group)?.standing)
  setStanding(group, person._id, undefined)
  callOffOrders(person._id, group._id)
  if (!wasInside) return
  groups.update(group._id, { compromisedCode: group.settings.shortCode })
  // An open group may be closed later.
  if (mark('putOut', person._id, group._id) && needsApproval(group)) tellOfLostSeats(actor, group, person)
  for (const child of users.list({ guardian: person._id }))
    if (familyOf(child) && isInside(membershipOf(child, group)?.standing)) sendAway(actor, group, child)
  removeFromSubgroups(actor, group, person)
}

/** What an administrator does for somebody: he lets in who has asked and who is his child, and invites the others. */
function changePlaceOf(actor: UserRecord, group: GroupRecord, person: UserRecord, { remove, admin }: Wish) {
  demand(administersGroup(actor, group), 'Only administrators of the group can do this.')
  const standing = membershipOf(person, group)?.standing
  const role = admin ? 'admin' : 'member'
  if (remove) return sendAway(actor, group, person)
  if (standing === 'requested' || (!isInside(standing) && person.guardian === actor._id)) return letIn(actor, group, person, role)
  if (standing !== 'admin' && standing !== 'member') {
    demand(isHero(person) || reaches(actor, person), "This person can't be reached.")
    return invite(actor, group, person, role)
  }
  letInAfterAll(group, person._id)
  if (typeof admin !== 'boolean' || standing === role) return
  setStanding(group, person._id, role)
  if (admin) notify('groupAdminPromoted', [person._id], { actor, group })
}

export function changePlace(actor: UserRecord, group: GroupRecord, person: UserRecord, wish: Wish) {
  if (actor._id === person._id && !wish.remove) demandNoHero(person)
  const isOwn = actor._id === person._id || (person.guardian === actor._id && !administersGroup(actor, group))
  if (isOwn) changeOwnPlace(person, group, wish)
  else changePlaceOf(actor, group, person, wish)
}

/** An answer to an event that is not a yes. Who could come in before still can. */
export function answerEvent(user: UserRecord, group: GroupRecord, answer: 'interested' | 'notGoing') {
  demand(group.subtype === 'event', 'This is not an event.')
  const before = membershipOf(user, group)
  if (!isInside(before?.standing)) demandNoHero(user)
  demand(before?.standing !== 'admin', 'You are a host of this event.')
  demand(findsGroup(user, group), 'This event is not open to you.')
  setStanding(group, user._id, answer, before?.standing === 'member' ? 'member' : before?.invitedAs)
}

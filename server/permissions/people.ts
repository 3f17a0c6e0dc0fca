import type { UserType } from 'qv-core/graphql/generated/schemaTypes'
import { hasMark, marks } from '../card/marks'
import { participants, threads } from '../conversation/threadRecords'
import { connections } from '../people/connection'
import { groups, isHero, isSuspended, type MembershipRecord, memberships, pairId, type UserRecord, users } from '../store/records'
import { administeredGroupIds, groupsWithParentsOf, needsApproval } from './groups'
import { guardianOf, knownGuardianOf } from './removal'
import { type Access, isSuperAdmin, type Viewer } from './viewer'

export { isHero }

/** Whether the viewer may read and change private data: email, phone, codes and payment cards. */
export const canActFor = (viewer: Viewer, person: UserRecord) =>
  viewer !== undefined && (viewer._id === person._id || guardianOf(person) === viewer._id || isSuperAdmin(viewer))

/** Whether the viewer can see the person's contact details, for example as an admin of one of the person's groups, or as their child. */
export function canViewContactDetails(viewer: Viewer, person: UserRecord): boolean {
  if (canActFor(viewer, person)) return true
  if (!viewer) return false
  if (knownGuardianOf(viewer) === person._id) return true
  return memberships.list({ user: viewer._id, standing: 'admin' }).some(({ group }) => membershipIn(group, person))
}

/**
 * Like `canViewContactDetails`, but admins don't get the email and phone number of members who signed up anonymously, or who have blocked them
 * and may have changed both to get away from them.
 */
export const canViewEmail = (viewer: Viewer, person: UserRecord) =>
  canActFor(viewer, person) ||
  (!person.isAnonymous && canViewContactDetails(viewer, person) && !hasMark('block', person, viewer?._id ?? ''))

/** Whether the person is a child of the viewer's family. Unconfirmed guardians don't count. */
const isFamilyOf = (viewer: UserRecord, person: UserRecord) => (knownGuardianOf(viewer) ?? viewer._id) === knownGuardianOf(person)

/** Whether the hero is a pupil whom the person may not look after any more. See `guardianOf`. */
const isFormerGuardian = (person: UserRecord, hero: UserRecord) => hero.guardian === person._id && !guardianOf(hero)

/** Connections between teachers and pupils end with the guardianship: the teacher may have accepted them in the pupil's account. */
const isConnected = (viewer: UserRecord, person: UserRecord) =>
  connections.get(pairId(viewer._id, person._id))?.status === 'connected' &&
  !isFormerGuardian(viewer, person) &&
  !isFormerGuardian(person, viewer)

/** Whether `person` has blocked `other`, in this direction. Heroes share their guardian's blocks. */
export function hasBlocked(person: UserRecord, other: UserRecord): boolean {
  const [user, target] = [person, other].map(({ _id, guardian }) => (guardian ? [_id, guardian] : [_id]))
  return marks.first({ kind: 'block', user, target }) !== undefined
}

/** Everybody who blocked this person or was blocked by them, and the children of those people. Heroes share their guardian's blocks. */
export function blockedIdsOf(person: UserRecord): string[] {
  const guardian = isHero(person) && guardianOf(person)
  const own = guardian ? [person._id, guardian] : [person._id]
  const blocked = [
    ...marks.list({ kind: 'block', user: own }).map(({ target }) => target),
    ...marks.list({ kind: 'block', target: own }).map(({ user }) => user),
  ].filter((each) => !own.includes(each) && users.get(each)?.guardian !== person._id)
  if (blocked.length === 0) return blocked
  const children = users.list({ guardian: blocked }).filter(guardianOf)
  return [...blocked, ...children.map(({ _id }) => _id)]
}

export const areBlocked = (viewer: UserRecord, person: UserRecord) => blockedIdsOf(viewer).includes(person._id)

// The functions below are called for every entry of long lists. Their first parameter is the viewer, whose records they may list. Of the
// other person, they only look up single records.

const membershipsOf = (person: UserRecord) => memberships.list({ user: person._id, standing: ['admin', 'member'] })

function membershipIn(group: string, person: UserRecord): MembershipRecord | undefined {
  const membership = memberships.get(pairId(group, person._id))
  return membership && ['admin', 'member'].includes(membership.standing) ? membership : undefined
}

const isAdminOfGroupsOf = (viewer: UserRecord, person: UserRecord) =>
  administeredGroupIds(viewer).some((group) => membershipIn(group, person))

/** Whether they are family or connected, one can act for the other, or the viewer is an admin of a group that the person belongs to. */
const isRelated = (viewer: UserRecord, person: UserRecord) =>
  canActFor(viewer, person) ||
  canActFor(person, viewer) ||
  isAdminOfGroupsOf(viewer, person) ||
  isFamilyOf(viewer, person) ||
  isConnected(viewer, person)

const hasGroupAdmin = (viewer: UserRecord, person: UserRecord) =>
  groupsWithParentsOf(viewer).some((group) => membershipIn(group._id, person)?.standing === 'admin')

const haveCommonGroup = (viewer: UserRecord, person: UserRecord) => membershipsOf(viewer).some(({ group }) => membershipIn(group, person))

/** Whether both were approved as members of the same closed group. Members who joined while it was open don't count. */
const wereBothApproved = (viewer: UserRecord, person: UserRecord) =>
  membershipsOf(viewer).some(({ group: id, walkedIn }) => {
    const group = groups.get(id)
    const membership = membershipIn(id, person)
    return group && needsApproval(group) && membership && !membership.walkedIn && !walkedIn
  })

/** The group's own admins, without children and accounts that are deactivated or haven't been claimed. */
export const ownAdministratorsOf = (group: string): string[] =>
  users
    .getAll(memberships.list({ group, standing: 'admin' }).map(({ user }) => user))
    .filter((admin) => (admin.accountStatus ?? 'active') === 'active' && !isHero(admin))
    .map((admin) => admin._id)

/**
 * Whether the hero's guardian takes part in the conversation. While the guardian's account is deactivated, another adult has to look after
 * the hero: an admin of the group, in its chat.
 */
export function isSupervised(hero: UserRecord, thread: string): boolean {
  const guardian = users.get(guardianOf(hero))
  if (!guardian || !participants.get(pairId(thread, guardian._id))) return false
  return guardian.accountStatus !== 'inactive' || ownAdministratorsOf(threads.get(thread)?.group ?? '').length > 0
}

/** Whether both take part in a conversation outside of groups that includes the hero's guardian, or both guardians if both are heroes. */
function haveSupervisedThread(viewer: UserRecord, person: UserRecord): boolean {
  // Searches the hero's conversations, because an adult can have thousands.
  const [hero, other] = isHero(viewer) ? [viewer, person] : [person, viewer]
  return participants
    .list({ user: hero._id })
    .some(
      ({ thread }) =>
        participants.get(pairId(thread, other._id)) !== undefined &&
        !threads.get(thread)?.group &&
        [hero, other].filter(isHero).every((child) => isSupervised(child, thread)),
    )
}

/**
 * Whether one is a hero and the other a stranger to them. Neither may see that the other exists. Family, connections and admins of common
 * groups aren't strangers, nor are people who were approved for the same closed group or share a conversation with the hero's guardian.
 */
export function areChildAndStranger(viewer: Viewer, person: UserRecord): boolean {
  if (viewer?._id === person._id || person.type === 'group' || (!isHero(viewer) && !isHero(person))) return false
  if (!viewer) return true
  // A hero and their guardian always see each other, and so do a hero and the admins of their groups.
  if (canActFor(viewer, person) || canActFor(person, viewer)) return false
  if (isAdminOfGroupsOf(viewer, person) || hasGroupAdmin(viewer, person)) return false
  if (areBlocked(viewer, person)) return true
  const areRelated = isFamilyOf(viewer, person) || isFamilyOf(person, viewer) || isConnected(viewer, person)
  return !areRelated && !wereBothApproved(viewer, person) && !haveSupervisedThread(viewer, person)
}

/** For records without a protection level of their own, such as tags: whether a stranger created them. */
export function isFromStranger(viewer: Viewer, creator: string | null | undefined) {
  const person = users.get(creator)
  return person !== undefined && areChildAndStranger(viewer, person)
}

/** Whether neither can find, read or contact the other. Both stay in their common groups. */
export const areMutuallyHidden = (viewer: Viewer, person: UserRecord) =>
  (viewer !== undefined && areBlocked(viewer, person)) || areChildAndStranger(viewer, person)

/** Whether the viewer may message and follow the person, and give them roles. If one is a hero, they have to be related (`isRelated`). */
export function canContact(viewer: UserRecord, person: UserRecord): boolean {
  if (areBlocked(viewer, person)) return false
  return (!isHero(viewer) && !isHero(person)) || isRelated(viewer, person)
}

/** Whether replies and notifications by the sender may reach the person. */
export const canSpeakTo = (sender: Viewer, person: UserRecord) => !isHero(person) || (sender !== undefined && canContact(sender, person))

/** Whether the person gets notifications and emails from the sender. */
export const canBeNotifiedBy = (person: UserRecord, sender: Viewer) =>
  !(sender && isContentHidden(person, sender)) && canSpeakTo(sender, person)

/** Everybody who might be allowed to contact the hero, to narrow down what a list has to check. */
export function possibleContactsOf(hero: UserRecord): string[] {
  const { _id, guardian } = hero
  const groupIds = groupsWithParentsOf(hero).map((group) => group._id)
  const related = [...users.list({ guardian: guardian ? [_id, guardian] : _id }), ...users.list({ isUserSuperAdmin: true })]
  return [
    _id,
    ...(guardian ? [guardian] : []),
    ...related.map((person) => person._id),
    ...connections.list({ user: _id, status: 'connected' }).map(({ other }) => other),
    ...memberships.list({ group: groupIds, standing: 'admin' }).map(({ user }) => user),
  ]
}

/** Whether the viewer may bring these people together. Only a hero's guardian can introduce them to strangers. */
export const canIntroduce = (viewer: UserRecord, people: UserRecord[]) =>
  people.filter(isHero).every((hero) => canActFor(viewer, hero) || people.every((person) => canContact(person, hero)))

/** Whether the person's posts and actions are left out of the viewer's lists. */
export const isContentHidden = (viewer: Viewer, person: UserRecord) => isSuspended(person) || areMutuallyHidden(viewer, person)

/** The protection level of a profile and its feed. Heroes' profiles are always private. */
export const profileLevel = (person: UserRecord | undefined) => (isHero(person) ? 'private' : person?.profile.protectionLevel)

/**
 * Private profiles are visible to connections and members of common groups, but a hero's only to family, connections and group admins. Among
 * the members, heroes only see those of their guardian and of admins: in the private feed of somebody else, they could talk without their
 * guardian's knowledge. Super admins can also open the profiles of people who have blocked them. Otherwise, they couldn't deactivate these
 * accounts.
 */
export function personAccess(viewer: Viewer, person: UserRecord): Access {
  if (canActFor(viewer, person)) return 'full'
  if (areMutuallyHidden(viewer, person)) return 'none'
  if (profileLevel(person) !== 'private' || canViewContactDetails(viewer, person)) return 'full'
  if (!viewer) return 'preview'
  if (isFamilyOf(viewer, person) || isConnected(viewer, person)) return 'full'
  if (isHero(person)) return isAdminOfGroupsOf(viewer, person) ? 'full' : 'preview'
  const isSafe = !isHero(viewer) || canActFor(person, viewer) || hasGroupAdmin(viewer, person)
  return isSafe && haveCommonGroup(viewer, person) ? 'full' : 'preview'
}

export const hasConfirmedContact = ({ type, isVerified, phone }: UserRecord) =>
  type !== 'ephemeral' && (isVerified === true || Boolean(phone))

type HeroFeature = 'feature_sfl_share_photos' | 'feature_sfl_edit_name'

/** Guardians decide for each child. Guests have no guardian, so these features are off for them. */
export const canUseFeature = (viewer: Viewer, feature: HeroFeature) => !isHero(viewer) || viewer?.featureSets?.includes(feature) === true

const HIDDEN_TYPES: UserType[] = ['child', 'ephemeral', 'system']

/** Super admins also find deactivated accounts, to reactivate them. */
export const canLookUp = (viewer: Viewer, person: UserRecord) =>
  canFindPerson(viewer, person) || (isSuperAdmin(viewer) && person.accountStatus === 'inactive' && !HIDDEN_TYPES.includes(person.type))

/** Whether lists and search results may include the person. */
export const canFindPerson = (viewer: Viewer, person: UserRecord) =>
  (person.accountStatus ?? 'active') === 'active' &&
  !HIDDEN_TYPES.includes(person.type) &&
  (viewer && isHero(viewer) ? canContact(viewer, person) : !areMutuallyHidden(viewer, person))

import type { UserType } from 'qv-core/graphql/generated/schemaTypes'
import { marks } from '../card/marks'
import { participants, threads } from '../conversation/threadRecords'
import { connections } from '../people/connection'
import { groups, isHero, isSuspended, type MembershipRecord, memberships, pairId, type UserRecord, users } from '../store/records'
import { administeredGroupIds, groupsWithParentsOf, needsApproval } from './groups'
import { type Access, isSuperAdmin, type Viewer } from './viewer'

export { isHero }

/** May read and change what a person tells only a few: address, phone, codes, cards of payment. */
export const canActFor = (viewer: Viewer, person: UserRecord) =>
  viewer !== undefined && (viewer._id === person._id || person.guardian === viewer._id || isSuperAdmin(viewer))

/** Whose child somebody surely is: a guardian's code can come from anywhere. */
export const knownGuardianOf = ({ guardian, guardianCode }: UserRecord) => (guardianCode ? undefined : guardian)

/** Administrators reach the members of their groups, and children their guardian. */
export function canViewContact(viewer: Viewer, person: UserRecord): boolean {
  if (canActFor(viewer, person)) return true
  if (!viewer) return false
  if (knownGuardianOf(viewer) === person._id) return true
  return memberships
    .list({ user: viewer._id, standing: 'admin' })
    .some(({ group }) => ['admin', 'member'].includes(memberships.get(pairId(group, person._id))?.standing ?? ''))
}

/** The same for what finds somebody elsewhere: who signed up without his name is known by his address to nobody who hosts him. */
export const canViewAddress = (viewer: Viewer, person: UserRecord) =>
  person.isAnonymous ? canActFor(viewer, person) : canViewContact(viewer, person)

/** Whether they surely belong to one family, and the person is a child of it. */
const isFamilyOf = (viewer: UserRecord, person: UserRecord) => (knownGuardianOf(viewer) ?? viewer._id) === knownGuardianOf(person)

const isConnected = (viewer: UserRecord, person: UserRecord) => connections.get(pairId(viewer._id, person._id))?.status === 'connected'

/** Everybody who is apart from a person. They are few, so that a long list of people asks for them once. Heroes go with their guardian, and nobody parts the two. */
export function blockedIdsOf(person: UserRecord): string[] {
  const own = isHero(person) && person.guardian ? [person._id, person.guardian] : [person._id]
  const blocked = [
    ...marks.list({ kind: 'block', user: own }).map(({ target }) => target),
    ...marks.list({ kind: 'block', target: own }).map(({ user }) => user),
  ].filter((each) => !own.includes(each) && users.get(each)?.guardian !== person._id)
  return blocked.length > 0 ? [...blocked, ...users.list({ guardian: blocked }).map(({ _id }) => _id)] : blocked
}

export const areBlocked = (viewer: UserRecord, person: UserRecord) => blockedIdsOf(viewer).includes(person._id)

// Whoever reads a long list of people is the first of the two here: what is asked of each of the others is a matter of single records.

const membershipsOf = (person: UserRecord) => memberships.list({ user: person._id, standing: ['admin', 'member'] })

function membershipIn(group: string, person: UserRecord): MembershipRecord | undefined {
  const membership = memberships.get(pairId(group, person._id))
  return membership && ['admin', 'member'].includes(membership.standing) ? membership : undefined
}

const isAdminOfGroupsOf = (viewer: UserRecord, person: UserRecord) =>
  administeredGroupIds(viewer).some((group) => membershipIn(group, person))

/** By family, friendship or an office. */
const isRelated = (viewer: UserRecord, person: UserRecord) =>
  canActFor(viewer, person) ||
  canActFor(person, viewer) ||
  isAdminOfGroupsOf(viewer, person) ||
  isFamilyOf(viewer, person) ||
  isConnected(viewer, person)

const hasGroupAdmin = (viewer: UserRecord, person: UserRecord) =>
  groupsWithParentsOf(viewer).some((group) => membershipIn(group._id, person)?.standing === 'admin')

const haveCommonGroup = (viewer: UserRecord, person: UserRecord) => membershipsOf(viewer).some(({ group }) => membershipIn(group, person))

/** Whoever came by himself while everybody could was not let in, however closed the group is by now. */
const wereBothApproved = (viewer: UserRecord, person: UserRecord) =>
  membershipsOf(viewer).some(({ group: id, walkedIn }) => {
    const group = groups.get(id)
    const membership = membershipIn(id, person)
    return group && needsApproval(group) && membership && !membership.walkedIn && !walkedIn
  })

/** A conversation in which the guardian of each hero among them reads along: whoever is in it was let in. */
function haveSupervisedThread(viewer: UserRecord, person: UserRecord): boolean {
  // A grown-up can have talked with thousands.
  const [hero, other] = isHero(viewer) ? [viewer, person] : [person, viewer]
  const isIn = (thread: string, id: string | null | undefined) => participants.get(pairId(thread, id ?? '')) !== undefined
  return participants
    .list({ user: hero._id })
    .some(
      ({ thread }) =>
        isIn(thread, other._id) &&
        !threads.get(thread)?.group &&
        [hero, other].filter(isHero).every(({ guardian }) => isIn(thread, guardian)),
    )
}

/**
 * A hero and somebody who has nothing to do with it: neither is shown what the other says and does, nor that he is there. Whom
 * it knows are those who may turn to it, and who was let into a group or a conversation with it; anybody can come into an open one.
 */
export function areChildAndStranger(viewer: Viewer, person: UserRecord): boolean {
  if (viewer?._id === person._id || person.type === 'group' || (!isHero(viewer) && !isHero(person))) return false
  if (!viewer) return true
  // Who answers for it, or looks after its groups, still has to.
  if (canActFor(viewer, person) || canActFor(person, viewer)) return false
  if (isAdminOfGroupsOf(viewer, person) || hasGroupAdmin(viewer, person)) return false
  if (areBlocked(viewer, person)) return true
  const areRelated = isFamilyOf(viewer, person) || isFamilyOf(person, viewer) || isConnected(viewer, person)
  return !areRelated && !wereBothApproved(viewer, person) && !haveSupervisedThread(viewer, person)
}

/** The same for a word in a list from which everybody chooses, such as a tag. */
export function isFromStranger(viewer: Viewer, creator: string | null | undefined) {
  const person = users.get(creator)
  return person !== undefined && areChildAndStranger(viewer, person)
}

/** Neither finds the other, reads his words or writes to him when one has blocked the other. In their groups both go on. */
export const areMutuallyHidden = (viewer: Viewer, person: UserRecord) =>
  (viewer !== undefined && areBlocked(viewer, person)) || areChildAndStranger(viewer, person)

/**
 * Whether one person may turn to another: write to him, follow him, give him a role. Heroes turn to their family, their guardian
 * and people they know, and only these to them.
 */
export function canContact(viewer: UserRecord, person: UserRecord): boolean {
  if (areBlocked(viewer, person)) return false
  return (!isHero(viewer) && !isHero(person)) || isRelated(viewer, person)
}

/** What a hero is told, as an answer or a notice, comes from those who reach it. */
export const canSpeakTo = (speaker: Viewer, person: UserRecord) => !isHero(person) || (speaker !== undefined && canContact(speaker, person))

/** Whom a person hears from, in notices and letters alike: nobody whom he has blocked, and a hero no stranger. */
export const canReceiveFrom = (person: UserRecord, speaker: Viewer) =>
  !(speaker && isContentHidden(person, speaker)) && canSpeakTo(speaker, person)

/** All who may address a hero, and perhaps some who may not: in a large community a list looks at nobody else for it. */
export function possibleContactsOf(hero: UserRecord): string[] {
  const { _id, guardian } = hero
  const around = groupsWithParentsOf(hero).map((group) => group._id)
  const related = [...users.list({ guardian: guardian ? [_id, guardian] : _id }), ...users.list({ isUserSuperAdmin: true })]
  return [
    _id,
    ...(guardian ? [guardian] : []),
    ...related.map((person) => person._id),
    ...connections.list({ user: _id, status: 'connected' }).map(({ other }) => other),
    ...memberships.list({ group: around, standing: 'admin' }).map(({ user }) => user),
  ]
}

/** Whether somebody may bring these people together. A hero meets others there only by the hand of who answers for it. */
export const canIntroduce = (viewer: UserRecord, people: UserRecord[]) =>
  people.filter(isHero).every((hero) => canActFor(viewer, hero) || people.every((person) => canContact(person, hero)))

/** Whether the viewer's lists leave out what the person has said and done. */
export const isContentHidden = (viewer: Viewer, person: UserRecord) => isSuspended(person) || areMutuallyHidden(viewer, person)

/** How far a profile is open, and what is posted in its feed. Every hero's is private. */
export const profileLevel = (person: UserRecord | undefined) => (isHero(person) ? 'private' : person?.profile.protectionLevel)

/** A private profile is whole for the person's connections and for those who share a group with him; a hero's for who looks after its groups. */
export function personAccess(viewer: Viewer, person: UserRecord): Access {
  if (areMutuallyHidden(viewer, person)) return 'none'
  if (profileLevel(person) !== 'private' || canViewContact(viewer, person)) return 'full'
  if (!viewer) return 'preview'
  if (isFamilyOf(viewer, person) || isConnected(viewer, person)) return 'full'
  return (isHero(person) ? isAdminOfGroupsOf(viewer, person) : haveCommonGroup(viewer, person)) ? 'full' : 'preview'
}

/** Somebody answers for the account: he has shown that its address or phone is his. */
export const hasConfirmedContact = ({ type, isVerified, phone }: UserRecord) =>
  type !== 'ephemeral' && (isVerified === true || Boolean(phone))

type HeroFeature = 'feature_sfl_share_photos' | 'feature_sfl_edit_name'

/** A guardian decides for each child what it may do. A guest who plays has nobody who could. */
export const canUseFeature = (viewer: Viewer, feature: HeroFeature) => !isHero(viewer) || viewer?.featureSets?.includes(feature) === true

const HIDDEN_TYPES: UserType[] = ['child', 'ephemeral', 'system']

/** A search finds closed accounts as well for who can open them again. */
export const canLookUp = (viewer: Viewer, person: UserRecord) =>
  canFindPerson(viewer, person) || (isSuperAdmin(viewer) && person.accountStatus === 'inactive' && !HIDDEN_TYPES.includes(person.type))

/** Whether a list may name the person. A hero finds whom it can turn to. */
export const canFindPerson = (viewer: Viewer, person: UserRecord) =>
  (person.accountStatus ?? 'active') === 'active' &&
  !HIDDEN_TYPES.includes(person.type) &&
  (viewer && isHero(viewer) ? canContact(viewer, person) : !areMutuallyHidden(viewer, person))

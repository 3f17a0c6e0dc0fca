import type { UserType } from 'qv-core/graphql/generated/schemaTypes'
import { marks } from '../card/marks'
import { participants, threads } from '../conversation/thread'
import { connections } from '../people/connection'
import { groups, isHero, isShut, type MembershipRecord, memberships, pair, type UserRecord, users } from '../records'
import { groupsAround, groupsUnder, needsApproval } from './groups'
import { isSuperAdmin, type Sight, type Viewer } from './viewer'

export { isHero }

/** May read and change what a person tells only a few: address, phone, codes, cards of payment. */
export const actsFor = (viewer: Viewer, person: UserRecord) =>
  viewer !== undefined && (viewer._id === person._id || person.guardian === viewer._id || isSuperAdmin(viewer))

/** Whose child somebody surely is: a guardian's code can come from anywhere. */
export const familyOf = ({ guardian, guardianCode }: UserRecord) => (guardianCode ? undefined : guardian)

/** Administrators reach the members of their groups, and children their guardian. */
export function readsContact(viewer: Viewer, person: UserRecord): boolean {
  if (actsFor(viewer, person)) return true
  if (!viewer) return false
  if (familyOf(viewer) === person._id) return true
  return memberships
    .list({ user: viewer._id, standing: 'admin' })
    .some(({ group }) => ['admin', 'member'].includes(memberships.get(pair(group, person._id))?.standing ?? ''))
}

/** The same for what finds somebody elsewhere: who signed up without his name is known by his address to nobody who hosts him. */
export const readsAddress = (viewer: Viewer, person: UserRecord) =>
  person.isAnonymous ? actsFor(viewer, person) : readsContact(viewer, person)

/** Whether they surely belong to one family, and the person is a child of it. */
const isFamilyOf = (viewer: UserRecord, person: UserRecord) => (familyOf(viewer) ?? viewer._id) === familyOf(person)

const isConnected = (viewer: UserRecord, person: UserRecord) => connections.get(pair(viewer._id, person._id))?.status === 'connected'

/** Everybody who is apart from a person. They are few, so that a long list of people asks for them once. Heroes go with their guardian, and nobody parts the two. */
export function peopleApartFrom(person: UserRecord): string[] {
  const own = isHero(person) && person.guardian ? [person._id, person.guardian] : [person._id]
  const apart = [
    ...marks.list({ kind: 'block', user: own }).map(({ target }) => target),
    ...marks.list({ kind: 'block', target: own }).map(({ user }) => user),
  ].filter((each) => !own.includes(each) && users.get(each)?.guardian !== person._id)
  return apart.length > 0 ? [...apart, ...users.list({ guardian: apart }).map(({ _id }) => _id)] : apart
}

export const havePartedWays = (viewer: UserRecord, person: UserRecord) => peopleApartFrom(viewer).includes(person._id)

// Whoever reads a long list of people is the first of the two here: what is asked of each of the others is a matter of single records.

const placesOf = (person: UserRecord) => memberships.list({ user: person._id, standing: ['admin', 'member'] })

function placeIn(group: string, person: UserRecord): MembershipRecord | undefined {
  const place = memberships.get(pair(group, person._id))
  return place && ['admin', 'member'].includes(place.standing) ? place : undefined
}

const looksAfterGroupsOf = (viewer: UserRecord, person: UserRecord) => groupsUnder(viewer).some((group) => placeIn(group, person))

/** By family, friendship or an office. */
const isRelated = (viewer: UserRecord, person: UserRecord) =>
  actsFor(viewer, person) ||
  actsFor(person, viewer) ||
  looksAfterGroupsOf(viewer, person) ||
  isFamilyOf(viewer, person) ||
  isConnected(viewer, person)

const isLookedAfterBy = (viewer: UserRecord, person: UserRecord) =>
  groupsAround(viewer).some((group) => placeIn(group._id, person)?.standing === 'admin')

const shareGroup = (viewer: UserRecord, person: UserRecord) => placesOf(viewer).some(({ group }) => placeIn(group, person))

/** Whoever came by himself while everybody could was not let in, however closed the group is by now. */
const wereLetInTogether = (viewer: UserRecord, person: UserRecord) =>
  placesOf(viewer).some(({ group: id, walkedIn }) => {
    const group = groups.get(id)
    const place = placeIn(id, person)
    return group && needsApproval(group) && place && !place.walkedIn && !walkedIn
  })

/** A conversation in which the guardian of each hero among them reads along: whoever is in it was let in. */
function talkAmongTheirOwn(viewer: UserRecord, person: UserRecord): boolean {
  // A grown-up can have talked with thousands.
  const [hero, other] = isHero(viewer) ? [viewer, person] : [person, viewer]
  const isIn = (thread: string, id: string | null | undefined) => participants.get(pair(thread, id ?? '')) !== undefined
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
export function areStrangers(viewer: Viewer, person: UserRecord): boolean {
  if (viewer?._id === person._id || person.type === 'group' || (!isHero(viewer) && !isHero(person))) return false
  if (!viewer) return true
  // Who answers for it, or looks after its groups, still has to.
  if (actsFor(viewer, person) || actsFor(person, viewer)) return false
  if (looksAfterGroupsOf(viewer, person) || isLookedAfterBy(viewer, person)) return false
  if (havePartedWays(viewer, person)) return true
  const areRelated = isFamilyOf(viewer, person) || isFamilyOf(person, viewer) || isConnected(viewer, person)
  return !areRelated && !wereLetInTogether(viewer, person) && !talkAmongTheirOwn(viewer, person)
}

/** The same for a word in a list from which everybody chooses, such as a tag. */
export function isFromStranger(viewer: Viewer, creator: string | null | undefined) {
  const person = users.get(creator)
  return person !== undefined && areStrangers(viewer, person)
}

/** Neither finds the other, reads his words or writes to him when one has blocked the other. In their groups both go on. */
export const areApart = (viewer: Viewer, person: UserRecord) =>
  (viewer !== undefined && havePartedWays(viewer, person)) || areStrangers(viewer, person)

/**
 * Whether one person may turn to another: write to him, follow him, give him a role. Heroes turn to their family, their guardian
 * and people they know, and only these to them.
 */
export function reaches(viewer: UserRecord, person: UserRecord): boolean {
  if (havePartedWays(viewer, person)) return false
  return (!isHero(viewer) && !isHero(person)) || isRelated(viewer, person)
}

/** What a hero is told, as an answer or a notice, comes from those who reach it. */
export const mayAddress = (speaker: Viewer, person: UserRecord) => !isHero(person) || (speaker !== undefined && reaches(speaker, person))

/** Whom a person hears from, in notices and letters alike: nobody whom he has blocked, and a hero no stranger. */
export const listensTo = (person: UserRecord, speaker: Viewer) => !(speaker && isSilent(person, speaker)) && mayAddress(speaker, person)

/** All who may address a hero, and perhaps some who may not: in a large community a list looks at nobody else for it. */
export function circleOfHero(hero: UserRecord): string[] {
  const { _id, guardian } = hero
  const around = groupsAround(hero).map((group) => group._id)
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
export const mayBringTogether = (viewer: UserRecord, people: UserRecord[]) =>
  people.filter(isHero).every((hero) => actsFor(viewer, hero) || people.every((person) => reaches(person, hero)))

/** Whether the viewer's lists leave out what the person has said and done. */
export const isSilent = (viewer: Viewer, person: UserRecord) => isShut(person) || areApart(viewer, person)

/** How far a profile is open, and what is posted in its feed. Every hero's is private. */
export const profileLevel = (person: UserRecord | undefined) => (isHero(person) ? 'private' : person?.profile.protectionLevel)

/** A private profile is whole for the person's connections and for those who share a group with him; a hero's for who looks after its groups. */
export function personSight(viewer: Viewer, person: UserRecord): Sight {
  if (areApart(viewer, person)) return 'nothing'
  if (profileLevel(person) !== 'private' || readsContact(viewer, person)) return 'whole'
  if (!viewer) return 'head'
  if (isFamilyOf(viewer, person) || isConnected(viewer, person)) return 'whole'
  return (isHero(person) ? looksAfterGroupsOf(viewer, person) : shareGroup(viewer, person)) ? 'whole' : 'head'
}

/** Somebody answers for the account: he has shown that its address or phone is his. */
export const isConfirmed = ({ type, isVerified, phone }: UserRecord) => type !== 'ephemeral' && (isVerified === true || Boolean(phone))

type HeroFeature = 'feature_sfl_share_photos' | 'feature_sfl_edit_name'

/** A guardian decides for each child what it may do. A guest who plays has nobody who could. */
export const mayUse = (viewer: Viewer, feature: HeroFeature) => !isHero(viewer) || viewer?.featureSets?.includes(feature) === true

const HIDDEN_TYPES: UserType[] = ['child', 'ephemeral', 'system']

/** A search finds closed accounts as well for who can open them again. */
export const looksUp = (viewer: Viewer, person: UserRecord) =>
  findsPerson(viewer, person) || (isSuperAdmin(viewer) && person.accountStatus === 'inactive' && !HIDDEN_TYPES.includes(person.type))

/** Whether a list may name the person. A hero finds whom it can turn to. */
export const findsPerson = (viewer: Viewer, person: UserRecord) =>
  (person.accountStatus ?? 'active') === 'active' &&
  !HIDDEN_TYPES.includes(person.type) &&
  (viewer && isHero(viewer) ? reaches(viewer, person) : !areApart(viewer, person))

import type { UserType } from 'qv-core/graphql/generated/schemaTypes'
import { marks } from '../card/marks'
import { connections } from '../people/connection'
import { isShut, memberships, pair, type UserRecord, users } from '../records'
import { isSuperAdmin, type Sight, type Viewer } from './viewer'

/** May read and change what a person tells only a few: address, phone, codes, cards of payment. */
export const actsFor = (viewer: Viewer, person: UserRecord) =>
  viewer !== undefined && (viewer._id === person._id || person.guardian === viewer._id || isSuperAdmin(viewer))

/**
 * Plays in the quest edition without being grown up: a child, or a guest who may be one. Other guests came by the link to a
 * conversation, and have no hero.
 */
export const isHero = (person: UserRecord | undefined) =>
  person?.type === 'child' || (person?.type === 'ephemeral' && Boolean(person.profile.simple))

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

/** Whether they surely belong to one family, and the person is a child of it. */
const isFamilyOf = (viewer: UserRecord, person: UserRecord) => (familyOf(viewer) ?? viewer._id) === familyOf(person)

const isConnected = (viewer: UserRecord, person: UserRecord) => connections.get(pair(viewer._id, person._id))?.status === 'connected'

/** Everybody who is apart from a person. They are few, so that a long list of people asks for them once. */
export const peopleApartFrom = ({ _id }: UserRecord): string[] => [
  ...marks.list({ kind: 'block', user: _id }).map(({ target }) => target),
  ...marks.list({ kind: 'block', target: _id }).map(({ user }) => user),
]

/** Neither finds the other, reads his words or writes to him when one has blocked the other. In their groups both go on. */
export const areApart = (viewer: Viewer, person: UserRecord) => viewer !== undefined && peopleApartFrom(viewer).includes(person._id)

/**
 * Whether one person may turn to another: write to him, follow him, give him a role. Heroes turn to their family, their guardian
 * and people they know, and only these to them.
 */
export function reaches(viewer: UserRecord, person: UserRecord): boolean {
  if (areApart(viewer, person)) return false
  const isAmongGrownUps = !isHero(viewer) && !isHero(person)
  return (
    isAmongGrownUps || readsContact(viewer, person) || actsFor(person, viewer) || isFamilyOf(viewer, person) || isConnected(viewer, person)
  )
}

/** What a hero is told, as an answer or a notice, comes from those who reach it. */
export const mayAddress = (speaker: Viewer, person: UserRecord) => !isHero(person) || (speaker !== undefined && reaches(speaker, person))

/** All who may address a hero, and perhaps some who may not: in a large community a list looks at nobody else for it. */
export function circleOfHero({ _id, guardian }: UserRecord): string[] {
  const own = memberships.list({ user: _id, standing: ['admin', 'member'] }).map(({ group }) => group)
  const related = [...users.list({ guardian: guardian ? [_id, guardian] : _id }), ...users.list({ isUserSuperAdmin: true })]
  return [
    _id,
    ...(guardian ? [guardian] : []),
    ...related.map((person) => person._id),
    ...connections.list({ user: _id, status: 'connected' }).map(({ other }) => other),
    ...memberships.list({ group: own, standing: 'admin' }).map(({ user }) => user),
  ]
}

/** Whether somebody may bring these people together. A hero meets others there only by the hand of who answers for it. */
export const mayBringTogether = (viewer: UserRecord, people: UserRecord[]) =>
  people.filter(isHero).every((hero) => actsFor(viewer, hero) || people.every((person) => reaches(person, hero)))

/** Whether the viewer's lists leave out what the person has said and done. */
export const isSilent = (viewer: Viewer, person: UserRecord) => isShut(person) || areApart(viewer, person)

/** How far a profile is open, and what is posted in its feed. Every hero's is private. */
export const profileLevel = (person: UserRecord | undefined) => (isHero(person) ? 'private' : person?.profile.protectionLevel)

const INSIDE = `standing IN ('admin', 'member')`

/** A private profile is whole for the person's connections and for those who share a group with him. */
export function personSight(viewer: Viewer, person: UserRecord): Sight {
  if (areApart(viewer, person)) return 'nothing'
  if (profileLevel(person) !== 'private' || readsContact(viewer, person)) return 'whole'
  if (!viewer) return 'head'
  if (isFamilyOf(viewer, person) || isConnected(viewer, person)) return 'whole'
  const shared = memberships.select(
    `WHERE user = ? AND ${INSIDE} AND "group" IN (SELECT "group" FROM memberships WHERE user = ? AND ${INSIDE}) LIMIT 1`,
    [viewer._id, person._id],
  )
  return shared.length > 0 ? 'whole' : 'head'
}

/** Somebody answers for the account: he has shown that its address or phone is his. */
export const isConfirmed = ({ type, isVerified, phone }: UserRecord) => type !== 'ephemeral' && (isVerified === true || Boolean(phone))

type HeroFeature = 'feature_sfl_share_photos' | 'feature_sfl_edit_name'

/** A guardian decides for each child what it may do. A guest who plays has nobody who could. */
export const mayUse = (viewer: Viewer, feature: HeroFeature) => !isHero(viewer) || viewer?.featureSets?.includes(feature) === true

const HIDDEN_TYPES: UserType[] = ['child', 'ephemeral', 'system']

/** Whether a list or a search may name the person. A hero finds whom it can turn to. */
export const findsPerson = (viewer: Viewer, person: UserRecord) =>
  (person.accountStatus ?? 'active') === 'active' &&
  !HIDDEN_TYPES.includes(person.type) &&
  (viewer && isHero(viewer) ? reaches(viewer, person) : !areApart(viewer, person))

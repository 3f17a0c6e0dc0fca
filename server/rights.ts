import { CardPostType, type UserType, type ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { marked } from './card/marks'
import { othersIn, participants, type ThreadRecord } from './conversation/thread'
import { saleOf } from './group/sale'
import { connections } from './people/connection'
import {
  type CardRecord,
  type CardRoleRecord,
  cardRoles,
  cards,
  type GroupRecord,
  groups,
  memberships,
  pair,
  type UserRecord,
  users,
} from './records'

// Who may see and do what. Every resolver asks here; nothing else in the server decides it.
// A viewer is the person who asks, or nobody for a visitor.

export type Viewer = UserRecord | undefined

/** How much of a record a viewer learns: all of it, its name and pictures, or only that it is there. */
export type Sight = 'whole' | 'head' | 'nothing'

export const isSuperAdmin = (viewer: Viewer) => viewer?.isUserSuperAdmin === true

// Groups

export const standingIn = (viewer: Viewer, group: GroupRecord) => viewer && memberships.get(pair(group._id, viewer._id))?.standing

/** The groups above this one, the nearest first. */
export function groupsAbove(group: GroupRecord): GroupRecord[] {
  const above: GroupRecord[] = []
  for (let next = groups.get(group.parentGroup); next && !above.includes(next); next = groups.get(next.parentGroup)) above.push(next)
  return above
}

/** An administrator of a group administers the groups below it as well. */
export function administersGroup(viewer: Viewer, group: GroupRecord): boolean {
  return isSuperAdmin(viewer) || [group, ...groupsAbove(group)].some((each) => standingIn(viewer, each) === 'admin')
}

export function belongsToGroup(viewer: Viewer, group: GroupRecord): boolean {
  return standingIn(viewer, group) === 'member' || administersGroup(viewer, group)
}

export function groupSight(viewer: Viewer, group: GroupRecord): Sight {
  return group.settings.protectionLevel === 'public' || belongsToGroup(viewer, group) ? 'whole' : 'head'
}

/** Whether a list or a search may name the group. Everybody can ask for a place, so having asked opens nothing. */
export function findsGroup(viewer: Viewer, group: GroupRecord): boolean {
  const level = group.settings.protectionLevel
  const standing = standingIn(viewer, group) ?? 'requested'
  return level === 'public' || level === 'private' || standing !== 'requested' || administersGroup(viewer, group)
}

// Cards

/** The card and everything it lies in, up to its library. */
export function cardPath(card: CardRecord): CardRecord[] {
  const path: CardRecord[] = []
  for (let next: CardRecord | undefined = card; next && !path.includes(next); next = cards.get(next.parent)) path.push(next)
  return path
}

export function groupOfCard(card: CardRecord): GroupRecord | undefined {
  return groups.get(cards.get(card.shelf)?.group ?? card.group)
}

function rolesAt(viewer: Viewer, path: CardRecord[]): CardRoleRecord[] {
  return viewer ? cardRoles.getAll(path.map((card) => pair(card._id, viewer._id))) : []
}

const EDITING_ROLES = ['admin', 'manage']

export function editsCard(viewer: Viewer, card: CardRecord): boolean {
  if (!viewer) return false
  if (isSuperAdmin(viewer) || card.author === viewer._id) return true
  const author = groups.get(card.author)
  if (author && administersGroup(viewer, author)) return true
  const group = groupOfCard(card)
  return (
    (group !== undefined && administersGroup(viewer, group)) ||
    rolesAt(viewer, cardPath(card)).some(({ role }) => EDITING_ROLES.includes(role))
  )
}

const ownLevel = (card: CardRecord) => {
  const level = card.library_settings?.protectionLevel
  return level === 'unset' ? undefined : level
}

// Places, and what has a page of its own.
const LYING_ALONE = [
  ...['library', 'shelf', 'book', 'chapter', 'platform', 'formspec'],
  ...['rainbow_road', 'course', 'creation', 'survey'],
]

/** How far a card is open: the nearest card with a level of its own decides, so that a private group can have a public page; a secret one can't. */
export function levelOf(card: CardRecord, path = cardPath(card), group = groupOfCard(card)): ViewPermission {
  // A post that lies nowhere: nobody has decided yet who may read it.
  if (!card.parent && !LYING_ALONE.includes(card.type)) return 'secret'
  const groupLevel = group && (group.settings.protectionLevel ?? 'secret')
  return groupLevel === 'secret' ? groupLevel : (path.map(ownLevel).find(Boolean) ?? groupLevel ?? 'public')
}

export function cardSight(viewer: Viewer, card: CardRecord): Sight {
  if (card.thread) return takesPart(viewer, card.thread) ? 'whole' : 'nothing'
  const path = cardPath(card)
  const group = groupOfCard(card)
  const level = levelOf(card, path, group)
  if (level === 'public') return 'whole'
  if (editsCard(viewer, card)) return 'whole'

  const roles = rolesAt(viewer, path).filter(({ role }) => role !== 'none')
  const held = roles.flatMap(({ role, customRoles }) => [role, ...(customRoles ?? [])])
  if (roles.length > 0 || (group && belongsToGroup(viewer, group))) held.push('view')
  const wanted = path.find(ownLevel)?.library_settings?.accessRoleWhitelist ?? []
  if (wanted.length > 0 ? held.some((role) => wanted.includes(role)) : held.length > 0) return 'whole'
  return level === 'private' ? 'head' : 'nothing'
}

export const seesCard = (viewer: Viewer, card: CardRecord) => cardSight(viewer, card) === 'whole'

export function postsInto(viewer: Viewer, card: CardRecord): boolean {
  if (!viewer || !seesCard(viewer, card)) return false
  if (editsCard(viewer, card)) return true
  const group = groupOfCard(card)
  const settings = card.library_settings
  if (settings?.allowPostbox) return !group || belongsToGroup(viewer, group)
  const wanted = settings?.postboxRoleWhiteList ?? []
  return rolesAt(viewer, cardPath(card)).some(({ role, customRoles }) =>
    [role, ...(customRoles ?? [])].some((each) => wanted.includes(each)),
  )
}

// Libraries and the platform are made by its administrators.
const ORDINARY_TYPES = [...Object.values(CardPostType).filter((type) => type !== 'library'), 'task', 'volunteer']

/** The types of card that a person may create; "*" stands for all. */
export const creatableTypes = (person: UserRecord): string[] => (isSuperAdmin(person) ? ['*'] : (person.canCreate ?? ORDINARY_TYPES))

export const creates = (person: UserRecord, type: string) => ['*', type].some((each) => creatableTypes(person).includes(each))

// People

/** May read and change what a person tells only a few: address, phone, codes, cards of payment. */
export const actsFor = (viewer: Viewer, person: UserRecord) =>
  viewer !== undefined && (viewer._id === person._id || person.guardian === viewer._id || isSuperAdmin(viewer))

/** Administrators reach the members of their groups, and children their guardian. */
export function readsContact(viewer: Viewer, person: UserRecord): boolean {
  if (actsFor(viewer, person) || viewer?.guardian === person._id) return true
  if (!viewer) return false
  return memberships
    .list({ user: viewer._id, standing: 'admin' })
    .some(({ group }) => ['admin', 'member'].includes(memberships.get(pair(group, person._id))?.standing ?? ''))
}

/** Whom somebody has blocked can't write to him. */
export const hasBlocked = (person: string, other: string | null) => other !== null && marked('block', users.get(person), other)

/** Neither finds the other when one has blocked the other. */
export const areApart = (viewer: Viewer, person: UserRecord) =>
  viewer !== undefined && (hasBlocked(viewer._id, person._id) || hasBlocked(person._id, viewer._id))

const INSIDE = `standing IN ('admin', 'member')`

/** A private profile is whole for the person's connections and for those who share a group with him. */
export function personSight(viewer: Viewer, person: UserRecord): Sight {
  if (areApart(viewer, person)) return 'nothing'
  if (person.profile.protectionLevel !== 'private' || readsContact(viewer, person)) return 'whole'
  if (!viewer) return 'head'
  if (connections.get(pair(viewer._id, person._id))?.status === 'connected') return 'whole'
  const shared = memberships.select(
    `WHERE user = ? AND ${INSIDE} AND "group" IN (SELECT "group" FROM memberships WHERE user = ? AND ${INSIDE}) LIMIT 1`,
    [viewer._id, person._id],
  )
  return shared.length > 0 ? 'whole' : 'head'
}

const HIDDEN_TYPES: UserType[] = ['child', 'ephemeral', 'system']

/** Whether a list or a search may name the person. */
export const findsPerson = (viewer: Viewer, person: UserRecord) =>
  (person.accountStatus ?? 'active') === 'active' && !HIDDEN_TYPES.includes(person.type) && !areApart(viewer, person)

// Conversations

export const takesPart = (viewer: Viewer, thread: string) =>
  viewer !== undefined && participants.get(pair(thread, viewer._id)) !== undefined

/** Whether the link to a conversation lets people in. */
export function isOpenToJoin({ threadType, group: groupId }: ThreadRecord): boolean {
  if (threadType === 'DIRECT_MESSAGE') return false
  const group = groups.get(groupId)
  if (!group) return groupId === null
  const { protectionLevel, approvalRequired } = group.settings
  if (protectionLevel === 'private' || protectionLevel === 'secret' || approvalRequired) return false
  return threadType !== 'OFFICIAL_GROUP_ADMIN_CHAT' && !saleOf(undefined, group).hasProducts
}

export function writesInto(viewer: Viewer, thread: ThreadRecord): boolean {
  if (!viewer || !takesPart(viewer, thread._id)) return false
  return thread.threadType !== 'DIRECT_MESSAGE' || !othersIn(thread._id, viewer._id).some(({ user }) => hasBlocked(user, viewer._id))
}

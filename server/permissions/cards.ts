import { CardPostType, type ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { getCardFacts } from 'qv-core/rules/cardFacts'
import {
  applicationOf,
  type CardRecord,
  type CardRoleRecord,
  cardRoles,
  cards,
  feedUrl,
  type GroupRecord,
  groups,
  isSuspended,
  pairId,
  type UserRecord,
  users,
} from '../store/records'
import { isParticipant } from './conversations'
import { isGroupAdmin, isGroupMember, needsApproval } from './groups'
import { areChildAndStranger, areMutuallyHidden, canActFor, canSpeakTo, isHero, personAccess, profileLevel } from './people'
import { type Access, isSuperAdmin, type Viewer } from './viewer'

/** The card and everything it lies in, up to its library. */
export function cardPath(card: CardRecord): CardRecord[] {
  const path: CardRecord[] = []
  for (let next: CardRecord | undefined = card; next && !path.includes(next); next = cards.get(next.parent)) path.push(next)
  return path
}

export function groupOfCard(card: CardRecord): GroupRecord | undefined {
  return groups.get(cards.get(card.shelf)?.group ?? card.group)
}

/** A role opens nothing to a hero that its guardian can't read. */
function rolesAt(viewer: Viewer, path: CardRecord[]): CardRoleRecord[] {
  // Most people hold none at all.
  const holdsAny = viewer && cardRoles.first({ user: viewer._id })
  const roles = holdsAny ? cardRoles.getAll(path.map((card) => pairId(card._id, viewer._id))) : []
  return roles.length > 0 && isHero(viewer) && !canViewCard(users.get(viewer?.guardian), path[0]!) ? [] : roles
}

const namesOf = (roles: CardRoleRecord[]) => roles.flatMap(({ role, customRoles }) => [role, ...(customRoles ?? [])])

/** The roles that somebody holds at a card, by what it or anything around it has given him. */
export const rolesHeldAt = (viewer: Viewer, card: CardRecord): string[] => namesOf(rolesAt(viewer, cardPath(card)))

const EDITING_ROLES = ['admin', 'manage']

/** Looks after the card by an office: on the platform, in its group, or at the card and what it lies in. */
const hasAdminRole = (viewer: Viewer, path: CardRecord[], group: GroupRecord | undefined) =>
  isSuperAdmin(viewer) ||
  (group !== undefined && isGroupAdmin(viewer, group)) ||
  rolesAt(viewer, path).some(({ role }) => EDITING_ROLES.includes(role))

/** The same for a single card. Its author looks after what he says, not after its place. */
export const isCardAdmin = (viewer: Viewer, card: CardRecord) => hasAdminRole(viewer, cardPath(card), groupOfCard(card))

/** It was written by the viewer, or by a group for which he speaks. */
export function isAuthor(viewer: UserRecord, { author }: CardRecord): boolean {
  const group = groups.get(author)
  return author === viewer._id || (group !== undefined && isGroupAdmin(viewer, group))
}

/** A post of the viewer's own, or a chapter that belongs to it. Other places hold what others wrote. */
function isOwnPost(viewer: UserRecord, path: CardRecord[]): boolean {
  const post = path.findIndex(({ type }) => !getCardFacts(type).isContainer)
  return post >= 0 && path.slice(0, post + 1).every((card) => isAuthor(viewer, card))
}

/** Still has to do with the group in which the card lies. */
const isInGroupOfCard = (viewer: Viewer, path: CardRecord[], group: GroupRecord) =>
  isGroupMember(viewer, group) || rolesAt(viewer, path).some(({ role }) => role !== 'none')

/** May propose another wording: of a card that says so, or where the group lets its members. */
export function canSuggestEdits(viewer: Viewer, card: CardRecord): boolean {
  const group = groupOfCard(card)
  const letsMembers = group?.settings.canMembersSuggestEdits === true && isGroupMember(viewer, group)
  return viewer !== undefined && (card.canMembersSuggestEdits ?? letsMembers)
}

/** May change and delete the card. In a group its author may as long as he belongs there. */
export function canEditCard(viewer: Viewer, card: CardRecord, path = cardPath(card), group = groupOfCard(card)): boolean {
  if (!viewer) return false
  if (hasAdminRole(viewer, path, group)) return true
  return group ? isOwnPost(viewer, path) && isInGroupOfCard(viewer, path, group) : isAuthor(viewer, card)
}

/** Decides how a card is shown and to whom, or everything that lies in a place. Who edits a card without that decides what it says. */
export function canManageCard(viewer: Viewer, card: CardRecord): boolean {
  if (!viewer) return false
  const path = cardPath(card)
  const group = groupOfCard(card)
  if (hasAdminRole(viewer, path, group)) return true
  const place = path.find(({ type }) => getCardFacts(type).isContainer) ?? card
  return !group && isAuthor(viewer, place)
}

/** What stands behind a post: it is made first, and lies below the post as soon as that is there. */
export const POST_PART_TYPES = ['pledge', 'task', 'posting']

const isPartOfPost = ({ type }: CardRecord, above: CardRecord | undefined) =>
  POST_PART_TYPES.includes(type) && above !== undefined && !getCardFacts(above.type).isContainer

/** The post that shows the card: itself, but for what stands behind another. */
export function postOf(card: CardRecord): CardRecord {
  const above = cards.get(card.parent)
  return above && isPartOfPost(card, above) ? postOf(above) : card
}

const ownLevel = (card: CardRecord) => {
  const level = card.library_settings?.protectionLevel
  return level === 'unset' ? undefined : level
}

/** Places, forms and what has its own page are more than what somebody says. */
export function isStructural({ type }: CardRecord) {
  const { isContainer, page } = getCardFacts(type)
  return isContainer || page !== undefined || ['platform', 'formspec'].includes(type)
}

/** A post that lies nowhere, so that nobody has decided yet who may read it. */
const isUnattached = (card: CardRecord) => !card.parent && !isStructural(card)

/** What somebody has said whose account was closed is there for those alone who can open it again. */
function isBySuspendedAuthor(viewer: Viewer, card: CardRecord): boolean {
  const author = users.get(card.author)
  return author !== undefined && isSuspended(author) && !isStructural(card) && !card.isTemplate && !canActFor(viewer, author)
}

/** Whose own feed the card lies in. What is posted there is as open as his profile. */
const feedOwner = (path: CardRecord[]) => users.get(path.find(({ url, author }) => url === feedUrl(author))?.author)

/** Who reads a card: everybody, or the people of its group, of the place that says so, or of its owner's profile. */
export interface Audience {
  level: ViewPermission
  place?: CardRecord
  owner?: UserRecord
  /** If there are any, only who holds one of these roles. */
  roles: readonly string[]
}

/**
 * The nearest card with a level of its own decides, so that a private group can have a public page; a secret one can't.
 * What stands behind a post is as open as the post.
 */
export function audienceOf(card: CardRecord, path = cardPath(card), group = groupOfCard(card)): Audience {
  const shown = path.slice(path.findIndex((each, at) => !isPartOfPost(each, path[at + 1])))
  if (isUnattached(shown[0])) return { level: 'secret', roles: [] }
  const place = shown.find(ownLevel)
  const own = { place, roles: place?.library_settings?.accessRoleWhitelist ?? [] }
  const level = place && ownLevel(place)
  if (group) {
    const groupLevel = group.settings.protectionLevel ?? 'secret'
    return { ...own, level: groupLevel === 'secret' ? groupLevel : (level ?? groupLevel) }
  }
  const owner = level ? undefined : feedOwner(shown)
  return { ...own, owner, level: level ?? profileLevel(owner) ?? 'public' }
}

/** Names those who read a card, to compare them with others. */
export function audienceKey(card: CardRecord): string {
  const { level, place, owner, roles } = audienceOf(card)
  return level === 'public' ? level : [level, (groupOfCard(card) ?? place ?? owner)?._id, ...roles].join()
}

const isContainer = ({ type }: CardRecord) => getCardFacts(type).isContainer === true

/** Whether a place shows the names of authors, or hides them; where it says neither, each author decides for himself. */
export const showsAuthors = (place: CardRecord | undefined) => place?.library_settings?.displaySocialHeaders ?? undefined

/** Whether readers learn nothing of who wrote a card. */
export function hasHiddenAuthor(card: CardRecord): boolean {
  const above = cards.get(card.parent)
  if (card.isAnonymous || !above) return card.isAnonymous === true
  // What stands behind a post, or is a chapter of its own, tells whose post it is.
  return isContainer(above) && !isContainer(card) ? showsAuthors(above) === false : hasHiddenAuthor(above)
}

/** Who looks after a group, or a place of the platform's, speaks there to everybody who comes. His own feed and paths are no such place. */
const speaksOfficially = (author: UserRecord, path: CardRecord[], group: GroupRecord | undefined) =>
  hasAdminRole(author, path, group) && (group !== undefined || earnsCredential(path.at(-1)))

/** Whether one of the two, the viewer and the card's author, has blocked the other. Who looks after the place or the person still has to. */
function isHiddenWithAuthor(viewer: Viewer, card: CardRecord, path: CardRecord[], group: GroupRecord | undefined): boolean {
  const isPlace = isContainer(card) && card.url !== feedUrl(card.author)
  const author = isPlace ? undefined : users.get(card.author)
  if (!author || !areMutuallyHidden(viewer, author)) return false
  // A post without a name tells as much of a child, and talks to it as well.
  if (areChildAndStranger(viewer, author))
    return !hasAdminRole(viewer, path, group) && !(isHero(viewer) && speaksOfficially(author, path, group))
  // That a nameless post is missing would tell whose it is.
  return !hasHiddenAuthor(card) && !canActFor(viewer, author) && !hasAdminRole(viewer, path, group)
}

/** What lies below a posting is the work of those who got the place. */
const isWorkOfOthers = (viewer: Viewer, [, ...above]: CardRecord[]) =>
  above.some((each) => each.type === 'posting' && applicationOf(viewer, each)?.status !== 'ACCEPTED')

export function cardAccess(viewer: Viewer, card: CardRecord): Access {
  if (card.thread) return isParticipant(viewer, card.thread) ? 'full' : 'none'
  const path = cardPath(card)
  const group = groupOfCard(card)
  if (isWorkOfOthers(viewer, path) && !canEditCard(viewer, card, path, group)) return 'none'
  if (isBySuspendedAuthor(viewer, card) || isHiddenWithAuthor(viewer, card, path, group)) return 'none'
  const { level, owner, roles: wanted } = audienceOf(card, path, group)
  if (level === 'public') return 'full'
  if (canEditCard(viewer, card, path, group)) return 'full'
  if (owner) return personAccess(viewer, owner)

  const roles = rolesAt(viewer, path).filter(({ role }) => role !== 'none')
  const held = namesOf(roles)
  if (roles.length > 0 || (group && isGroupMember(viewer, group))) held.push('view')
  if (wanted.length > 0 ? held.some((role) => wanted.includes(role)) : held.length > 0) return 'full'
  return level === 'private' ? 'preview' : 'none'
}

export const canViewCard = (viewer: Viewer, card: CardRecord) => cardAccess(viewer, card) === 'full'

/** Whether a list or a search may show the card. */
export function canFindCard(viewer: Viewer, card: CardRecord): boolean {
  const author = isContainer(card) ? undefined : users.get(card.author)
  return !(author && isSuspended(author)) && canViewCard(viewer, card)
}

/** Whether a feed may show the card to somebody who didn't look for it: to a hero what people write who reach it, and its closed groups. */
export function canBeNewsFor(viewer: Viewer, card: CardRecord): boolean {
  if (!viewer || !isHero(viewer) || !card.author) return true
  const group = groupOfCard(card)
  return canSpeakTo(users.get(card.author), viewer) || (group !== undefined && needsApproval(group))
}

/** What somebody has written is answered by who may turn to him, and in a closed group by whoever was let in with him. */
export function canReplyTo(viewer: Viewer, person: UserRecord, card: CardRecord): boolean {
  const group = groupOfCard(card)
  const isAmongTheirOwn = group !== undefined && needsApproval(group) && isGroupMember(viewer, group)
  return canSpeakTo(viewer, person) || (isAmongTheirOwn && !areMutuallyHidden(viewer, person))
}

export function canPostIn(viewer: Viewer, card: CardRecord): boolean {
  if (!viewer || !canViewCard(viewer, card)) return false
  if (canEditCard(viewer, card)) return true
  // What lies behind a post is an answer to its author.
  const author = isContainer(card) ? undefined : users.get(card.author)
  if (author && !canReplyTo(viewer, author, card)) return false
  const group = groupOfCard(card)
  const settings = card.library_settings
  if (settings?.allowPostbox) return !group || isGroupMember(viewer, group)
  const wanted = settings?.postboxRoleWhiteList ?? []
  return rolesHeldAt(viewer, card).some((each) => wanted.includes(each))
}

// Libraries and the platform are made by its administrators.
const ORDINARY_TYPES = [...Object.values(CardPostType).filter((type) => type !== 'library'), 'task', 'volunteer']

/** The types of card that a person may create; "*" stands for all. */
export const creatableTypes = (person: UserRecord): string[] => (isSuperAdmin(person) ? ['*'] : (person.canCreate ?? ORDINARY_TYPES))

/** A credential stands for a road that the platform has laid: not for one that somebody makes for himself. */
export function earnsCredential(road: CardRecord | undefined): boolean {
  const author = users.get(road?.author)
  return author !== undefined && canCreate(author, 'library')
}

export const canCreate = (person: UserRecord, type: string) => ['*', type].some((each) => creatableTypes(person).includes(each))

import { CardPostType, type ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { getCardFacts } from 'qv-core/rules/cardFacts'
import {
  applicationOf,
  type CardRecord,
  type CardRoleRecord,
  cardRoles,
  cards,
  feedUrlOf,
  type GroupRecord,
  groups,
  isShut,
  pair,
  type UserRecord,
  users,
} from '../records'
import { takesPart } from './conversations'
import { administersGroup, belongsToGroup, needsApproval } from './groups'
import { actsFor, areApart, areStrangers, isHero, mayAddress, personSight, profileLevel } from './people'
import { isSuperAdmin, type Sight, type Viewer } from './viewer'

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
  const roles = holdsAny ? cardRoles.getAll(path.map((card) => pair(card._id, viewer._id))) : []
  return roles.length > 0 && isHero(viewer) && !seesCard(users.get(viewer?.guardian), path[0]!) ? [] : roles
}

const namesOf = (roles: CardRoleRecord[]) => roles.flatMap(({ role, customRoles }) => [role, ...(customRoles ?? [])])

/** The roles that somebody holds at a card, by what it or anything around it has given him. */
export const rolesHeldAt = (viewer: Viewer, card: CardRecord): string[] => namesOf(rolesAt(viewer, cardPath(card)))

const EDITING_ROLES = ['admin', 'manage']

/** Looks after the card by an office: on the platform, in its group, or at the card and what it lies in. */
const hasOffice = (viewer: Viewer, path: CardRecord[], group: GroupRecord | undefined) =>
  isSuperAdmin(viewer) ||
  (group !== undefined && administersGroup(viewer, group)) ||
  rolesAt(viewer, path).some(({ role }) => EDITING_ROLES.includes(role))

/** The same for a single card. Its author looks after what he says, not after its place. */
export const looksAfter = (viewer: Viewer, card: CardRecord) => hasOffice(viewer, cardPath(card), groupOfCard(card))

/** It was written by the viewer, or by a group for which he speaks. */
export function isAuthor(viewer: UserRecord, { author }: CardRecord): boolean {
  const group = groups.get(author)
  return author === viewer._id || (group !== undefined && administersGroup(viewer, group))
}

/** A post of the viewer's own, or a chapter that belongs to it. Other places hold what others wrote. */
function isOwnPost(viewer: UserRecord, path: CardRecord[]): boolean {
  const post = path.findIndex(({ type }) => !getCardFacts(type).isContainer)
  return post >= 0 && path.slice(0, post + 1).every((card) => isAuthor(viewer, card))
}

/** Still has to do with the group in which the card lies. */
const belongsThere = (viewer: Viewer, path: CardRecord[], group: GroupRecord) =>
  belongsToGroup(viewer, group) || rolesAt(viewer, path).some(({ role }) => role !== 'none')

/** May propose another wording: of a card that says so, or where the group lets its members. */
export function suggestsEdits(viewer: Viewer, card: CardRecord): boolean {
  const group = groupOfCard(card)
  const letsMembers = group?.settings.canMembersSuggestEdits === true && belongsToGroup(viewer, group)
  return viewer !== undefined && (card.canMembersSuggestEdits ?? letsMembers)
}

/** May change and delete the card. In a group its author may as long as he belongs there. */
export function editsCard(viewer: Viewer, card: CardRecord, path = cardPath(card), group = groupOfCard(card)): boolean {
  if (!viewer) return false
  if (hasOffice(viewer, path, group)) return true
  return group ? isOwnPost(viewer, path) && belongsThere(viewer, path, group) : isAuthor(viewer, card)
}

/** Decides how a card is shown and to whom, or everything that lies in a place. Who edits a card without that decides what it says. */
export function arrangesCard(viewer: Viewer, card: CardRecord): boolean {
  if (!viewer) return false
  const path = cardPath(card)
  const group = groupOfCard(card)
  if (hasOffice(viewer, path, group)) return true
  const place = path.find(({ type }) => getCardFacts(type).isContainer) ?? card
  return !group && isAuthor(viewer, place)
}

/** What stands behind a post: it is made first, and lies below the post as soon as that is there. */
export const BEHIND_POSTS = ['pledge', 'task', 'posting']

const isBehind = ({ type }: CardRecord, above: CardRecord | undefined) =>
  BEHIND_POSTS.includes(type) && above !== undefined && !getCardFacts(above.type).isContainer

/** The post that shows the card: itself, but for what stands behind another. */
export function postOf(card: CardRecord): CardRecord {
  const above = cards.get(card.parent)
  return above && isBehind(card, above) ? postOf(above) : card
}

const ownLevel = (card: CardRecord) => {
  const level = card.library_settings?.protectionLevel
  return level === 'unset' ? undefined : level
}

/** Places, forms and what has its own page are more than what somebody says. */
export function isInstitution({ type }: CardRecord) {
  const { isContainer, page } = getCardFacts(type)
  return isContainer || page !== undefined || ['platform', 'formspec'].includes(type)
}

/** A post that lies nowhere, so that nobody has decided yet who may read it. */
const isLoose = (card: CardRecord) => !card.parent && !isInstitution(card)

/** What somebody has said whose account was closed is there for those alone who can open it again. */
function isTakenBack(viewer: Viewer, card: CardRecord): boolean {
  const author = users.get(card.author)
  return author !== undefined && isShut(author) && !isInstitution(card) && !card.isTemplate && !actsFor(viewer, author)
}

/** Whose own feed the card lies in. What is posted there is as open as his profile. */
const feedOwner = (path: CardRecord[]) => users.get(path.find(({ url, author }) => url === feedUrlOf(author))?.author)

/** Who reads a card: everybody, or the people of its group, of the place that says so, or of its owner's profile. */
export interface Readers {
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
export function readersOf(card: CardRecord, path = cardPath(card), group = groupOfCard(card)): Readers {
  const shown = path.slice(path.findIndex((each, at) => !isBehind(each, path[at + 1])))
  if (isLoose(shown[0])) return { level: 'secret', roles: [] }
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
export function circleOf(card: CardRecord): string {
  const { level, place, owner, roles } = readersOf(card)
  return level === 'public' ? level : [level, (groupOfCard(card) ?? place ?? owner)?._id, ...roles].join()
}

const isContainer = ({ type }: CardRecord) => getCardFacts(type).isContainer === true

/** Whether a place shows the names of authors, or hides them; where it says neither, each author decides for himself. */
export const showsNames = (place: CardRecord | undefined) => place?.library_settings?.displaySocialHeaders ?? undefined

/** Whether readers learn nothing of who wrote a card. */
export function hidesAuthor(card: CardRecord): boolean {
  const above = cards.get(card.parent)
  if (card.isAnonymous || !above) return card.isAnonymous === true
  // What stands behind a post, or is a chapter of its own, tells whose post it is.
  return isContainer(above) && !isContainer(card) ? showsNames(above) === false : hidesAuthor(above)
}

/** Who looks after a group, or a place of the platform's, speaks there to everybody who comes. His own feed and paths are no such place. */
const speaksForPlace = (author: UserRecord, path: CardRecord[], group: GroupRecord | undefined) =>
  hasOffice(author, path, group) && (group !== undefined || leadsToCredential(path.at(-1)))

/** Whether one of the two, the viewer and the card's author, has blocked the other. Who looks after the place or the person still has to. */
function isApartFrom(viewer: Viewer, card: CardRecord, path: CardRecord[], group: GroupRecord | undefined): boolean {
  const isPlace = isContainer(card) && card.url !== feedUrlOf(card.author)
  const author = isPlace ? undefined : users.get(card.author)
  if (!author || !areApart(viewer, author)) return false
  // A post without a name tells as much of a child, and talks to it as well.
  if (areStrangers(viewer, author)) return !hasOffice(viewer, path, group) && !(isHero(viewer) && speaksForPlace(author, path, group))
  // That a nameless post is missing would tell whose it is.
  return !hidesAuthor(card) && !actsFor(viewer, author) && !hasOffice(viewer, path, group)
}

/** What lies below a posting is the work of those who got the place. */
const isWorkOfOthers = (viewer: Viewer, [, ...above]: CardRecord[]) =>
  above.some((each) => each.type === 'posting' && applicationOf(viewer, each)?.status !== 'ACCEPTED')

export function cardSight(viewer: Viewer, card: CardRecord): Sight {
  if (card.thread) return takesPart(viewer, card.thread) ? 'whole' : 'nothing'
  const path = cardPath(card)
  const group = groupOfCard(card)
  if (isWorkOfOthers(viewer, path) && !editsCard(viewer, card, path, group)) return 'nothing'
  if (isTakenBack(viewer, card) || isApartFrom(viewer, card, path, group)) return 'nothing'
  const { level, owner, roles: wanted } = readersOf(card, path, group)
  if (level === 'public') return 'whole'
  if (editsCard(viewer, card, path, group)) return 'whole'
  if (owner) return personSight(viewer, owner)

  const roles = rolesAt(viewer, path).filter(({ role }) => role !== 'none')
  const held = namesOf(roles)
  if (roles.length > 0 || (group && belongsToGroup(viewer, group))) held.push('view')
  if (wanted.length > 0 ? held.some((role) => wanted.includes(role)) : held.length > 0) return 'whole'
  return level === 'private' ? 'head' : 'nothing'
}

export const seesCard = (viewer: Viewer, card: CardRecord) => cardSight(viewer, card) === 'whole'

/** Whether a list or a search may show the card. */
export function findsCard(viewer: Viewer, card: CardRecord): boolean {
  const author = isContainer(card) ? undefined : users.get(card.author)
  return !(author && isShut(author)) && seesCard(viewer, card)
}

/** Whether a feed may show the card to somebody who didn't look for it: to a hero what people write who reach it, and its closed groups. */
export function mayBeNewsFor(viewer: Viewer, card: CardRecord): boolean {
  if (!viewer || !isHero(viewer) || !card.author) return true
  const group = groupOfCard(card)
  return mayAddress(users.get(card.author), viewer) || (group !== undefined && needsApproval(group))
}

/** What somebody has written is answered by who may turn to him, and in a closed group by whoever was let in with him. */
export function mayAnswer(viewer: Viewer, person: UserRecord, card: CardRecord): boolean {
  const group = groupOfCard(card)
  const isAmongTheirOwn = group !== undefined && needsApproval(group) && belongsToGroup(viewer, group)
  return mayAddress(viewer, person) || (isAmongTheirOwn && !areApart(viewer, person))
}

export function postsInto(viewer: Viewer, card: CardRecord): boolean {
  if (!viewer || !seesCard(viewer, card)) return false
  if (editsCard(viewer, card)) return true
  // What lies behind a post is an answer to its author.
  const author = isContainer(card) ? undefined : users.get(card.author)
  if (author && !mayAnswer(viewer, author, card)) return false
  const group = groupOfCard(card)
  const settings = card.library_settings
  if (settings?.allowPostbox) return !group || belongsToGroup(viewer, group)
  const wanted = settings?.postboxRoleWhiteList ?? []
  return rolesHeldAt(viewer, card).some((each) => wanted.includes(each))
}

// Libraries and the platform are made by its administrators.
const ORDINARY_TYPES = [...Object.values(CardPostType).filter((type) => type !== 'library'), 'task', 'volunteer']

/** The types of card that a person may create; "*" stands for all. */
export const creatableTypes = (person: UserRecord): string[] => (isSuperAdmin(person) ? ['*'] : (person.canCreate ?? ORDINARY_TYPES))

/** A credential stands for a road that the platform has laid: not for one that somebody makes for himself. */
export function leadsToCredential(road: CardRecord | undefined): boolean {
  const author = users.get(road?.author)
  return author !== undefined && creates(author, 'library')
}

export const creates = (person: UserRecord, type: string) => ['*', type].some((each) => creatableTypes(person).includes(each))

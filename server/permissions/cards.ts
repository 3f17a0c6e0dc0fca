import { CardPostType, type ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { getCardFacts } from 'qv-core/rules/cardFacts'
import { ensure } from '../errors'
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
import {
  areBlocked,
  areChildAndStranger,
  areMutuallyHidden,
  canActFor,
  canSpeakTo,
  hasBlocked,
  isHero,
  personAccess,
  profileLevel,
} from './people'
import { isRemovedFrom } from './removal'
import { type Access, isSuperAdmin, type Viewer } from './viewer'

// Who can view, edit and reply to posts and all other cards.

/** The card and all cards above it, nearest first. */
export function cardPath(card: CardRecord): CardRecord[] {
  const path: CardRecord[] = []
  for (let next: CardRecord | undefined = card; next && !path.includes(next); next = cards.get(next.parent)) path.push(next)
  return path
}

export function groupOfCard(card: CardRecord): GroupRecord | undefined {
  return groups.get(cards.get(card.shelf)?.group ?? card.group)
}

/**
 * A hero's roles give no access to anything that their guardian can't view. In a personal feed, a block suspends the roles that its owner gave
 * to the other person.
 */
function rolesAt(viewer: Viewer, path: CardRecord[]): CardRoleRecord[] {
  // This saves most lookups, because most people have no roles at all.
  const hasAnyRole = viewer && cardRoles.first({ user: viewer._id })
  const roles = hasAnyRole ? cardRoles.getAll(path.map((card) => pairId(card._id, viewer._id))) : []
  if (!viewer || roles.length === 0) return []
  const owner = feedOwner(path)
  if (owner && areBlocked(viewer, owner)) return []
  return isHero(viewer) && !canViewCard(users.get(viewer.guardian), path[0]!) ? [] : roles
}

const namesOf = (roles: CardRoleRecord[]) => roles.flatMap(({ role, customRoles }) => [role, ...(customRoles ?? [])])

/** The roles that a person has on a card, including those inherited from its parents. */
export const rolesHeldAt = (viewer: Viewer, card: CardRecord): string[] => namesOf(rolesAt(viewer, cardPath(card)))

const EDITING_ROLES = ['admin', 'manage']

/** Whether the viewer is a super admin, an admin of the group, or has an editing role on the card or one of its parents. */
const hasAdminRole = (viewer: Viewer, path: CardRecord[], group: GroupRecord | undefined) =>
  isSuperAdmin(viewer) ||
  (group !== undefined && isGroupAdmin(viewer, group)) ||
  rolesAt(viewer, path).some(({ role }) => EDITING_ROLES.includes(role))

/** Like `hasAdminRole`, for a single card. Being its author isn't enough. */
export const isCardAdmin = (viewer: Viewer, card: CardRecord) => hasAdminRole(viewer, cardPath(card), groupOfCard(card))

/** Whether the viewer wrote the card, or is an admin of the group in whose name it was posted. */
export function isAuthor(viewer: UserRecord, { author }: CardRecord): boolean {
  const group = groups.get(author)
  return author === viewer._id || (group !== undefined && isGroupAdmin(viewer, group))
}

/**
 * Whether the card is the viewer's own post, or a chapter of it. Other chapters and containers don't count, because they hold posts by
 * others.
 */
function isOwnPost(viewer: UserRecord, path: CardRecord[]): boolean {
  const post = path.findIndex(({ type }) => !getCardFacts(type).isContainer)
  return post >= 0 && path.slice(0, post + 1).every((card) => isAuthor(viewer, card))
}

/** Whether only its library closes a public group. People with a role in the library can then read it too. */
const isClosedByLibrary = ({ source }: Audience, group: GroupRecord) =>
  source?.type === 'library' && group.settings.protectionLevel === 'public'

/**
 * Whether the viewer still belongs to the group, or has a role on the card. A role in the library that contains the group isn't enough for
 * what the group has closed.
 */
function isInGroupOfCard(viewer: Viewer, path: CardRecord[], group: GroupRecord, audience = audienceOf(path[0]!, path, group)): boolean {
  if (isGroupMember(viewer, group)) return true
  const isOpen = audience.level === 'public' || isClosedByLibrary(audience, group)
  return rolesAt(viewer, isOpen ? path : path.filter(({ type }) => type !== 'library')).some(({ role }) => role !== 'none')
}

/** Whether the viewer may suggest edits. The card's own setting overrides the group's. */
export function canSuggestEdits(viewer: Viewer, card: CardRecord): boolean {
  const group = groupOfCard(card)
  const groupAllowsIt = group?.settings.canMembersSuggestEdits === true && isGroupMember(viewer, group)
  return viewer !== undefined && (card.canMembersSuggestEdits ?? groupAllowsIt)
}

/** Whether the viewer may change and delete the card. In a group, authors may as long as they belong to it. */
export function canEditCard(viewer: Viewer, card: CardRecord, path = cardPath(card), group = groupOfCard(card)): boolean {
  if (!viewer) return false
  if (hasAdminRole(viewer, path, group)) return true
  return group ? isOwnPost(viewer, path) && isInGroupOfCard(viewer, path, group) : isAuthor(viewer, card)
}

/**
 * Whether the viewer decides how a card is displayed and to whom. Authors only decide this outside of groups, and only in their own
 * containers, such as their feed.
 */
export function canManageCard(viewer: Viewer, card: CardRecord): boolean {
  if (!viewer) return false
  const path = cardPath(card)
  const group = groupOfCard(card)
  if (hasAdminRole(viewer, path, group)) return true
  const container = path.find(({ type }) => getCardFacts(type).isContainer) ?? card
  return !group && isAuthor(viewer, container)
}

/** Cards that hold data of a post, such as its tasks. They are created before the post, which then becomes their parent. */
export const POST_PART_TYPES = ['pledge', 'task', 'posting']

const isPartOfPost = ({ type }: CardRecord, above: CardRecord | undefined) =>
  POST_PART_TYPES.includes(type) && above !== undefined && !getCardFacts(above.type).isContainer

/** The post that displays the card: the card itself, unless it is part of a post. */
export function postOf(card: CardRecord): CardRecord {
  const above = cards.get(card.parent)
  return above && isPartOfPost(card, above) ? postOf(above) : card
}

const ownLevel = (card: CardRecord) => {
  const level = card.library_settings?.protectionLevel
  return level === 'unset' ? undefined : level
}

/**
 * Whether the card is a container, a form, or has a page of its own, such as a course. Others rely on these cards, so they stay visible
 * when their author is suspended.
 */
export function isStructural({ type }: CardRecord) {
  const { isContainer, page } = getCardFacts(type)
  return isContainer || page !== undefined || ['platform', 'formspec'].includes(type)
}

/** A post without a parent. Nobody has decided yet who may read it. */
const isUnattached = (card: CardRecord) => !card.parent && !isStructural(card)

/** Posts by a suspended author are only visible to people who can reactivate the account. */
function isBySuspendedAuthor(viewer: Viewer, card: CardRecord): boolean {
  const author = users.get(card.author)
  return author !== undefined && isSuspended(author) && !isStructural(card) && !card.isTemplate && !canActFor(viewer, author)
}

/** The owner of the personal feed that contains the card. The feed is as public as their profile. */
const feedOwner = (path: CardRecord[]) => users.get(path.find(({ url, author }) => url === feedUrl(author))?.author)

/** Who can read a card. */
export interface Audience {
  level: ViewPermission
  /** The nearest card or container with a protection level of its own. */
  source?: CardRecord
  /** The owner of the personal feed that contains the card, if their profile decides. */
  owner?: UserRecord
  /** If not empty, readers need one of these roles. */
  roles: readonly string[]
}

/**
 * The nearest card with a protection level decides, so a private group can have a public page. A secret group can't, and a public library
 * doesn't open the closed groups in it. Parts of a post are always as public as the post itself.
 */
export function audienceOf(card: CardRecord, path = cardPath(card), group = groupOfCard(card)): Audience {
  const postPath = path.slice(path.findIndex((each, at) => !isPartOfPost(each, path[at + 1])))
  if (isUnattached(postPath[0])) return { level: 'secret', roles: [] }
  const source = postPath.find((each) => ownLevel(each) && !(group && each.type === 'library' && ownLevel(each) === 'public'))
  const own = { source, roles: source?.library_settings?.accessRoleWhitelist ?? [] }
  const level = source && ownLevel(source)
  if (group) {
    const groupLevel = group.settings.protectionLevel ?? 'secret'
    return { ...own, level: groupLevel === 'secret' ? groupLevel : (level ?? groupLevel) }
  }
  const owner = level ? undefined : feedOwner(postPath)
  return { ...own, owner, level: level ?? profileLevel(owner) ?? 'public' }
}

/** A key that is equal for cards with the same audience. */
export function audienceKey(card: CardRecord): string {
  const audience = audienceOf(card)
  const { level, source, owner, roles } = audience
  const group = groupOfCard(card)
  return level === 'public' ? level : [level, (group ?? source ?? owner)?._id, group && isClosedByLibrary(audience, group), ...roles].join()
}

const isContainer = ({ type }: CardRecord) => getCardFacts(type).isContainer === true

/** Whether a container shows or hides the names of authors. If undefined, each author decides. */
export const showsAuthors = (container: CardRecord | undefined) => container?.library_settings?.displaySocialHeaders ?? undefined

/** Whether the author's name is hidden from readers. */
export function hasHiddenAuthor(card: CardRecord): boolean {
  const above = cards.get(card.parent)
  if (card.isAnonymous || !above) return card.isAnonymous === true
  // Parts of a post, and chapters inside it, would reveal the post's author.
  return isContainer(above) && !isContainer(card) ? showsAuthors(above) === false : hasHiddenAuthor(above)
}

/**
 * Whether the author writes as an admin of the group or of the platform's content. Their own feed or quest doesn't count, nor do roles in
 * posts by ordinary members, who can give them to anybody.
 */
function speaksOfficially(author: UserRecord, path: CardRecord[], group: GroupRecord | undefined) {
  if (group) return hasAdminRole(author, path, group)
  const official = path.filter((card, at) => earnsCredential(card) || path.slice(at).every(isContainer))
  return earnsCredential(path.at(-1)) && hasAdminRole(author, official, group)
}

/**
 * Whether a block or child safety hides the card because of its author. Chapters are hidden together with the post or personal feed that
 * contains them. Admins of the card still see it.
 */
function isHiddenWithAuthor(viewer: Viewer, card: CardRecord, path: CardRecord[], group: GroupRecord | undefined): boolean {
  const author = users.get(path.find((each) => !isContainer(each) || each.url === feedUrl(each.author))?.author)
  if (!author || !areMutuallyHidden(viewer, author) || hasAdminRole(viewer, path, group)) return false
  // Heroes can read admins, also a teacher who has blocked their guardian, but nobody whom their guardian has blocked.
  if (viewer && isHero(viewer)) return hasBlocked(viewer, author) || !speaksOfficially(author, path, group)
  // Anonymous posts can address or mention a child. Between adults, hiding them would reveal who wrote them.
  return areChildAndStranger(viewer, author) || (!hasHiddenAuthor(card) && !canActFor(viewer, author))
}

/** Whether the card is below a posting for which the viewer wasn't accepted. */
const needsAcceptedApplication = (viewer: Viewer, [, ...above]: CardRecord[]) =>
  above.some((each) => each.type === 'posting' && applicationOf(viewer, each)?.status !== 'ACCEPTED')

export function cardAccess(viewer: Viewer, card: CardRecord): Access {
  if (card.thread) return isParticipant(viewer, card.thread) ? 'full' : 'none'
  const path = cardPath(card)
  const group = groupOfCard(card)
  if (needsAcceptedApplication(viewer, path) && !canEditCard(viewer, card, path, group)) return 'none'
  if (isBySuspendedAuthor(viewer, card) || isHiddenWithAuthor(viewer, card, path, group)) return 'none'
  const audience = audienceOf(card, path, group)
  const { level, owner, roles: requiredRoles } = audience
  if (level === 'public') return 'full'
  if (canEditCard(viewer, card, path, group)) return 'full'
  if (owner) return personAccess(viewer, owner)

  const heldRoles = namesOf(rolesAt(viewer, path).filter(({ role }) => role !== 'none'))
  const isReader = group ? isInGroupOfCard(viewer, path, group, audience) : heldRoles.length > 0
  if (isReader && (requiredRoles.length === 0 || ['view', ...heldRoles].some((role) => requiredRoles.includes(role)))) return 'full'
  return level === 'private' ? 'preview' : 'none'
}

export const canViewCard = (viewer: Viewer, card: CardRecord) => cardAccess(viewer, card) === 'full'

/** Whether lists and search results may include the card. */
export function canFindCard(viewer: Viewer, card: CardRecord): boolean {
  const author = isContainer(card) ? undefined : users.get(card.author)
  return !(author && isSuspended(author)) && canViewCard(viewer, card)
}

/** Whether feeds may show the card. Heroes only get posts from people who may contact them, and from their closed groups. */
export function canBeNewsFor(viewer: Viewer, card: CardRecord): boolean {
  if (!viewer || !isHero(viewer) || !card.author) return true
  const group = groupOfCard(card)
  return canSpeakTo(users.get(card.author), viewer) || (group !== undefined && needsApproval(group))
}

/**
 * Whether the viewer may reply to the person on this card. To reply to a hero, they have to be allowed to contact them, or both have to
 * belong to the same closed group.
 */
export function canReplyTo(viewer: Viewer, person: UserRecord, card: CardRecord): boolean {
  const group = groupOfCard(card)
  const isInClosedGroup = group !== undefined && needsApproval(group) && isGroupMember(viewer, group)
  return canSpeakTo(viewer, person) || (isInClosedGroup && !areMutuallyHidden(viewer, person))
}

/** Throws if the user was removed from the card's group. To be called before they comment on a card, vote, apply and so on. */
export function ensureCanRespond(user: UserRecord, card: CardRecord) {
  const group = groupOfCard(card)
  ensure(!group || !isRemovedFrom(user, group), 'An administrator has removed you from this group. To take part, ask to join again.')
}

export function canPostIn(viewer: Viewer, card: CardRecord): boolean {
  if (!viewer || !canViewCard(viewer, card)) return false
  if (canEditCard(viewer, card)) return true
  // A card below a post is a reply to its author.
  const author = isContainer(card) ? undefined : users.get(card.author)
  if (author && !canReplyTo(viewer, author, card)) return false
  const group = groupOfCard(card)
  const settings = card.library_settings
  if (settings?.allowPostbox) return !group || isGroupMember(viewer, group)
  const allowedRoles = settings?.postboxRoleWhiteList ?? []
  return rolesHeldAt(viewer, card).some((each) => allowedRoles.includes(each))
}

// Only super admins create libraries and platform cards.
const ORDINARY_TYPES = [...Object.values(CardPostType).filter((type) => type !== 'library'), 'task', 'volunteer']

/** The card types that a person may create. "*" means all. */
export const creatableTypes = (person: UserRecord): string[] => (isSuperAdmin(person) ? ['*'] : (person.canCreate ?? ORDINARY_TYPES))

/** Whether players of the road earn a credential. Its author must be allowed to create libraries, so that not everybody can award one. */
export function earnsCredential(road: CardRecord | undefined): boolean {
  const author = users.get(road?.author)
  return author !== undefined && canCreate(author, 'library')
}

export const canCreate = (person: UserRecord, type: string) => ['*', type].some((each) => creatableTypes(person).includes(each))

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
  pair,
  type UserRecord,
  users,
} from '../records'
import { takesPart } from './conversations'
import { administersGroup, belongsToGroup } from './groups'
import { isHero, personSight, profileLevel } from './people'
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
  const roles = viewer ? cardRoles.getAll(path.map((card) => pair(card._id, viewer._id))) : []
  return roles.length > 0 && isHero(viewer) && !seesCard(users.get(viewer?.guardian), path[0]!) ? [] : roles
}

const EDITING_ROLES = ['admin', 'manage']

/** Looks after the card by an office: on the platform, in its group, or at the card and what it lies in. */
const hasOffice = (viewer: Viewer, path: CardRecord[], group: GroupRecord | undefined) =>
  isSuperAdmin(viewer) ||
  (group !== undefined && administersGroup(viewer, group)) ||
  rolesAt(viewer, path).some(({ role }) => EDITING_ROLES.includes(role))

/** It was written by the viewer, or by a group for which he speaks. */
function isAuthor(viewer: UserRecord, { author }: CardRecord): boolean {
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

const ownLevel = (card: CardRecord) => {
  const level = card.library_settings?.protectionLevel
  return level === 'unset' ? undefined : level
}

/** A post that lies nowhere, so that nobody has decided yet who may read it. Places, forms and what has its own page may lie alone. */
function isLoose({ parent, type }: CardRecord) {
  const { isContainer, page } = getCardFacts(type)
  return !parent && !isContainer && !page && !['platform', 'formspec'].includes(type)
}

/** Whose own feed the card lies in. What is posted there is as open as his profile. */
const feedOwner = (path: CardRecord[]) => users.get(path.find(({ url, author }) => url === feedUrlOf(author))?.author)

/** How far a card is open: the nearest card with a level of its own decides, so that a private group can have a public page; a secret one can't. */
export function levelOf(card: CardRecord, path = cardPath(card), group = groupOfCard(card)): ViewPermission {
  if (isLoose(card)) return 'secret'
  const groupLevel = group && (group.settings.protectionLevel ?? 'secret')
  if (groupLevel === 'secret') return groupLevel
  return path.map(ownLevel).find(Boolean) ?? groupLevel ?? profileLevel(feedOwner(path)) ?? 'public'
}

const rolesWanted = (path: CardRecord[]) => path.find(ownLevel)?.library_settings?.accessRoleWhitelist ?? []

/** Names the circle that reads a card. */
export function readersOf(card: CardRecord): string {
  const level = levelOf(card)
  return level === 'public' ? level : [level, groupOfCard(card)?._id, ...rolesWanted(cardPath(card))].join()
}

/** What lies below a posting is the work of those who got the place. */
const isWorkOfOthers = (viewer: Viewer, [, ...above]: CardRecord[]) =>
  above.some((each) => each.type === 'posting' && applicationOf(viewer, each)?.status !== 'ACCEPTED')

export function cardSight(viewer: Viewer, card: CardRecord): Sight {
  if (card.thread) return takesPart(viewer, card.thread) ? 'whole' : 'nothing'
  const path = cardPath(card)
  const group = groupOfCard(card)
  if (isWorkOfOthers(viewer, path) && !editsCard(viewer, card, path, group)) return 'nothing'
  const level = levelOf(card, path, group)
  if (level === 'public') return 'whole'
  if (editsCard(viewer, card, path, group)) return 'whole'
  const owner = path.some(ownLevel) ? undefined : feedOwner(path)
  if (owner) return personSight(viewer, owner) === 'whole' ? 'whole' : 'head'

  const roles = rolesAt(viewer, path).filter(({ role }) => role !== 'none')
  const held = roles.flatMap(({ role, customRoles }) => [role, ...(customRoles ?? [])])
  if (roles.length > 0 || (group && belongsToGroup(viewer, group))) held.push('view')
  const wanted = rolesWanted(path)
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

/** A credential stands for a road that the platform has laid: not for one that somebody makes for himself. */
export function leadsToCredential(road: CardRecord | undefined): boolean {
  const author = users.get(road?.author)
  return author !== undefined && creates(author, 'library')
}

export const creates = (person: UserRecord, type: string) => ['*', type].some((each) => creatableTypes(person).includes(each))

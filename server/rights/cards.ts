import { CardPostType, type ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { type CardRecord, type CardRoleRecord, cardRoles, cards, type GroupRecord, groups, pair, type UserRecord } from '../records'
import { takesPart } from './conversations'
import { administersGroup, belongsToGroup } from './groups'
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

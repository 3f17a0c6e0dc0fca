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

/** Whether a list or a search may name the group. */
export function findsGroup(viewer: Viewer, group: GroupRecord): boolean {
  const level = group.settings.protectionLevel
  return level === 'public' || level === 'private' || belongsToGroup(viewer, group) || standingIn(viewer, group) === 'invited'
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
  const group = groupOfCard(card)
  return (
    (group !== undefined && administersGroup(viewer, group)) ||
    rolesAt(viewer, cardPath(card)).some(({ role }) => EDITING_ROLES.includes(role))
  )
}

const levelOf = (card: CardRecord) => {
  const level = card.protectionLevel ?? card.library_settings?.protectionLevel
  return level === 'unset' ? undefined : level
}

export function cardSight(viewer: Viewer, card: CardRecord): Sight {
  const path = cardPath(card)
  const group = groupOfCard(card)
  // The nearest card with a level of its own decides, so that a private group can have a public page; a secret one can't.
  const own = path.map(levelOf).find(Boolean)
  const groupLevel = group && (group.settings.protectionLevel ?? 'secret')
  const level = own === 'public' && groupLevel === 'secret' ? groupLevel : (own ?? groupLevel)
  if (level === undefined || level === 'public') return 'whole'
  if (editsCard(viewer, card)) return 'whole'

  const roles = rolesAt(viewer, path).filter(({ role }) => role !== 'none')
  const held = roles.flatMap(({ role, customRoles }) => [role, ...(customRoles ?? [])])
  if (roles.length > 0 || (group && belongsToGroup(viewer, group))) held.push('view')
  const wanted = path.find(levelOf)?.library_settings?.accessRoleWhitelist ?? []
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

// People

/** May read and change what a person tells only a few: address, phone, codes, cards of payment. */
export const actsFor = (viewer: Viewer, person: UserRecord) =>
  viewer !== undefined && (viewer._id === person._id || person.guardian === viewer._id || isSuperAdmin(viewer))

/** Administrators reach the members of their groups. */
export function readsContact(viewer: Viewer, person: UserRecord): boolean {
  if (actsFor(viewer, person)) return true
  if (!viewer) return false
  return memberships
    .list({ user: viewer._id, standing: 'admin' })
    .some(({ group }) => ['admin', 'member'].includes(memberships.get(pair(group, person._id))?.standing ?? ''))
}

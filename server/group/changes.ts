import type { GroupSettingsInput, NewGroupInput, UpdateGroupInput } from 'qv-core/graphql/generated/schemaTypes'
import { removeCard } from '../card/tree'
import { closeShop } from '../commerce/closeShop'
import { setProducts } from '../commerce/products'
import { syncGroupChats } from '../conversation/groupChats'
import { removeChatsOf } from '../conversation/removal'
import { demandDistinctIds } from '../customField'
import { publish } from '../events'
import { freeWord } from '../freeWord'
import { notify } from '../notification/notify'
import { changedProfile } from '../people/changedProfile'
import { presentOnly } from '../presentOnly'
import { cards, type GroupRecord, groups, memberships, type UserRecord } from '../records'
import { demand } from '../refusal'
import { newId } from '../store/collection'
import { storedSession } from '../timeAndPlace'
import { codeFrom, groupByCode } from './joining'
import { emailInvites } from './mailedInvitations'
import { addShelf, shelfFace } from './shelf'
import { isInside, moveActiveGroup, setStanding } from './standing'

export const isFreeGroupName = (username: string) => !groups.first({ username: username.trim().toLowerCase() })

/** The settings with what was sent; a missing member stays as it is. */
function changedSettings(group: GroupRecord, sent: GroupSettingsInput | null | undefined): GroupRecord['settings'] {
  const { shortCode, ...rest } = presentOnly<GroupRecord['settings']>(sent ?? {})
  const code = shortCode === undefined ? undefined : codeFrom(shortCode)
  const owner = code && groupByCode(code)
  demand(!owner || owner._id === group._id, 'This code is taken. Please choose another one.')
  demand(!code || /^\S{2,15}$/.test(code), 'A code has 2 to 15 letters and digits.')
  demandDistinctIds(rest.customSignupFields)
  const given = Object.entries({ ...rest, shortCode: code }).filter(([, value]) => value !== undefined)
  return { ...group.settings, ...Object.fromEntries(given) }
}

type Sent = Omit<UpdateGroupInput, '_id' | 'username'>

/** An event is called like its group, wherever that was renamed. */
function changedEvent({ eventOverviewDetails: before }: GroupRecord, { name: title, eventOverviewDetails: event }: Sent) {
  return storedSession(title && before ? { title, ...event } : event, before)
}

function change(user: UserRecord, group: GroupRecord, sent: Sent): GroupRecord {
  const { name: full_name, summary: short_bio, picture, coverPhoto, country, products } = sent
  const changed = groups.update(group._id, {
    subtype: sent.subtype,
    isTemplate: sent.isTemplate,
    profile: changedProfile(group, { full_name, short_bio, picture, coverPhoto, country }),
    settings: changedSettings(group, sent.settings),
    whitelabelVerbage: sent.whitelabelVerbage,
    eventOverviewDetails: changedEvent(group, sent),
    timeAndPlaceSettings: sent.timeAndPlaceSettings?.flatMap((session) => storedSession(session) ?? []),
  })
  if (products) setProducts(user, changed, products)
  return changed
}

export type NewGroup = Omit<NewGroupInput, 'templateId' | 'parentId'> & { _id?: string }

/** A new group with its shelf and dashboards. Who makes it administers it. */
export function makeGroup(
  user: UserRecord,
  { _id = newId(), ...input }: NewGroup,
  parent?: GroupRecord,
  template?: GroupRecord,
): GroupRecord {
  demand(input.name.trim(), 'The group needs a name.')
  const now = Date.now()
  const blank = groups.insert({
    _id,
    username: freeWord(input.username || input.name, 'group', isFreeGroupName),
    subtype: template?.subtype ?? 'general',
    parentGroup: parent?._id ?? null,
    fromTemplate: template?._id ?? null,
    profile: { picture: template?.profile.picture, coverPhoto: template?.profile.coverPhoto },
    // Nobody finds a group before somebody has decided who may.
    settings: { ...template?.settings, shortCode: null, formSpecUrl: null, protectionLevel: 'secret' },
    shelf: null,
    created: now,
    active: now,
  })
  const group = addShelf(user, change(user, blank, input), template)
  setStanding(group, user._id, 'admin')
  return groups.get(group._id)!
}

export function updateGroup(user: UserRecord, group: GroupRecord, { _id, username, ...sent }: UpdateGroupInput): GroupRecord {
  const wanted = username?.trim()
  if (wanted && wanted.toLowerCase() !== group.username.toLowerCase()) {
    demand(isFreeGroupName(wanted), 'This name is taken. Please choose another one.')
    groups.update(_id, { username: wanted })
  }
  const changed = change(user, group, sent)
  if (changed.shelf) cards.update(changed.shelf, shelfFace(changed))
  syncGroupChats(changed)
  return changed
}

/** Deletes a group with its shelf, and tells its people. The groups below it move up. */
export function removeGroup(actor: UserRecord, group: GroupRecord) {
  removeChatsOf(group)
  closeShop(group)
  const people = memberships.list({ group: group._id })
  const members = people.filter(({ standing }) => isInside(standing))
  notify(
    'DELETE',
    members.map(({ user }) => user),
    { actor, group },
  )
  memberships.removeWhere({ group: group._id })
  for (const { user } of people) moveActiveGroup(user, group, false)
  emailInvites.removeWhere({ group: group._id })
  for (const { _id } of groups.list({ parentGroup: group._id })) groups.update(_id, { parentGroup: group.parentGroup ?? null })
  const shelf = cards.get(group.shelf)
  if (shelf) removeCard(shelf)
  groups.remove(group._id)
  for (const { user } of people) publish('groupMembershipUpdated', { groupId: group._id, userId: user })
}

import type { GroupSettingsInput, NewGroupInput, UpdateGroupInput } from 'qv-core/graphql/generated/schemaTypes'
import { removeCard } from '../card/tree'
import { callOff } from '../commerce/buyerLetters'
import { closeShop } from '../commerce/closeShop'
import { setProducts } from '../commerce/products'
import { syncGroupChats } from '../conversation/groupChats'
import { removeChatsOf } from '../conversation/removal'
import { demandDistinctIds } from '../customField'
import { forMany } from '../errands'
import { publish } from '../events'
import { freeWord } from '../freeWord'
import { type Formerly, forgetWriters, laidOver } from '../laidOver'
import { notify } from '../notification/notify'
import { changedProfile } from '../people/changedProfile'
import { presentOnly } from '../presentOnly'
import { cards, type GroupRecord, groups, memberships, pair, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { needsApproval } from '../rights'
import { newId, withIds } from '../store/collection'
import { storedSession } from '../timeAndPlace'
import { emailInvites } from './emailInvite'
import { groupCancellationEmail, notifyGuestsOfMove } from './eventNotifications'
import { codeFrom, holderOfCode, letInWaiting } from './joining'
import { addShelf, shelfFace } from './shelf'
import { demandSpeakers } from './speakers'
import { isInside, moveActiveGroup, setStanding } from './standing'

export const isFreeGroupName = (username: string) => !groups.first({ username: username.trim().toLowerCase() })

type Sent = Omit<UpdateGroupInput, '_id' | 'username'>

/** The settings with what was sent; a missing member stays as it is. */
function settingsWith({ settings }: GroupRecord, sent: GroupSettingsInput | null | undefined): GroupRecord['settings'] {
  const { shortCode, ...rest } = presentOnly<GroupRecord['settings']>(sent ?? {})
  // "Private" means that strangers ask first, until somebody wants it otherwise.
  if (rest.protectionLevel === 'private' && settings.protectionLevel !== 'private') rest.approvalRequired ??= true
  const given = Object.entries({ ...rest, shortCode: shortCode === undefined ? undefined : codeFrom(shortCode) })
  return { ...settings, ...Object.fromEntries(given.filter(([, value]) => value !== undefined)) }
}

/** An event is called like its group, wherever that was renamed. */
function eventWith({ eventOverviewDetails: before }: GroupRecord, { name: title, eventOverviewDetails: event }: Sent) {
  return storedSession(title && before ? { title, ...event } : event, before)
}

/** The members of a group that an input changes, as they are stored. */
function changesFrom(group: GroupRecord, sent: Sent): Partial<GroupRecord> {
  const { name: full_name, summary: short_bio, picture, coverPhoto, country } = sent
  return {
    subtype: sent.subtype,
    isTemplate: sent.isTemplate,
    profile: changedProfile(group, { full_name, short_bio, picture, coverPhoto, country }),
    settings: settingsWith(group, sent.settings),
    whitelabelVerbage: sent.whitelabelVerbage,
    eventOverviewDetails: eventWith(group, sent),
    timeAndPlaceSettings: withIds(sent.timeAndPlaceSettings?.flatMap((session) => storedSession(session) ?? [])),
  }
}

/** What was sound when it was stored isn't asked again. */
function demandSound({ _id, settings }: GroupRecord, { shortCode, customSignupFields }: GroupRecord['settings']) {
  const code = shortCode !== settings.shortCode && shortCode
  const owner = code && holderOfCode(code)
  demand(!owner || owner._id === _id, 'This code is taken. Please choose another one.')
  demand(!code || /^\S{2,15}$/.test(code), 'A code has 2 to 15 characters and no spaces.')
  if (customSignupFields !== settings.customSignupFields) demandDistinctIds(customSignupFields)
}

function write(user: UserRecord, group: GroupRecord, changes: Partial<GroupRecord>): GroupRecord {
  if (changes.settings) demandSound(group, changes.settings)
  demandSpeakers(user, changes, group)
  return groups.update(group._id, { ...changes, openCode: needsApproval(group) ? undefined : group.settings.shortCode })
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
  const described = write(user, blank, changesFrom(blank, input))
  if (input.products) setProducts(user, described, input.products)
  const group = addShelf(user, described, template)
  setStanding(group, user._id, 'admin')
  return groups.get(group._id)!
}

export function updateGroup(
  user: UserRecord,
  group: GroupRecord,
  { _id, username, ...sent }: UpdateGroupInput,
  { before, seen }: Formerly<UpdateGroupInput>,
): GroupRecord {
  const wanted = username?.trim()
  if (wanted && wanted.toLowerCase() !== group.username.toLowerCase()) {
    demand(isFreeGroupName(wanted), 'This name is taken. Please choose another one.')
    groups.update(_id, { username: wanted })
  }
  const store = (input: Sent) => changesFrom(group, input)
  const changed = write(user, group, laidOver(group, { user, input: sent, store, before, seen }))
  if (sent.products) setProducts(user, changed, sent.products, { before: before?.products, seen })
  if (changed.shelf) cards.update(changed.shelf, shelfFace(changed))
  syncGroupChats(changed)
  letInWaiting(user, changed)
  notifyGuestsOfMove(user, group, changed)
  return changed
}

const dismiss = forMany('groupDeleted', ({ actorId, group }: { actorId: string; group: GroupRecord }, user) => {
  const _id = pair(group._id, user)
  const [actor, person] = [users.get(actorId), users.get(user)]
  const standing = memberships.get(_id)?.standing
  const mail = actor && person && groupCancellationEmail(group, actor, person)
  if (isInside(standing) || (mail && standing === 'interested')) notify('DELETE', [user], { actor, group }, mail)
  memberships.remove(_id)
  moveActiveGroup(user, group, false)
  publish('groupMembershipUpdated', { groupId: group._id, userId: user })
})

/** Deletes a group with its shelf, and tells its people. The groups below it move up. */
export function removeGroup(actor: UserRecord, group: GroupRecord) {
  removeChatsOf(group)
  callOff(actor, group)
  closeShop(group)
  emailInvites.removeWhere({ group: group._id })
  for (const { _id } of groups.list({ parentGroup: group._id })) groups.update(_id, { parentGroup: group.parentGroup ?? null })
  const shelf = cards.get(group.shelf)
  if (shelf) removeCard(shelf)
  forgetWriters(group)
  groups.remove(group._id)
  const people = memberships.list({ group: group._id }).map(({ user }) => user)
  // Whoever deletes it finds himself elsewhere at once.
  dismiss({ actorId: actor._id, group }, [...new Set([actor._id, ...people])])
}

import type { GroupSettingsInput, NewGroupInput, UpdateGroupInput } from 'qv-core/graphql/generated/schemaTypes'
import { mergeRecord } from 'qv-core/rules/merge/mergeRecords'
import { publish } from '../api/events'
import { marks, setMark } from '../card/marks'
import { removeCard } from '../card/tree'
import { sendCancellation } from '../commerce/buyerEmails'
import { closeShop } from '../commerce/closeShop'
import { setProducts } from '../commerce/products'
import { syncGroupChats } from '../conversation/groupChats'
import { removeChatsOf } from '../conversation/removal'
import { ensure } from '../errors'
import { toStoredSession } from '../event/sessions'
import { ensureSpeakersAllowed } from '../event/speakers'
import { type EditBase, mergeEdits, removeWriters } from '../input/mergeEdits'
import { uniqueSlug } from '../input/uniqueSlug'
import { withoutNulls } from '../input/withoutNulls'
import { notify } from '../notification/notify'
import { ensureDistinctIds } from '../people/customFields'
import { mergeProfile } from '../people/mergeProfile'
import { needsApproval, usedCodes } from '../permissions'
import { defineJob } from '../scheduling/backgroundJobs'
import { newId, withIds } from '../store/collection'
import { cards, type GroupRecord, groups, memberships, pairId, type UserRecord, users } from '../store/records'
import { emailInvites } from './emailInviteRecords'
import { groupCancellationEmail, notifyGuestsOfCancellation, notifyGuestsOfMove } from './eventNotifications'
import { approveWaiting, findByCode, normalizeCode } from './joining'
import { addShelf, shelfAppearance } from './shelf'
import { isMemberOrAdmin, setStanding, updateActiveGroup } from './standing'

export const isGroupNameAvailable = (username: string) => !groups.first({ username: username.trim().toLowerCase() })

type GroupInput = Omit<UpdateGroupInput, '_id' | 'username'>

/** The settings after an update. Settings that weren't sent stay as they are. */
function settingsWith({ settings }: GroupRecord, input: GroupSettingsInput | null | undefined): GroupRecord['settings'] {
  const { shortCode, ...rest } = withoutNulls<GroupRecord['settings']>(input ?? {})
  // Private groups require approval by default.
  if (rest.protectionLevel === 'private' && settings.protectionLevel !== 'private') rest.approvalRequired ??= true
  const sentSettings = Object.entries({ ...rest, shortCode: shortCode === undefined ? undefined : normalizeCode(shortCode) })
  return { ...settings, ...Object.fromEntries(sentSettings.filter(([, value]) => value !== undefined)) }
}

/** The event after an update. Its title is the name of the group. */
function eventWith({ eventOverviewDetails: before }: GroupRecord, { name: title, eventOverviewDetails: event }: GroupInput) {
  return toStoredSession(title && before ? { title, ...event } : event, before)
}

/** The fields of the record that the input changes. */
function changesFrom(group: GroupRecord, input: GroupInput): Partial<GroupRecord> {
  const { name: full_name, summary: short_bio, picture, coverPhoto, country } = input
  return {
    subtype: input.subtype,
    isTemplate: input.isTemplate,
    profile: mergeProfile(group, { full_name, short_bio, picture, coverPhoto, country }),
    settings: settingsWith(group, input.settings),
    whitelabelVerbage: input.whitelabelVerbage,
    eventOverviewDetails: eventWith(group, input),
    timeAndPlaceSettings: withIds(input.timeAndPlaceSettings?.flatMap((session) => toStoredSession(session) ?? [])),
  }
}

/** Only checks settings that change, because those from earlier releases may break the current rules. */
function ensureValidSettings({ _id, settings }: GroupRecord, { shortCode, customSignupFields }: GroupRecord['settings']) {
  const code = shortCode !== settings.shortCode && shortCode
  const owner = code && findByCode(code)
  ensure(!owner || owner._id === _id, 'This code is taken. Please choose another one.')
  ensure(!code || /^\S{2,15}$/.test(code), 'A code has 2 to 15 characters and no spaces.')
  if (customSignupFields !== settings.customSignupFields) ensureDistinctIds(customSignupFields)
}

function saveGroup(user: UserRecord, group: GroupRecord, changes: Partial<GroupRecord>): GroupRecord {
  if (changes.settings) ensureValidSettings(group, changes.settings)
  ensureSpeakersAllowed(user, changes, group)
  const openCode = needsApproval(group) ? undefined : group.settings.shortCode
  const isCodeReplaced = changes.settings && changes.settings.shortCode !== group.settings.shortCode
  return groups.update(group._id, { ...changes, openCode, compromisedCodes: isCodeReplaced ? usedCodes(group) : undefined })
}

export type NewGroup = Omit<NewGroupInput, 'templateId' | 'parentId'> & { _id?: string }

/** Creates a group with its shelf and dashboards. The user becomes its admin. */
export function createGroup(
  user: UserRecord,
  { _id = newId(), ...input }: NewGroup,
  parent?: GroupRecord,
  template?: GroupRecord,
): GroupRecord {
  ensure(input.name.trim(), 'The group needs a name.')
  const now = Date.now()
  const emptyGroup = groups.insert({
    _id,
    username: uniqueSlug(input.username || input.name, 'group', isGroupNameAvailable),
    subtype: template?.subtype ?? 'general',
    parentGroup: parent?._id ?? null,
    fromTemplate: template?._id ?? null,
    profile: { picture: template?.profile.picture, coverPhoto: template?.profile.coverPhoto },
    // Nobody should find the group before its protection level is set.
    settings: { ...template?.settings, shortCode: null, formSpecUrl: null, protectionLevel: 'secret' },
    shelf: null,
    created: now,
    active: now,
  })
  const namedGroup = saveGroup(user, emptyGroup, changesFrom(emptyGroup, input))
  if (input.products) setProducts(user, namedGroup, input.products)
  const group = addShelf(user, namedGroup, template)
  setStanding(group, user._id, 'admin')
  return groups.get(group._id)!
}

export function updateGroup(
  user: UserRecord,
  group: GroupRecord,
  { _id, username, ...sent }: UpdateGroupInput,
  { before, seen }: EditBase<UpdateGroupInput>,
): GroupRecord {
  const newUsername = username?.trim()
  if (newUsername && newUsername.toLowerCase() !== group.username.toLowerCase()) {
    ensure(isGroupNameAvailable(newUsername), 'This name is taken. Please choose another one.')
    groups.update(_id, { username: newUsername })
  }
  const store = (input: GroupInput) => changesFrom(group, input)
  const changed = saveGroup(user, group, mergeEdits(group, { user, input: sent, store, before, seen }))
  if (sent.products) setProducts(user, changed, sent.products, { before: before?.products, seen })
  const shelf = cards.get(changed.shelf)
  if (shelf) cards.update(shelf._id, mergeRecord(shelfAppearance(group), shelfAppearance(changed), shelf))
  syncGroupChats(changed)
  approveWaiting(user, changed)
  notifyGuestsOfMove(user, group, changed)
  return changed
}

const notifyOfDeletion = defineJob('groupDeleted', ({ actorId, group }: { actorId: string; group: GroupRecord }, user) => {
  const _id = pairId(group._id, user)
  const [actor, person] = [users.get(actorId), users.get(user)]
  const standing = memberships.get(_id)?.standing
  const mail = actor && person && groupCancellationEmail(group, actor, person)
  if (isMemberOrAdmin(standing) || (mail && standing === 'interested')) notify('DELETE', [user], { actor, group }, mail)
  memberships.remove(_id)
  updateActiveGroup(user, group, false)
  publish('groupMembershipUpdated', { groupId: group._id, userId: user })
})

/** Deletes a group with its shelf and the cards that announce it, and notifies its members. Its subgroups move up to its parent. */
export function removeGroup(actor: UserRecord, group: GroupRecord) {
  removeChatsOf(group)
  sendCancellation(actor, group)
  closeShop(group)
  emailInvites.removeWhere({ group: group._id })
  for (const { _id } of groups.list({ parentGroup: group._id })) {
    groups.update(_id, { parentGroup: group.parentGroup ?? null })
    // People who were removed from the group still need approval in its subgroups.
    for (const { user, email } of marks.list({ kind: 'putOut', target: group._id })) setMark('putOut', user, _id, true, { email })
  }
  const shelf = cards.get(group.shelf)
  if (shelf) {
    notifyGuestsOfCancellation(actor, shelf)
    removeCard(shelf)
  }
  for (const card of cards.list({ type: 'group' })) if (card.aliases?.some(({ url }) => url === group._id)) removeCard(card)
  removeWriters(group)
  groups.remove(group._id)
  const people = memberships.list({ group: group._id }).map(({ user }) => user)
  // The job handles its first recipients before the mutation returns. The actor is among them, so that they have a new active group by
  // then.
  notifyOfDeletion({ actorId: actor._id, group }, [...new Set([actor._id, ...people])])
}

import { getCardTypesWith } from 'qv-core/rules/cardFacts'
import { type AllFields, type Context, fromRecord } from '../api/context'
import { findCard, findCards, newsSetting, redactCard, visibleCards } from '../card/card'
import { feedPage } from '../card/children'
import { hasMark } from '../card/marks'
import { saleStatusOf } from '../commerce/saleStatus'
import { chatFor } from '../conversation/groupChats'
import {
  admission,
  canFindCard,
  canFindGroup,
  canViewCard,
  canViewMembers,
  groupAccess,
  groupsAbove,
  isCodeCompromised,
  isGroupAdmin,
  isGroupMember,
  keysOf,
  needsApproval,
  type OpenedGroup,
  PROFILE_FIELDS,
  PUBLIC_GROUP_FIELDS,
  pickFields,
  SETTINGS_FIELDS,
  SETTINGS_VISIBILITY,
  standingIn,
  type Viewer,
  visibleGroup,
  visiblePeopleAt,
  withVisibleEvent,
} from '../permissions'
import { countVisible } from '../permissions/countVisible'
import { pageOf } from '../store/collection'
import {
  type CardRecord,
  cards,
  type GroupRecord,
  groups,
  type MembershipRecord,
  memberships,
  pairId,
  type Standing,
  users,
} from '../store/records'
import { daysAgo } from '../store/timestamp'
import { isInvitedByEmail, openEmailInvites } from './emailInvitations'
import { groupActions } from './groupActions'
import { groupOrder, lastActiveIn } from './lists'
import { removalNotice } from './readmission'
import { bookOf, dashboardOf } from './shelf'
import { fieldSetsFor } from './signupFields'

const EMPTY_PAGE = { hasMore: false, results: [] }

/** Whether the viewer may read what new members need, such as the signup questions. */
const canJoin = (viewer: Viewer, group: OpenedGroup) => group.openedBy !== undefined || canFindGroup(viewer, group)

/** The group's profile. Viewers who can't find the group only get its public fields. */
function profileOf(viewer: Viewer, group: OpenedGroup) {
  const { customFields } = group.profile
  return canFindGroup(viewer, group)
    ? { ...pickFields(PROFILE_FIELDS.acquaintances, group.profile), customFields }
    : pickFields(PROFILE_FIELDS.everybody, group.profile)
}

/**
 * Whether the viewer joined without approval. Such members don't get the invite code: with it, they could leave the closed group and come
 * back as approved members.
 */
const joinedWithoutApproval = (viewer: Viewer, group: OpenedGroup) =>
  needsApproval(group) && memberships.get(pairId(group._id, viewer?._id ?? ''))?.walkedIn === true

function settingsFor(viewer: Viewer, group: OpenedGroup) {
  const isInside = groupAccess(viewer, group) === 'full'
  const audience = isInside ? 'insiders' : canJoin(viewer, group) ? 'newcomers' : 'everybody'
  const readable = SETTINGS_FIELDS[audience]
  const { shortCode, formSpecUrl } = group.settings
  return {
    ...pickFields(readable, group.settings),
    ...(readable.has('formSpec') && { formSpecUrl }),
    ...(joinedWithoutApproval(viewer, group) && { shortCode: null }),
    // The viewer has entered this code. The signup form needs it to join the group.
    ...(group.openedBy === 'code' && { shortCode }),
  }
}

function membersPage(viewer: Viewer, group: GroupRecord, standing: 'admin' | 'member', limit?: number | null, cursor?: string | null) {
  if (!canViewMembers(viewer, group)) return EMPTY_PAGE
  const listed = { where: { group: group._id, standing }, ...visiblePeopleAt(viewer, { group }) }
  const { results, ...page } = memberships.page({ ...listed, order: 'since', limit: limit ?? 20, cursor })
  return { ...page, results: users.getAll(results.map(({ user }) => user)), group }
}

const countMembers = (viewer: Viewer, group: GroupRecord, ...standing: Standing[]) =>
  memberships.count({ group: group._id, standing }, visiblePeopleAt(viewer, { group }))

/**
 * Members of a closed group who joined without approval. They and the children in the group can't see each other until an admin approves
 * them.
 */
function unapprovedMemberships(group: GroupRecord): MembershipRecord[] {
  const children = { sql: 'user IN (SELECT _id FROM users WHERE isHero = 1)' }
  if (!needsApproval(group) || memberships.count({ group: group._id, standing: ['admin', 'member'] }, children) === 0) return []
  const found = memberships.list({ group: group._id, standing: 'member', walkedIn: true }, { order: 'since', limit: 100 })
  // Children are approved together with their guardian.
  return found.filter(({ user }) => !found.some((other) => other.user === users.get(user)?.guardian))
}

/** Pending requests or invitations, for admins only. */
function openRequests(viewer: Viewer, group: GroupRecord, standing: 'requested' | 'invited') {
  if (!isGroupAdmin(viewer, group)) return null
  const pending = memberships.list({ group: group._id, standing }, { order: 'since' })
  if (standing === 'requested') pending.push(...unapprovedMemberships(group))
  return pending.flatMap(({ user: userId, invitedAs }) => {
    const user = users.get(userId)
    return user ? [{ group, user, role: invitedAs ?? 'member', message: removalNotice(user, group) }] : []
  })
}

const getTypes = (kind: 'never' | 'optIn') => JSON.stringify(getCardTypesWith(({ news }) => news === kind))
const NEVER_NEWS = getTypes('never')
/** Card types that only count as news if the card's own setting says so. */
const OPT_IN_NEWS = getTypes('optIn')

const idsOf = (list: CardRecord[]) => JSON.stringify(list.map(({ _id }) => _id))

/** Whether the group's page includes the news of its channels, or only the posts of its dashboard. */
const hasNewsfeed = ({ settings, subtype }: GroupRecord) => settings.enableGroupNewsfeed ?? subtype !== 'event'

/**
 * The number of posts on the group's page that the viewer hasn't read. Posts from before they joined don't count, nor do posts older than
 * 30 days.
 */
function countNews(viewer: Viewer, group: GroupRecord): number {
  const membership = viewer && memberships.get(pairId(group._id, viewer._id))
  if (!membership || !isGroupMember(viewer, group)) return 0
  const since = new Date(Math.max(membership.since, Date.parse(daysAgo(30)))).toISOString()
  const channels = cards.list({ shelf: group.shelf, type: 'chapter' })
  const onlyChannel = hasNewsfeed(group) ? undefined : shownDashboard(viewer, group, 'DASHBOARD')
  const excludedChannels = channels.filter((channel) => !canViewCard(viewer, channel) || (onlyChannel && onlyChannel._id !== channel._id))
  const withoutNews = channels.filter((channel) => newsSetting(channel) === false)
  return countVisible(viewer, cards, {
    where: { shelf: group.shelf, isArchived: false },
    sql: `published >= ? AND author <> ? AND type NOT IN (SELECT value FROM json_each(?)) AND parent NOT IN (SELECT value FROM json_each(?))
      AND NOT EXISTS (SELECT 1 FROM marks WHERE marks._id = 'read:' || ? || ':' || cards._id)
      AND coalesce(json_extract(data, '$.library_settings.displayInNewsfeed'),
        type NOT IN (SELECT value FROM json_each(?)) AND parent NOT IN (SELECT value FROM json_each(?)))`,
    values: [since, viewer._id, NEVER_NEWS, idsOf(excludedChannels), viewer._id, OPT_IN_NEWS, idsOf(withoutNews)],
    order: 'published',
    userColumn: 'author',
    isVisible: (card) => canFindCard(viewer, card),
  })
}

const PUBLIC = 'PUBLIC_DASHBOARD'

/** A chapter chosen by the admins, or the default dashboard. */
function shownDashboard(viewer: Viewer, group: GroupRecord, subtype: string | null | undefined) {
  const chosen = group.settings.dashboards?.find(({ type }) => (type === PUBLIC) === (subtype === PUBLIC))
  const card = findCard(chosen?.url)
  return card && canViewCard(viewer, card) ? card : dashboardOf(group, subtype)
}

const isoDate = (time: number | undefined) => (time ? new Date(time).toISOString() : null)

const visibleParents = (viewer: Viewer, group: GroupRecord) => groupsAbove(group).filter((above) => canFindGroup(viewer, above))

type FieldResolver = (group: OpenedGroup, args: Record<string, never>, context: Context) => unknown

/** Makes the fields null for viewers who only have the group's link, and can neither find nor join it. */
const forNewcomers = <Name extends string>(resolvers: Record<Name, FieldResolver>) =>
  Object.fromEntries(
    Object.entries<FieldResolver>(resolvers).map(([name, resolve]): [string, FieldResolver] => [
      name,
      (group, args, context) => (canJoin(context.viewer, group) ? resolve(group, args, context) : null),
    ]),
  ) as Record<Name, FieldResolver>

export const groupFields: AllFields<'Group', 'products' | 'paymentSettings' | 'ticketsSold'> = {
  ...fromRecord(PUBLIC_GROUP_FIELDS),
  ...forNewcomers({
    fromTemplate: ({ fromTemplate }, _, { viewer }) => visibleGroup(viewer, fromTemplate),
    parentGroup: ({ parentGroup }, _, { viewer }) => visibleGroup(viewer, parentGroup),
    totalMembers: (group, _, { viewer }) => countMembers(viewer, group, 'admin', 'member'),
    totalAdmins: (group, _, { viewer }) => countMembers(viewer, group, 'admin'),
    eventOverviewDetails: (group, _, { viewer }) => withVisibleEvent(viewer, group).eventOverviewDetails,
    timeAndPlaceSettings: (group, _, { viewer }) => withVisibleEvent(viewer, group).timeAndPlaceSettings,
  }),
  path: (group, _, { viewer }) => {
    const above = visibleParents(viewer, group).map(({ _id }) => _id)
    return `,${['root', ...above.reverse()].join()},`
  },
  profile: (group, _, { viewer }) => profileOf(viewer, group),
  settings: (group, _, { viewer }) => settingsFor(viewer, group),
  updateFeatureConstraints: (group, _, { viewer }) =>
    isGroupAdmin(viewer, group) ? null : { canEditAllFields: false, featuresUserCanEdit: [] },

  parentGroups: (group, { paywallExists }, { viewer }) =>
    visibleParents(viewer, group).filter(
      (above) => typeof paywallExists !== 'boolean' || saleStatusOf(viewer, above).isSelling === paywallExists,
    ),
  childGroups(group, { cursor, limit, includeGrandChildren }, { viewer }) {
    const children = groups.list({ parentGroup: group._id }).map(({ _id }) => _id)
    const parentGroup = [group._id, ...(includeGrandChildren ? children : [])]
    return groups.page({ where: { parentGroup }, order: groupOrder('az'), filter: (child) => canFindGroup(viewer, child), limit, cursor })
  },
  totalChildGroups: (group, _, { viewer }) => groups.list({ parentGroup: group._id }).filter((child) => canFindGroup(viewer, child)).length,

  shelf: (group, _, { viewer }) => redactCard(viewer, cards.get(group.shelf)),
  dashboardSource: (group, { subtype }, { viewer }) => redactCard(viewer, shownDashboard(viewer, group, subtype)),
  dashboard(group, { limit, cursor, sortType, subtype }, { viewer }) {
    const source = shownDashboard(viewer, group, subtype)
    return source && canViewCard(viewer, source) ? feedPage(viewer, source, { sortType: sortType ?? 'ordered' }, limit, cursor) : EMPTY_PAGE
  },
  tableOfContents(group, { limit, cursor }, { viewer }) {
    const positions = new Map((group.settings.tocSettings?.rankOrder ?? []).map(({ key, value }) => [key, value ?? 0]))
    const positionOf = ({ url }: CardRecord) => positions.get(url) ?? Number.MAX_SAFE_INTEGER
    // As on the group's page, cards without a position come last, with chapters first among them.
    const sorted = findCards(group.settings.subscriptions).toSorted(
      (one, other) => positionOf(one) - positionOf(other) || Number(other.type === 'chapter') - Number(one.type === 'chapter'),
    )
    return groupAccess(viewer, group) === 'full' ? pageOf(visibleCards(viewer, sorted), limit, cursor) : EMPTY_PAGE
  },
  personalBook: (group, _, { viewer }) => redactCard(viewer, bookOf(group, 'DASHBOARDS')),
  channelsBook: (group, _, { viewer }) => redactCard(viewer, bookOf(group, 'CHANNELS')),
  chatroom: (group, _, { viewer }) => chatFor(viewer, group, 'OFFICIAL_GROUP_CHAT'),
  adminChatroom: (group, _, { viewer }) => chatFor(viewer, group, 'OFFICIAL_GROUP_ADMIN_CHAT'),

  owners: (group, { limit, cursor }, { viewer }) => membersPage(viewer, group, 'admin', limit, cursor),
  members: (group, { limit, cursor }, { viewer }) => membersPage(viewer, group, 'member', limit, cursor),
  memberRequests: (group, _, { viewer }) => openRequests(viewer, group, 'requested'),
  memberInvites: (group, _, { viewer }) => openRequests(viewer, group, 'invited'),
  emailInvites: (group, _, { viewer }) => (isGroupAdmin(viewer, group) ? openEmailInvites(group) : null),
  allSignupFields: (group, { suppressCompletedSurveys }, { viewer }) =>
    canJoin(viewer, group) ? fieldSetsFor(viewer, group, suppressCompletedSurveys) : [],

  doesSellMembership: (group, _, { viewer }) => saleStatusOf(viewer, group).isSelling,
  socialActionsAllowed: () => [],
  groupActionsAllowed: (group, _, { viewer }) => groupActions(viewer, group),
  currentUserIsAdmin: (group, _, { viewer }) => isGroupAdmin(viewer, group),
  currentUserIsDirectAdmin: (group, _, { viewer }) => standingIn(viewer, group) === 'admin',
  currentUserIsMember: (group, _, { viewer }) => ['admin', 'member'].includes(standingIn(viewer, group) ?? ''),
  codeRequiresApproval(group, _, { viewer }) {
    if (group.openedBy === 'code') return admission(viewer, group) === 'request'
    return group.subtype !== 'event' && groupAccess(viewer, group) === 'full' && needsApproval(group) && isCodeCompromised(group)
  },
  currentUserIsInterested: (group, _, { viewer }) => standingIn(viewer, group) === 'interested',
  currentUserIsNotGoing: (group, _, { viewer }) => standingIn(viewer, group) === 'notGoing',
  currentUserMustConfirmEmail: (group, _, { viewer }) =>
    viewer !== undefined && !viewer.isVerified && isInvitedByEmail(group, viewer.email),
  currentUserOwnsMembership: (group, _, { viewer }) => saleStatusOf(viewer, group).hasPurchase,
  currentUserLastActiveDate: (group, _, { viewer }) => isoDate(lastActiveIn(viewer, group)),
  currentUserFreshCount: (group, _, { viewer }) => countNews(viewer, group),
  hasUnreadDashboard: (group, _, { viewer }) => Boolean(viewer && memberships.get(pairId(group._id, viewer._id))?.hasUnreadDashboard),
  isBookmarked: (group, _, { viewer }) => hasMark('bookmark', viewer, group._id),
}

export const settingsFields: AllFields<'GroupSettings'> = {
  ...fromRecord(keysOf(SETTINGS_VISIBILITY)),
  formSpec: ({ formSpecUrl }: GroupRecord['settings'], _, { viewer }) => redactCard(viewer, findCard(formSpecUrl)),
}

import { getCardTypesWith } from 'qv-core/rules/cardFacts'
import { cardFor, findCard, findCards, newsWish, visible } from '../card/card'
import { feedPage } from '../card/children'
import { marked } from '../card/marks'
import { saleOf } from '../commerce/sale'
import { asStored, type Complete, type Context } from '../context'
import { chatFor } from '../conversation/groupChats'
import { countShown } from '../countShown'
import {
  type CardRecord,
  cards,
  type GroupRecord,
  groups,
  type MembershipRecord,
  memberships,
  pair,
  type Standing,
  users,
} from '../records'
import {
  administersGroup,
  belongsToGroup,
  eventFor,
  findsCard,
  findsGroup,
  foundGroup,
  groupSight,
  groupsAbove,
  listedAt,
  namesIn,
  needsApproval,
  OPEN_IN_GROUPS,
  only,
  READ_IN_PROFILES,
  READ_IN_SETTINGS,
  SETTING_READERS,
  type ShownGroup,
  seesCard,
  seesMembers,
  standingIn,
  type Viewer,
} from '../rights'
import { pageOf } from '../store/collection'
import { daysAgo } from '../store/moment'
import { groupActions } from './groupActions'
import { groupOrder, lastActiveIn } from './lists'
import { isInvitedByMail, openEmailInvites } from './mailedInvitations'
import { bookOf, dashboardOf } from './shelf'
import { fieldSetsFor } from './signupFields'

const EMPTY_PAGE = { hasMore: false, results: [] }

/** Who may join learns what is asked of him; nobody else does. */
const mayJoin = (viewer: Viewer, group: ShownGroup) => group.foundBy !== undefined || findsGroup(viewer, group)

/** A group's own answers are for those who find it, as what it tells of itself. */
function profileOf(viewer: Viewer, group: ShownGroup) {
  const { customFields } = group.profile
  return findsGroup(viewer, group)
    ? { ...only(READ_IN_PROFILES.acquaintances, group.profile), customFields }
    : only(READ_IN_PROFILES.everybody, group.profile)
}

/** With the code of a closed group, these members could leave and come back as if an administrator had let them in. */
const joinedWithoutApproval = (viewer: Viewer, group: ShownGroup) =>
  needsApproval(group) && memberships.get(pair(group._id, viewer?._id ?? ''))?.walkedIn === true

/** The settings that the viewer may read. */
function settingsFor(viewer: Viewer, group: ShownGroup) {
  const isInside = groupSight(viewer, group) === 'whole'
  const circle = isInside ? 'insiders' : mayJoin(viewer, group) ? 'newcomers' : 'everybody'
  const read = READ_IN_SETTINGS[circle]
  const { shortCode, formSpecUrl } = group.settings
  return {
    ...only(read, group.settings),
    ...(read.has('formSpec') && { formSpecUrl }),
    ...(joinedWithoutApproval(viewer, group) && { shortCode: null }),
    // Who came by the code knows it, and the form sends it back.
    ...(group.foundBy === 'code' && { shortCode }),
  }
}

function membersPage(viewer: Viewer, group: GroupRecord, standing: 'admin' | 'member', limit?: number | null, cursor?: string | null) {
  if (!seesMembers(viewer, group)) return EMPTY_PAGE
  const listed = { where: { group: group._id, standing }, ...listedAt(viewer, { group }) }
  const { results, ...page } = memberships.page({ ...listed, order: 'since', limit: limit ?? 20, cursor })
  return { ...page, results: users.getAll(results.map(({ user }) => user)), group }
}

const countMembers = (viewer: Viewer, group: GroupRecord, ...standing: Standing[]) =>
  memberships.count({ group: group._id, standing }, listedAt(viewer, { group }))

/** Whom nobody has let into a closed group in which children are: they and he are strangers until an administrator does. */
function walkedInto(group: GroupRecord): MembershipRecord[] {
  const children = { sql: 'user IN (SELECT _id FROM users WHERE isHero = 1)' }
  if (!needsApproval(group) || memberships.count({ group: group._id, standing: ['admin', 'member'] }, children) === 0) return []
  const found = memberships.list({ group: group._id, standing: 'member', walkedIn: true }, { order: 'since', limit: 100 })
  // Children are let in with whoever has brought them.
  return found.filter(({ user }) => !found.some((other) => other.user === users.get(user)?.guardian))
}

/** Requests and invitations are for the administrators. */
function offers(viewer: Viewer, group: GroupRecord, standing: 'requested' | 'invited') {
  if (!administersGroup(viewer, group)) return null
  const open = memberships.list({ group: group._id, standing }, { order: 'since' })
  if (standing === 'requested') open.push(...walkedInto(group))
  return open.map(({ user, invitedAs, message }) => ({ group, user: users.get(user), role: invitedAs ?? 'member', message }))
}

const getTypes = (kind: 'never' | 'when it says so') => JSON.stringify(getCardTypesWith(({ news }) => news === kind))
const NEVER_NEWS = getTypes('never')
/** These types are news only when the card itself says so. */
const OPT_IN_NEWS = getTypes('when it says so')

const idsOf = (list: CardRecord[]) => JSON.stringify(list.map(({ _id }) => _id))

/** Whether the group's page has the news of its channels, too, or only what is pinned. */
const hasNewsfeed = ({ settings, subtype }: GroupRecord) => settings.enableGroupNewsfeed ?? subtype !== 'event'

/** The news since the viewer joined, of the last month at most, that he can read on the group's page and hasn't. */
function freshCount(viewer: Viewer, group: GroupRecord): number {
  const membership = viewer && memberships.get(pair(group._id, viewer._id))
  if (!membership || !belongsToGroup(viewer, group)) return 0
  const since = [new Date(membership.since).toISOString(), daysAgo(30)].sort()[1] ?? ''
  const channels = cards.list({ shelf: group.shelf, type: 'chapter' })
  const pinned = hasNewsfeed(group) ? undefined : dashboardFor(viewer, group, 'DASHBOARD')
  const closed = channels.filter((channel) => !seesCard(viewer, channel) || (pinned && pinned._id !== channel._id))
  const silent = channels.filter((channel) => newsWish(channel) === false)
  return countShown(viewer, cards, {
    where: { shelf: group.shelf, isArchived: false },
    sql: `published >= ? AND author <> ? AND type NOT IN (SELECT value FROM json_each(?)) AND parent NOT IN (SELECT value FROM json_each(?))
      AND NOT EXISTS (SELECT 1 FROM marks WHERE marks._id = 'read:' || ? || ':' || cards._id)
      AND coalesce(json_extract(data, '$.library_settings.displayInNewsfeed'),
        type NOT IN (SELECT value FROM json_each(?)) AND parent NOT IN (SELECT value FROM json_each(?)))`,
    values: [since, viewer._id, NEVER_NEWS, idsOf(closed), viewer._id, OPT_IN_NEWS, idsOf(silent)],
    order: 'published',
    by: 'author',
    isShown: (card) => findsCard(viewer, card),
  })
}

const PUBLIC = 'PUBLIC_DASHBOARD'

/** The place whose posts stand on the group's page: one that its administrators have chosen, or the group's own. */
function dashboardFor(viewer: Viewer, group: GroupRecord, subtype: string | null | undefined) {
  const chosen = group.settings.dashboards?.find(({ type }) => (type === PUBLIC) === (subtype === PUBLIC))
  const card = findCard(chosen?.url)
  return card && seesCard(viewer, card) ? card : dashboardOf(group, subtype)
}

const isoDate = (time: number | undefined) => (time ? new Date(time).toISOString() : null)

/** The groups above, as far as the viewer finds them. */
const foundAbove = (viewer: Viewer, group: GroupRecord) => groupsAbove(group).filter((above) => findsGroup(viewer, above))

type Answer = (group: ShownGroup, args: Record<string, never>, context: Context) => unknown

/** What a group tells those who find it; somebody who only has its link learns how to come in. */
const toNewcomers = <Name extends string>(answers: Record<Name, Answer>) =>
  Object.fromEntries(
    Object.entries<Answer>(answers).map(([name, answer]): [string, Answer] => [
      name,
      (group, args, context) => (mayJoin(context.viewer, group) ? answer(group, args, context) : null),
    ]),
  ) as Record<Name, Answer>

export const groupFields: Complete<'Group', 'products' | 'paymentSettings' | 'ticketsSold'> = {
  ...asStored(OPEN_IN_GROUPS),
  ...toNewcomers({
    fromTemplate: ({ fromTemplate }, _, { viewer }) => foundGroup(viewer, fromTemplate),
    parentGroup: ({ parentGroup }, _, { viewer }) => foundGroup(viewer, parentGroup),
    totalMembers: (group, _, { viewer }) => countMembers(viewer, group, 'admin', 'member'),
    totalAdmins: (group, _, { viewer }) => countMembers(viewer, group, 'admin'),
    eventOverviewDetails: (group, _, { viewer }) => eventFor(viewer, group).eventOverviewDetails,
    timeAndPlaceSettings: (group, _, { viewer }) => eventFor(viewer, group).timeAndPlaceSettings,
  }),
  path: (group, _, { viewer }) => {
    const above = foundAbove(viewer, group).map(({ _id }) => _id)
    return `,${['root', ...above.reverse()].join()},`
  },
  profile: (group, _, { viewer }) => profileOf(viewer, group),
  settings: (group, _, { viewer }) => settingsFor(viewer, group),
  updateFeatureConstraints: (group, _, { viewer }) =>
    administersGroup(viewer, group) ? null : { canEditAllFields: false, featuresUserCanEdit: [] },

  parentGroups: (group, { paywallExists }, { viewer }) =>
    foundAbove(viewer, group).filter((above) => typeof paywallExists !== 'boolean' || saleOf(viewer, above).sells === paywallExists),
  childGroups(group, { cursor, limit, includeGrandChildren }, { viewer }) {
    const children = groups.list({ parentGroup: group._id }).map(({ _id }) => _id)
    const parentGroup = [group._id, ...(includeGrandChildren ? children : [])]
    return groups.page({ where: { parentGroup }, order: groupOrder('az'), keep: (child) => findsGroup(viewer, child), limit, cursor })
  },
  totalChildGroups: (group, _, { viewer }) => groups.list({ parentGroup: group._id }).filter((child) => findsGroup(viewer, child)).length,

  shelf: (group, _, { viewer }) => cardFor(viewer, cards.get(group.shelf)),
  dashboardSource: (group, { subtype }, { viewer }) => cardFor(viewer, dashboardFor(viewer, group, subtype)),
  dashboard(group, { limit, cursor, sortType, subtype }, { viewer }) {
    const source = dashboardFor(viewer, group, subtype)
    return source && seesCard(viewer, source) ? feedPage(viewer, source, { sortType: sortType ?? 'ordered' }, limit, cursor) : EMPTY_PAGE
  },
  tableOfContents(group, { limit, cursor }, { viewer }) {
    const places = new Map((group.settings.tocSettings?.rankOrder ?? []).map(({ key, value }) => [key, value ?? 0]))
    const placeOf = ({ url }: CardRecord) => places.get(url) ?? Number.MAX_SAFE_INTEGER
    // As the group's page sorts what it has: chapters come first where nobody has given them a place.
    const sorted = findCards(group.settings.subscriptions).toSorted(
      (one, other) => placeOf(one) - placeOf(other) || Number(other.type === 'chapter') - Number(one.type === 'chapter'),
    )
    return groupSight(viewer, group) === 'whole' ? pageOf(visible(viewer, sorted), limit, cursor) : EMPTY_PAGE
  },
  personalBook: (group, _, { viewer }) => cardFor(viewer, bookOf(group, 'DASHBOARDS')),
  channelsBook: (group, _, { viewer }) => cardFor(viewer, bookOf(group, 'CHANNELS')),
  chatroom: (group, _, { viewer }) => chatFor(viewer, group, 'OFFICIAL_GROUP_CHAT'),
  adminChatroom: (group, _, { viewer }) => chatFor(viewer, group, 'OFFICIAL_GROUP_ADMIN_CHAT'),

  owners: (group, { limit, cursor }, { viewer }) => membersPage(viewer, group, 'admin', limit, cursor),
  members: (group, { limit, cursor }, { viewer }) => membersPage(viewer, group, 'member', limit, cursor),
  memberRequests: (group, _, { viewer }) => offers(viewer, group, 'requested'),
  memberInvites: (group, _, { viewer }) => offers(viewer, group, 'invited'),
  emailInvites: (group, _, { viewer }) => (administersGroup(viewer, group) ? openEmailInvites(group) : null),
  allSignupFields: (group, { suppressCompletedSurveys }, { viewer }) =>
    mayJoin(viewer, group) ? fieldSetsFor(viewer, group, suppressCompletedSurveys) : [],

  doesSellMembership: (group, _, { viewer }) => saleOf(viewer, group).sells,
  socialActionsAllowed: () => [],
  groupActionsAllowed: (group, _, { viewer }) => groupActions(viewer, group),
  currentUserIsAdmin: (group, _, { viewer }) => administersGroup(viewer, group),
  currentUserIsDirectAdmin: (group, _, { viewer }) => standingIn(viewer, group) === 'admin',
  currentUserIsMember: (group, _, { viewer }) => ['admin', 'member'].includes(standingIn(viewer, group) ?? ''),
  currentUserIsInterested: (group, _, { viewer }) => standingIn(viewer, group) === 'interested',
  currentUserIsNotGoing: (group, _, { viewer }) => standingIn(viewer, group) === 'notGoing',
  currentUserMustConfirmEmail: (group, _, { viewer }) => viewer !== undefined && !viewer.isVerified && isInvitedByMail(group, viewer.email),
  currentUserOwnsMembership: (group, _, { viewer }) => saleOf(viewer, group).owns,
  currentUserLastActiveDate: (group, _, { viewer }) => isoDate(lastActiveIn(viewer, group)),
  currentUserFreshCount: (group, _, { viewer }) => freshCount(viewer, group),
  hasUnreadDashboard: (group, _, { viewer }) => Boolean(viewer && memberships.get(pair(group._id, viewer._id))?.hasUnreadDashboard),
  isBookmarked: (group, _, { viewer }) => marked('bookmark', viewer, group._id),
}

export const settingsFields: Complete<'GroupSettings'> = {
  ...asStored(namesIn(SETTING_READERS)),
  formSpec: ({ formSpecUrl }: GroupRecord['settings'], _, { viewer }) => cardFor(viewer, findCard(formSpecUrl)),
}

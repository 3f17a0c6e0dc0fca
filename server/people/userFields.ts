import { classCodesOf } from '../account/classCodes'
import { type AllFields, fromRecord, type Resolvers } from '../api/context'
import { resolveAlias } from '../card/alias'
import { visibleAuthor } from '../card/author'
import { findCard, redactCard, visibleCards } from '../card/card'
import { slice } from '../card/children'
import { newsOptions } from '../card/feeds'
import { groupListOf } from '../group/lists'
import {
  canActFor,
  canViewContactDetails,
  canViewMembership,
  creatableTypes,
  groupsOf,
  isGroupAdmin,
  knownGuardianOf,
  PUBLIC_ACCOUNT_FIELDS,
  personAccess,
  type Viewer,
} from '../permissions'
import type { WalkOptions } from '../store/collection'
import {
  type CardRecord,
  cards,
  type GroupRecord,
  groups,
  isSuspended,
  memberships,
  pairId,
  type UserRecord,
  users,
} from '../store/records'
import { connectionsOf, followersOf, people } from './community'
import { socialActions } from './connections'
import { personalFeedOf } from './personalFeed'
import { profileFor, type ShownProfile } from './profile'

/** An account that was prepared for somebody. Everybody can read the name. Contact details and the birthday need the emailed link. */
export function unclaimedAccount(
  { _id, type, profile, email, phone, created }: UserRecord,
  hasLink: boolean,
): UserRecord & { unclaimedProfile: ShownProfile } {
  const { full_name, picture, birthday, language, country, location } = profile
  const visibleProfile = { full_name, picture, language, ...(hasLink && { birthday, country, location, email, phone }) }
  return { _id, type, created, profile: {}, unclaimedProfile: visibleProfile }
}

/** The person's posts, without anonymous ones whose author the viewer may not see. */
export function postsOf(viewer: Viewer, person: UserRecord, sortType?: string | null) {
  const { filter, ...options } = newsOptions(viewer, { sql: 'author = ?', values: [person._id] }, sortType)
  return {
    ...options,
    filter: (card: CardRecord) => filter(card) && visibleAuthor(viewer, card) !== null,
  } satisfies WalkOptions<CardRecord>
}

const roleNames = { admin: 'owner', member: 'member', invited: 'invited', requested: 'requested' } as const

/** Pending requests and invitations are only visible to the person, their guardian and the group's admins. */
function roleForGroup(viewer: Viewer, person: UserRecord, group: GroupRecord | undefined) {
  const isOwn = canActFor(viewer, person)
  const standing = group && canViewMembership(viewer, person, group) && memberships.get(pairId(group._id, person._id))?.standing
  if (!standing || standing === 'interested' || standing === 'notGoing') return 'none'
  const isVisible = standing === 'admin' || standing === 'member' || isOwn || isGroupAdmin(viewer, group)
  return isVisible ? roleNames[standing] : 'none'
}

const canReadProfile = (viewer: Viewer, person: UserRecord) => personAccess(viewer, person) === 'full'

export const personFields: AllFields<'User', 'notificationSettings' | 'paymentSettings' | 'reports'> = {
  ...fromRecord(PUBLIC_ACCOUNT_FIELDS),
  accountStatus(person, _, { viewer }) {
    if (person.accountStatus !== 'inactive' || isSuspended(person)) return person.accountStatus
    // Only the admins of a person's groups see that the person deactivated the account. For super admins it is reported as active, so that
    // the menu lets them suspend it.
    return !canActFor(viewer, person) && canViewContactDetails(viewer, person) ? 'inactive' : 'active'
  },
  profile: (person, _, { viewer }) => person.unclaimedProfile ?? profileFor(viewer, person),
  roles: (person) => person,
  canCreate: creatableTypes,
  hasPassword: (person, _, { viewer }) => (canActFor(viewer, person) ? Boolean(person.password) : null),
  socialActionsAllowed: (person, _, { viewer }) => socialActions(viewer, person),
  connections: (person, { limit, offset }, { viewer }) =>
    canReadProfile(viewer, person) ? slice(users.walk(people(viewer, 'az', connectionsOf(person._id))), limit, offset) : [],
  followers: (person, { limit, offset }, { viewer }) =>
    canReadProfile(viewer, person) ? slice(users.walk(people(viewer, 'az', followersOf(person._id))), limit, offset) : [],

  createdContent: (person, { limit, offset }, { viewer }) =>
    canReadProfile(viewer, person) ? slice(cards.walk(postsOf(viewer, person)), limit, offset) : [],
  personalUserfeed: (person) => personalFeedOf(person),

  groups: (person, { limit, recommendationsOn }, { viewer }) =>
    groups.page({
      ...groupListOf(person, { sortType: 'az' }),
      limit,
      filter: (group) => canViewMembership(viewer, person, group) && (!recommendationsOn || group.settings.recommendations === true),
    }),
  activeGroup: (person, _, { viewer }) => (canActFor(viewer, person) ? groups.get(person.activeGroup) : null),
  roleForGroup: (person, { groupId }, { viewer }) => roleForGroup(viewer, person, groups.get(groupId)),
  membership(person, _, { viewer }) {
    if (!canActFor(viewer, person)) return null
    const joined = groupsOf(person._id)
    return {
      active: redactCard(viewer, cards.get(groups.get(person.activeGroup)?.shelf)),
      activeLibrary: redactCard(viewer, findCard(person.library)),
      all: visibleCards(viewer, cards.getAll(joined.map(({ shelf }) => shelf))),
    }
  },

  sideMenu: (person, _, { viewer }) => (canActFor(viewer, person) ? (person.sideMenu ?? { quickLinks: [] }) : null),
  pledgeReports(person, _, { viewer }) {
    if (!canActFor(viewer, person)) return null
    const administered = groupsOf(person._id, ['admin'])
    const where = { type: 'pledge', shelf: administered.flatMap(({ shelf }) => shelf ?? []), isArchived: false }
    return cards.page({ where, order: '-published', limit: 100 })
  },

  guardianAccount: (person, _, { viewer }) => (canActFor(viewer, person) ? users.get(person.guardian) : null),
  guardianCode: (person, _, { viewer }) => (canActFor(viewer, person) ? person.guardianCode : null),
  childVerificationCodes: (person, _, { viewer }) => (canActFor(viewer, person) ? classCodesOf(person._id) : null),
  featureSets(person, _, { viewer, session }) {
    const isGuardian = viewer !== undefined && [knownGuardianOf(viewer), session?.guardian].includes(person._id)
    return canActFor(viewer, person) || isGuardian ? (person.featureSets ?? []) : null
  },
}

export const quickLinkFields: Resolvers['QuickLinks'] = {
  aliases: ({ aliases }, _, { viewer }) => aliases.map((alias: Parameters<typeof resolveAlias>[1]) => resolveAlias(viewer, alias)),
}

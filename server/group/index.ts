// Whether people can join or only ask to join is decided in `permissions/admission.ts`. A person's standing in a group also determines their
// chats and their active group (see `standing.ts`).

import { type Resolvers, withoutTransaction } from '../api/context'
import { type Events, listen, publish } from '../api/events'
import { findCards, getCard, visibleCards } from '../card/card'
import { setMark } from '../card/marks'
import { ensure } from '../errors'
import { speakersOf } from '../event/speakers'
import { readText } from '../files/csv'
import { mergeEdits } from '../input/mergeEdits'
import { filterValues } from '../input/withoutNulls'
import { limitGuesses } from '../limits/rateLimits'
import { notify } from '../notification/notify'
import { mergeProfile } from '../people/mergeProfile'
import { bestMatches, nameContains } from '../people/searchByName'
import { canFindGroup, isGroupAdmin, isSuperAdmin, withVisibleEvent } from '../permissions'
import { defineJob } from '../scheduling/backgroundJobs'
import { pageOf } from '../store/collection'
import { cards, type GroupRecord, groups, type MembershipRecord, memberships, pairId, type UserRecord, users } from '../store/records'
import { createGroup, isGroupNameAvailable, removeGroup, updateGroup } from './changes'
import { claimInvitation, inviteByEmail, isInvitedByEmail } from './emailInvitations'
import { emailInvites } from './emailInviteRecords'
import { groupFields, settingsFields } from './groupFields'
import { applyMembershipChange, ensureNotHero, groupByCode, isCodeAvailable, joinAtSignup, normalizeCode, respondToEvent } from './joining'
import { groupOrder, ownGroups } from './lists'
import { answersAsCsv } from './signupFields'
import { approveAllMembers, recordVisit } from './standing'

const SEARCH_LIMIT = 20

function getGroup(groupId: string | null | undefined): GroupRecord {
  const group = groups.get(groupId)
  ensure(group, 'This group no longer exists.')
  return group
}

function getAdministeredGroup(user: UserRecord, groupId: string | null | undefined): GroupRecord {
  const group = getGroup(groupId)
  ensure(isGroupAdmin(user, group), 'Only administrators of the group can do this.')
  return group
}

function getUser(userId: string): UserRecord {
  const found = users.get(userId)
  ensure(found, 'This account no longer exists.')
  return found
}

const membershipResult = (user: string, group: string) => ({ user: users.get(user), group: groups.get(group) })

function changeMembership(group: GroupRecord, user: string, changes: Partial<MembershipRecord>) {
  const _id = pairId(group._id, user)
  if (memberships.get(_id)) memberships.update(_id, changes)
}

const notifyOfDashboard = defineJob('newDashboard', ({ actorId, groupId }: { actorId: string; groupId: string }, member) => {
  const [actor, group] = [users.get(actorId), groups.get(groupId)]
  if (!actor || !group) return
  changeMembership(group, member, { hasUnreadDashboard: true })
  publish('newDashboard', { userId: member, groupId })
  notify('dashfeedPushed', [member], { actor, group })
})

export const groupResolvers: Resolvers = {
  Query: {
    groupById(_, { _id, accessByEmail }) {
      const group = groups.get(_id)
      return group && accessByEmail && limitGuesses(accessByEmail, () => isInvitedByEmail(group, accessByEmail))
        ? { ...group, openedBy: 'invitation' }
        : group
    },
    groupByShortCode: (_, { shortCode }) => groupByCode(shortCode),
    listGroups: (_, { searchQuery }, { viewer }) =>
      bestMatches(
        groups,
        searchQuery,
        { order: 'name', filter: (group) => !group.isTemplate && canFindGroup(viewer, group) },
        SEARCH_LIMIT,
      ),
    myGroups: (_, options, { viewer }) => (viewer ? ownGroups(viewer, options) : pageOf([])),
    paginatedGroupTemplates: (_, { searchQuery, limit, cursor, sortType, subtypes }, { viewer }) =>
      groups.page({
        where: { isTemplate: true, subtype: filterValues(subtypes) },
        ...nameContains(searchQuery),
        order: groupOrder(sortType),
        filter: (group) => canFindGroup(viewer, group),
        limit,
        cursor,
      }),
    getSpeakersForEvent(_, { eventId }, { viewer }) {
      const group = groups.get(eventId)
      return group && canFindGroup(viewer, group) ? speakersOf(withVisibleEvent(viewer, group)) : []
    },
    getPledgesForGroup: (_, { groupId }, { viewer }) =>
      visibleCards(
        viewer,
        cards.list({ shelf: groups.get(groupId)?.shelf ?? '', type: 'pledge', isArchived: false }, { order: '-published' }),
      ),
    getGroupCustomFieldCsv: (_, { groupId }, { user }) => answersAsCsv(user, getAdministeredGroup(user, groupId)),
    validateGroupUsername: (_, { username }) => isGroupNameAvailable(username),
    validateGroupShortcode: (_, { shortCode }, { viewer }) => !normalizeCode(shortCode) || isCodeAvailable(viewer, shortCode),
  },

  Mutation: {
    createGroup(_, { input: { parentId, templateId, ...input } }, { user }) {
      const parent = parentId ? getAdministeredGroup(user, parentId) : undefined
      ensure(parent || isSuperAdmin(user), "Only administrators of the platform can create a group that isn't part of another one.")
      const template = templateId ? getGroup(templateId) : undefined
      ensure(!template || (template.isTemplate && canFindGroup(user, template)), 'This is not a template.')
      return createGroup(user, input, parent, template)
    },
    updateGroup: (_, { input, ...base }, { user }) => updateGroup(user, getAdministeredGroup(user, input._id), input, base),
    deleteGroup(_, { _id }, { user }) {
      removeGroup(user, getAdministeredGroup(user, _id))
      return true
    },

    setGroupDashboard(_, { url, role, groupId }, { user }) {
      const group = getAdministeredGroup(user, groupId)
      const card = getCard(user, url)
      const others = (group.settings.dashboards ?? []).filter(({ type }) => type !== role)
      const dashboards = [...others, { name: card.title, url: card.url, type: role }]
      const members = memberships.list({ group: group._id, standing: ['admin', 'member'] }).map((each) => each.user)
      notifyOfDashboard({ actorId: user._id, groupId: group._id }, members)
      return groups.update(group._id, { settings: { ...group.settings, dashboards } })
    },
    updateHasUnreadDashboard(_, { groupId, hasUnreadDashboard, userId }, { user }) {
      const group = userId && userId !== user._id ? getAdministeredGroup(user, groupId) : getGroup(groupId)
      changeMembership(group, userId ?? user._id, { hasUnreadDashboard })
      return group
    },
    subscribeGroupToContent(_, { url, urls, groupId }, { user }) {
      const group = getAdministeredGroup(user, groupId)
      const added = visibleCards(user, findCards([url, ...(urls ?? [])]))
      const subscriptions = [...new Set([...(group.settings.subscriptions ?? []), ...added.map((card) => card.url)])]
      return { subscribedTo: added, group: groups.update(group._id, { settings: { ...group.settings, subscriptions } }) }
    },
    bookmarkEventGroup(_, { groupId, remove }, { user }) {
      const group = getGroup(groupId)
      ensure(canFindGroup(user, group), 'You have no access to this group.')
      setMark('bookmark', user._id, group._id, !remove)
      return group
    },

    addUserToGroup(_, { groupId, userId, setAsActiveGroup, ...options }, { user }) {
      applyMembershipChange(user, getGroup(groupId), getUser(userId), options)
      if (setAsActiveGroup && userId === user._id) users.update(userId, { activeGroup: groupId })
      return membershipResult(userId, groupId)
    },
    letInMembers: withoutTransaction(async (_, { groupId }, { user }) => {
      const group = getAdministeredGroup(user, groupId)
      await approveAllMembers(group, user._id)
      return group
    }),
    expressInterestInGroup(_, { groupId, userId }, { user }) {
      ensure(userId === user._id, 'People can only answer for themselves.')
      respondToEvent(user, getGroup(groupId), 'interested')
      return membershipResult(userId, groupId)
    },
    respondNotGoingToGroupEvent(_, { groupId, userId }, { user }) {
      ensure(userId === user._id, 'People can only answer for themselves.')
      respondToEvent(user, getGroup(groupId), 'notGoing')
      return membershipResult(userId, groupId)
    },
    addGroupToUser(_, { shortCode, customFields }, { user }) {
      ensureNotHero(user)
      const group = claimInvitation(user, shortCode) ?? groupByCode(shortCode)
      ensure(group, 'No group has this code.')
      const store = (answers: Parameters<typeof mergeProfile>[1]) => ({ profile: mergeProfile(user, answers) })
      // The signup form doesn't show earlier answers. So a question without an answer keeps its earlier one.
      const before = { customFields: customFields?.map((set) => ({ ...set, values: [] })) }
      users.update(user._id, mergeEdits(user, { user, input: { customFields }, store, before }))
      joinAtSignup(user, group)
      return users.get(user._id)
    },
    switchActiveGroup(_, { groupId }, { user }) {
      const group = groupId ? getGroup(groupId) : undefined
      ensure(!group || canFindGroup(user, group), 'You have no access to this group.')
      if (group) recordVisit(group, user._id)
      return users.update(user._id, { activeGroup: group?._id ?? null })
    },

    bulkInviteUsersByEmail: withoutTransaction(async (_, { input: { groupId, emailAndNames, csvFileUrl, host } }, { user }) => {
      const group = getAdministeredGroup(user, groupId)
      const fromFile = csvFileUrl ? await readText(csvFileUrl) : ''
      const text = [fromFile, ...(emailAndNames ?? []).map(({ email }) => email)].join('\n')
      return inviteByEmail(user, group, text, host, Boolean(csvFileUrl))
    }),
    cancelEmailInviteToGroup(_, { groupId, userEmail }, { user }) {
      emailInvites.removeWhere({ group: getAdministeredGroup(user, groupId)._id, userEmail: userEmail.trim().toLowerCase() })
      return true
    },
  },

  Subscription: {
    newDashboard: {
      subscribe(_, { userId }, { user }) {
        ensure(userId === user._id, 'These dashboards belong to somebody else.')
        return listen('newDashboard', (pushed) => pushed.userId === userId)
      },
      resolve: ({ groupId }: Events['newDashboard']) => groups.get(groupId),
    },
    groupMembershipUpdated: {
      subscribe(_, { groupId }, context) {
        return listen('groupMembershipUpdated', (changed) => {
          if (changed.groupId !== groupId) return false
          const group = groups.get(groupId)
          return changed.userId === context.viewer?._id || (group !== undefined && canFindGroup(context.viewer, group))
        })
      },
      // Null if the group was deleted.
      resolve: ({ groupId }: Events['groupMembershipUpdated']) => groups.get(groupId),
    },
  },

  Group: groupFields,
  GroupSettings: settingsFields,
}

// A private group asks before it lets strangers in; who has its code comes in at once. Chats, the active group and the
// subscribers follow from a person's place in it (`standing.ts`).

import { guessed } from '../brake'
import { findCards, seenCard, visible } from '../card/card'
import { mark } from '../card/marks'
import { inSteps, type Resolvers } from '../context'
import { readText } from '../csv'
import { forMany } from '../errands'
import { type Events, listen, publish } from '../events'
import { laidOver } from '../laidOver'
import { notify } from '../notification/notify'
import { changedProfile } from '../people/changedProfile'
import { bestNamed, named } from '../people/named'
import { wantedOnly } from '../presentOnly'
import { cards, type GroupRecord, groups, type MembershipRecord, memberships, pair, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { administersGroup, belongsToGroup, eventFor, findsGroup, isSuperAdmin } from '../rights'
import { pageOf } from '../store/collection'
import { isFreeGroupName, makeGroup, removeGroup, updateGroup } from './changes'
import { emailInvites } from './emailInvite'
import { groupFields, settingsFields } from './group'
import { leadsToShop, wayIn } from './groupActions'
import { answerEvent, changePlace, codeFrom, demandNoHero, groupByCode, isFreeCode, signUpFor } from './joining'
import { groupOrder, ownGroups } from './lists'
import { inviteAddresses, isInvitedByMail } from './mailedInvitations'
import { answersAsCsv } from './signupFields'
import { speakersOf } from './speakers'
import { letInEverybody, noteVisit } from './standing'

const FOUND = 20

function existing(groupId: string | null | undefined): GroupRecord {
  const group = groups.get(groupId)
  demand(group, 'This group no longer exists.')
  return group
}

function administered(user: UserRecord, groupId: string | null | undefined): GroupRecord {
  const group = existing(groupId)
  demand(administersGroup(user, group), 'Only administrators of the group can do this.')
  return group
}

function person(userId: string): UserRecord {
  const found = users.get(userId)
  demand(found, 'This account no longer exists.')
  return found
}

/** Both records as they are afterwards. */
const place = (user: string, group: string) => ({ user: users.get(user), group: groups.get(group) })

function changeMembership(group: GroupRecord, user: string, changes: Partial<MembershipRecord>) {
  const _id = pair(group._id, user)
  if (memberships.get(_id)) memberships.update(_id, changes)
}

const showDashboard = forMany('newDashboard', ({ actorId, groupId }: { actorId: string; groupId: string }, member) => {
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
      return group && accessByEmail && guessed(accessByEmail, () => isInvitedByMail(group, accessByEmail))
        ? { ...group, foundBy: 'invitation' }
        : group
    },
    groupByShortCode: (_, { shortCode }, { viewer }) => groupByCode(shortCode, viewer),
    listGroups: (_, { searchQuery }, { viewer }) =>
      bestNamed(groups, searchQuery, { order: 'name', keep: (group) => findsGroup(viewer, group) }, FOUND),
    myGroups: (_, wish, { viewer }) => (viewer ? ownGroups(viewer, wish) : pageOf([])),
    paginatedGroupTemplates: (_, { searchQuery, limit, cursor, sortType, subtypes }, { viewer }) =>
      groups.page({
        where: { isTemplate: true, subtype: wantedOnly(subtypes) },
        ...named(searchQuery),
        order: groupOrder(sortType),
        keep: (group) => findsGroup(viewer, group),
        limit,
        cursor,
      }),
    getSpeakersForEvent(_, { eventId }, { viewer }) {
      const group = groups.get(eventId)
      return group && findsGroup(viewer, group) ? speakersOf(eventFor(viewer, group)) : []
    },
    getPledgesForGroup: (_, { groupId }, { viewer }) =>
      visible(viewer, cards.list({ shelf: groups.get(groupId)?.shelf ?? '', type: 'pledge', isArchived: false }, { order: '-published' })),
    getGroupCustomFieldCsv: (_, { groupId }, { user }) => answersAsCsv(user, administered(user, groupId)),
    validateGroupUsername: (_, { username }) => isFreeGroupName(username),
    validateGroupShortcode: (_, { shortCode }, { viewer }) => !codeFrom(shortCode) || isFreeCode(viewer, shortCode),
  },

  Mutation: {
    createGroup(_, { input: { parentId, templateId, ...input } }, { user }) {
      const parent = parentId ? administered(user, parentId) : undefined
      demand(parent || isSuperAdmin(user), 'Only administrators of the platform can found a group that belongs to no other.')
      const template = templateId ? existing(templateId) : undefined
      demand(!template || (template.isTemplate && findsGroup(user, template)), 'This is not a template.')
      return makeGroup(user, input, parent, template)
    },
    updateGroup: (_, { input, ...formerly }, { user }) => updateGroup(user, administered(user, input._id), input, formerly),
    deleteGroup(_, { _id }, { user }) {
      removeGroup(user, administered(user, _id))
      return true
    },

    setGroupDashboard(_, { url, role, groupId }, { user }) {
      const group = administered(user, groupId)
      const card = seenCard(user, url)
      const others = (group.settings.dashboards ?? []).filter(({ type }) => type !== role)
      const dashboards = [...others, { name: card.title, url: card.url, type: role }]
      const members = memberships.list({ group: group._id, standing: ['admin', 'member'] }).map((each) => each.user)
      showDashboard({ actorId: user._id, groupId: group._id }, members)
      return groups.update(group._id, { settings: { ...group.settings, dashboards } })
    },
    updateHasUnreadDashboard(_, { groupId, hasUnreadDashboard, userId }, { user }) {
      const group = userId && userId !== user._id ? administered(user, groupId) : existing(groupId)
      changeMembership(group, userId ?? user._id, { hasUnreadDashboard })
      return group
    },
    subscribeGroupToContent(_, { url, urls, groupId }, { user }) {
      const group = administered(user, groupId)
      const added = visible(user, findCards([url, ...(urls ?? [])]))
      const subscriptions = [...new Set([...(group.settings.subscriptions ?? []), ...added.map((card) => card.url)])]
      return { subscribedTo: added, group: groups.update(group._id, { settings: { ...group.settings, subscriptions } }) }
    },
    bookmarkEventGroup(_, { groupId, remove }, { user }) {
      const group = existing(groupId)
      demand(findsGroup(user, group), 'This group is not open to you.')
      mark('bookmark', user._id, group._id, !remove)
      return group
    },

    addUserToGroup(_, { groupId, userId, setAsActiveGroup, ...wish }, { user }) {
      changePlace(user, existing(groupId), person(userId), wish)
      if (setAsActiveGroup && userId === user._id) users.update(userId, { activeGroup: groupId })
      return place(userId, groupId)
    },
    letInMembers: inSteps(async (_, { groupId }, { user }) => {
      const group = administered(user, groupId)
      await letInEverybody(group, user._id)
      return group
    }),
    expressInterestInGroup(_, { groupId, userId }, { user }) {
      demand(userId === user._id, 'People can only answer for themselves.')
      answerEvent(user, existing(groupId), 'interested')
      return place(userId, groupId)
    },
    respondNotGoingToGroupEvent(_, { groupId, userId }, { user }) {
      demand(userId === user._id, 'People can only answer for themselves.')
      answerEvent(user, existing(groupId), 'notGoing')
      return place(userId, groupId)
    },
    addGroupToUser(_, { shortCode, customFields }, { user }) {
      const group = groupByCode(shortCode, user)
      demand(group, 'No group has this code.')
      demandNoHero(user)
      demand(belongsToGroup(user, group) || !leadsToShop(wayIn(user, group)), "This group's membership has to be bought.")
      const store = (answers: Parameters<typeof changedProfile>[1]) => ({ profile: changedProfile(user, answers) })
      // The pages of the way in show no earlier answers: those stay.
      const before = { customFields: customFields?.map((set) => ({ ...set, values: [] })) }
      users.update(user._id, laidOver(user, { user, input: { customFields }, store, before }))
      signUpFor(user, group)
      return users.get(user._id)
    },
    switchActiveGroup(_, { groupId }, { user }) {
      const group = groupId ? existing(groupId) : undefined
      demand(!group || findsGroup(user, group), 'This group is not open to you.')
      if (group) noteVisit(group, user._id)
      return users.update(user._id, { activeGroup: group?._id ?? null })
    },

    bulkInviteUsersByEmail: inSteps(async (_, { input: { groupId, emailAndNames, csvFileUrl, host } }, { user }) => {
      const group = administered(user, groupId)
      const fromFile = csvFileUrl ? await readText(csvFileUrl) : ''
      const text = [fromFile, ...(emailAndNames ?? []).map(({ email }) => email)].join('\n')
      return inviteAddresses(user, group, text, host)
    }),
    cancelEmailInviteToGroup(_, { groupId, userEmail }, { user }) {
      emailInvites.removeWhere({ group: administered(user, groupId)._id, userEmail: userEmail.trim().toLowerCase() })
      return true
    },
  },

  Subscription: {
    newDashboard: {
      subscribe(_, { userId }, { user }) {
        demand(userId === user._id, 'These dashboards belong to somebody else.')
        return listen('newDashboard', (pushed) => pushed.userId === userId)
      },
      resolve: ({ groupId }: Events['newDashboard']) => groups.get(groupId),
    },
    groupMembershipUpdated: {
      subscribe(_, { groupId }, context) {
        return listen('groupMembershipUpdated', (changed) => {
          if (changed.groupId !== groupId) return false
          const group = groups.get(groupId)
          return changed.userId === context.viewer?._id || (group !== undefined && findsGroup(context.viewer, group))
        })
      },
      // Nothing, when the group is gone.
      resolve: ({ groupId }: Events['groupMembershipUpdated']) => groups.get(groupId),
    },
  },

  Group: groupFields,
  GroupSettings: settingsFields,
}

import type { Resolvers } from '../api/context'
import { findCard, redactCard, visibleCards } from '../card/card'
import { marks } from '../card/marks'
import { canActFor, canEditCard, canFindGroup, personAccess, type Viewer } from '../permissions'
import { pageOf } from '../store/collection'
import { cards, groups, type UserRecord, users } from '../store/records'
import { changeResolvers } from './changes'
import { community, connectionsOf, membersAt, people } from './community'
import { groupAsPerson } from './groupAsPerson'
import { organizationResolvers } from './organizations'
import { profileFields } from './profile'
import { roleFields } from './roles'
import { bestMatches } from './searchByName'
import { streamName } from './streams'
import { personFields, postsOf, quickLinkFields, unclaimedAccount } from './userFields'

const SEARCH_LIMIT = 20

/** The author of a post: a person, or a group that posts under its own name. */
function authorById(viewer: Viewer, _id: string): UserRecord | undefined {
  const group = groups.get(_id)
  return group && canFindGroup(viewer, group) ? groupAsPerson(group) : users.get(_id)
}

const readResolvers: Resolvers = {
  Query: {
    currentUser: (_, __, { viewer }) => viewer,
    user(_, { _id, temp }, { viewer }) {
      const person = users.get(_id)
      if (!person || personAccess(viewer, person) === 'none') return null
      if (temp) return person.accountStatus === 'invited' ? unclaimedAccount(person, false) : null
      return person.accountStatus === 'inactive' && !canActFor(viewer, person) ? null : person
    },
    userPage(_, { _id }, { viewer }) {
      const person = authorById(viewer, _id)
      const isVisible =
        person && personAccess(viewer, person) !== 'none' && (person.accountStatus !== 'inactive' || canActFor(viewer, person))
      return { user: isVisible ? person : null, loggedInUser: viewer }
    },
    userFeed(_, { _id, limit, cursor, sortType }, { viewer }) {
      const person = authorById(viewer, _id)
      return person && personAccess(viewer, person) === 'full' ? cards.page({ ...postsOf(viewer, person, sortType), limit, cursor }) : null
    },
    mySidebar: (_, __, { viewer }) =>
      viewer && {
        // These numbers have to match the lists to which the sidebar links.
        people: [...users.walk(people(viewer, 'az', connectionsOf(viewer._id)))].length,
        bookmarks: visibleCards(viewer, cards.getAll(marks.list({ user: viewer._id, kind: 'bookmark' }).map(({ target }) => target)))
          .length,
      },
    getPlatform: (_, __, { viewer }) => redactCard(viewer, findCard('root')),
    getAdminForm(_, { url }, { viewer }) {
      const card = findCard(url)
      return card && canEditCard(viewer, card) ? card : null
    },
    getContentForStreams: (_, { input }, { viewer }) =>
      input.flatMap((stream) => (stream ? { stream: stream._id, display: streamName(viewer, stream) } : [])),

    listUsers: (_, { searchQuery }, { viewer }) => bestMatches(users, searchQuery, people(viewer, 'az'), SEARCH_LIMIT),
    blockedUsers: (_, __, { viewer }) =>
      viewer && users.getAll(marks.list({ user: viewer._id, kind: 'block' }, { order: '-at' }).map(({ target }) => target)),
    listMembers: (_, { url, ...filters }, { viewer }) => membersAt(viewer, url, filters),
    myCommunity: (_, { searchQuery, limit, cursor, sortType, type }, { viewer }) =>
      viewer ? users.page({ ...community(viewer, type ?? 'all_people', searchQuery, sortType), limit, cursor }) : pageOf([]),
  },

  User: personFields,
  Profile: profileFields,
  UserRoles: roleFields,
  QuickLinks: quickLinkFields,
}

export const peopleResolvers = [readResolvers, changeResolvers, organizationResolvers]

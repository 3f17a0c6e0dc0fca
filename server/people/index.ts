import { cardFor, findCard, visible } from '../card/card'
import { marks } from '../card/marks'
import type { Resolvers } from '../context'
import { cards, groups, type UserRecord, users } from '../records'
import { actsFor, areApart, editsCard, findsGroup, personSight, type Viewer } from '../rights'
import { pageOf } from '../store/collection'
import { changeResolvers } from './changes'
import { community, connectionsOf, membersAt, people } from './community'
import { groupAsPerson } from './groupAsPerson'
import { bestNamed } from './named'
import { organizationResolvers } from './organizations'
import { personFields, postsOf, quickLinkFields, unclaimed } from './person'
import { profileFields } from './profile'
import { roleFields } from './roles'
import { streamName } from './streams'

const FOUND = 20

/** Who has posted something: a person, or a group that speaks for itself. */
function authorAt(viewer: Viewer, _id: string): UserRecord | undefined {
  const group = groups.get(_id)
  return group && findsGroup(viewer, group) ? groupAsPerson(group) : users.get(_id)
}

const readResolvers: Resolvers = {
  Query: {
    currentUser: (_, __, { viewer }) => viewer,
    user(_, { _id, temp }, { viewer }) {
      const person = users.get(_id)
      if (!person || areApart(viewer, person)) return null
      if (temp) return person.accountStatus === 'invited' ? unclaimed(person, false) : null
      return person.accountStatus === 'inactive' && !actsFor(viewer, person) ? null : person
    },
    userPage(_, { _id }, { viewer }) {
      const person = authorAt(viewer, _id)
      const isOpen = person && !areApart(viewer, person) && (person.accountStatus !== 'inactive' || actsFor(viewer, person))
      return { user: isOpen ? person : null, loggedInUser: viewer }
    },
    userFeed(_, { _id, limit, cursor, sortType }, { viewer }) {
      const person = authorAt(viewer, _id)
      return person && personSight(viewer, person) === 'whole' ? cards.page({ ...postsOf(viewer, person, sortType), limit, cursor }) : null
    },
    mySidebar: (_, __, { viewer }) =>
      viewer && {
        // As many as the lists show that open from here.
        people: [...users.walk(people(viewer, 'az', connectionsOf(viewer._id)))].length,
        bookmarks: visible(viewer, cards.getAll(marks.list({ user: viewer._id, kind: 'bookmark' }).map(({ target }) => target))).length,
      },
    getPlatform: (_, __, { viewer }) => cardFor(viewer, findCard('root')),
    getAdminForm(_, { url }, { viewer }) {
      const card = findCard(url)
      return card && editsCard(viewer, card) ? card : null
    },
    getContentForStreams: (_, { input }, { viewer }) =>
      input.flatMap((stream) => (stream ? { stream: stream._id, display: streamName(viewer, stream) } : [])),

    listUsers: (_, { searchQuery }, { viewer }) => bestNamed(users, searchQuery, people(viewer, 'az'), FOUND),
    blockedUsers: (_, __, { viewer }) =>
      viewer && users.getAll(marks.list({ user: viewer._id, kind: 'block' }, { order: '-at' }).map(({ target }) => target)),
    listMembers: (_, { url, ...wish }, { viewer }) => membersAt(viewer, url, wish),
    myCommunity: (_, { searchQuery, limit, cursor, sortType, type }, { viewer }) =>
      viewer ? users.page({ ...community(viewer, type ?? 'all_people', searchQuery, sortType), limit, cursor }) : pageOf([]),
  },

  User: personFields,
  Profile: profileFields,
  UserRoles: roleFields,
  QuickLinks: quickLinkFields,
}

export const peopleResolvers = [readResolvers, changeResolvers, organizationResolvers]

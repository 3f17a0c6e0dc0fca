import { isOwnPicture } from 'qv-core/rules/ownPictures'
import { type AllFields, fromRecord } from '../api/context'
import { visibleCards } from '../card/card'
import { slice } from '../card/children'
import { hasMark, marks } from '../card/marks'
import {
  canActFor,
  canViewEmail,
  canViewMembership,
  isGroupAdmin,
  keysOf,
  PROFILE_FIELDS,
  PROFILE_VISIBILITY,
  personAccess,
  pickFields,
  type Viewer,
} from '../permissions'
import { cards, groups, type StoredProfile, type UserRecord, users } from '../store/records'
import { connections } from './connection'
import { connectionStatus } from './connections'
import { organizations } from './organizations'

/** A profile as the viewer may see it. Groups have no `person`. */
export type ShownProfile = StoredProfile & { email?: string | null; phone?: string | null; person?: UserRecord }

/** Caches each person's filtered profile, because long lists contain many people. */
function cachePerPerson(show: (profile: StoredProfile) => StoredProfile) {
  const cache = new WeakMap<UserRecord, ShownProfile>()
  return (person: UserRecord): ShownProfile => {
    const profile = cache.get(person) ?? { ...show(person.profile), person }
    cache.set(person, profile)
    return profile
  }
}

const fullProfile = cachePerPerson((profile) => profile)
const acquaintanceProfile = cachePerPerson((profile) => pickFields(PROFILE_FIELDS.acquaintances, profile))
/** What people see of a private profile if they don't know its owner. */
const strangerProfile = cachePerPerson((profile) => ({
  ...pickFields(PROFILE_FIELDS.everybody, profile),
  simple: profile.simple && { name: profile.simple.name },
}))

/**
 * The person can read all of their answers, and so can admins of the group that asked. Others only see answers that are profile fields,
 * such as the location.
 */
const answersFor = (viewer: Viewer, person: UserRecord) =>
  (person.profile.customFields ?? []).flatMap((set) => {
    if (canActFor(viewer, person)) return set
    const askingGroup = groups.get(set.parentGroup)
    if (askingGroup && isGroupAdmin(viewer, askingGroup)) return set
    const values = set.values.filter(({ type }) => type?.startsWith('profile_'))
    // The group's id would reveal that the person is a member.
    const parentGroup = askingGroup && canViewMembership(viewer, person, askingGroup) ? askingGroup._id : null
    return values.length > 0 ? { ...set, parentGroup, values } : []
  })

export function profileFor(viewer: Viewer, person: UserRecord): ShownProfile {
  if (canActFor(viewer, person)) return fullProfile(person)
  return personAccess(viewer, person) === 'full' ? acquaintanceProfile(person) : strangerProfile(person)
}

export const profileFields: AllFields<'Profile'> = {
  ...fromRecord(keysOf(PROFILE_VISIBILITY)),
  // Earlier releases also accepted pictures from other sites, which would learn who views them.
  picture: ({ picture }) => (picture && isOwnPicture(picture) ? picture : null),
  coverPhoto: ({ coverPhoto }) => (coverPhoto && isOwnPicture(coverPhoto) ? coverPhoto : null),
  first_name: ({ full_name }) => full_name?.split(' ')[0],
  last_name: ({ full_name }) => full_name?.split(' ').slice(1).join(' '),
  organization: ({ organization }) => organizations.get(organization),
  email: ({ email, person }, _, { viewer }) => email ?? (person && canViewEmail(viewer, person) ? person.email : null),
  phone: ({ phone, person }, _, { viewer }) => phone ?? (person && canViewEmail(viewer, person) ? person.phone : null),
  primaryMembershipId: ({ person }, _, { viewer }) => (person && canActFor(viewer, person) ? person.activeGroup : null),
  customFields: ({ customFields, person }, _, { viewer }) => (person ? answersFor(viewer, person) : (customFields ?? [])),

  followersCount: ({ person }) => person && marks.count({ target: person._id, kind: 'follow' }),
  connectionsCount: ({ person }) => person && connections.count({ user: person._id, status: 'connected' }),
  following({ person }, { limitCards, offsetCards, limitUsers, offsetUsers }, { viewer }) {
    if (!person || personAccess(viewer, person) !== 'full') return null
    const followed = marks.list({ user: person._id, kind: 'follow' }, { order: '-at' }).map(({ target }) => target)
    return {
      cards: slice(visibleCards(viewer, cards.getAll(followed)), limitCards, offsetCards),
      users: slice(users.getAll(followed), limitUsers, offsetUsers),
    }
  },
  // Viewers can only query their own relations.
  isFollowingUser: ({ person }, { _id }, { viewer }) => Boolean(_id && person?._id === viewer?._id && hasMark('follow', viewer, _id)),
  connectionStatus({ person }, { _id }, { viewer }) {
    const other = users.get(_id)
    return other && person?._id === viewer?._id ? connectionStatus(viewer, other) : null
  },
  loggedInUserConnectionStatus: ({ person }, _, { viewer }) => person && connectionStatus(viewer, person),
}

import { isOwnPicture } from 'qv-core/rules/ownPictures'
import { visible } from '../card/card'
import { slice } from '../card/children'
import { marked, marks } from '../card/marks'
import { asStored, type Complete } from '../context'
import { cards, groups, type StoredProfile, type UserRecord, users } from '../records'
import {
  actsFor,
  administersGroup,
  namesIn,
  only,
  PROFILE_READERS,
  personSight,
  READ_IN_PROFILES,
  readsAddress,
  seesMembers,
  type Viewer,
} from '../rights'
import { connections } from './connection'
import { connectionStatus } from './connections'
import { organizations } from './organizations'

/** A profile as one viewer sees it. The person is missing on a group's. */
export type ShownProfile = StoredProfile & { email?: string | null; phone?: string | null; person?: UserRecord }

/** Long lists are full of people, so that each part of a profile is made once. */
function shown(show: (profile: StoredProfile) => StoredProfile) {
  const known = new WeakMap<UserRecord, ShownProfile>()
  return (person: UserRecord): ShownProfile => {
    const profile = known.get(person) ?? { ...show(person.profile), person }
    known.set(person, profile)
    return profile
  }
}

const wholeOf = shown((profile) => profile)
const openPartOf = shown((profile) => only(READ_IN_PROFILES.acquaintances, profile))
/** What a private profile shows to strangers. */
const headOf = shown((profile) => ({
  ...only(READ_IN_PROFILES.everybody, profile),
  simple: profile.simple && { name: profile.simple.name },
}))

/** Answers are between a person and who asks; others see only what he shares, such as his place. */
const answersFor = (viewer: Viewer, person: UserRecord) =>
  (person.profile.customFields ?? []).flatMap((set) => {
    if (actsFor(viewer, person)) return set
    const asker = groups.get(set.parentGroup)
    if (asker && administersGroup(viewer, asker)) return set
    const values = set.values.filter(({ type }) => type?.startsWith('profile_'))
    // Whose questions they are would tell who belongs to a closed group.
    const parentGroup = asker && seesMembers(viewer, asker) ? asker._id : null
    return values.length > 0 ? { ...set, parentGroup, values } : []
  })

export function profileFor(viewer: Viewer, person: UserRecord): ShownProfile {
  if (actsFor(viewer, person)) return wholeOf(person)
  return personSight(viewer, person) === 'whole' ? openPartOf(person) : headOf(person)
}

export const profileFields: Complete<'Profile'> = {
  ...asStored(namesIn(PROFILE_READERS)),
  // An earlier release took pictures from anywhere.
  picture: ({ picture }) => (picture && isOwnPicture(picture) ? picture : null),
  coverPhoto: ({ coverPhoto }) => (coverPhoto && isOwnPicture(coverPhoto) ? coverPhoto : null),
  first_name: ({ full_name }) => full_name?.split(' ')[0],
  last_name: ({ full_name }) => full_name?.split(' ').slice(1).join(' '),
  organization: ({ organization }) => organizations.get(organization),
  email: ({ email, person }, _, { viewer }) => email ?? (person && readsAddress(viewer, person) ? person.email : null),
  phone: ({ phone, person }, _, { viewer }) => phone ?? (person && readsAddress(viewer, person) ? person.phone : null),
  primaryMembershipId: ({ person }, _, { viewer }) => (person && actsFor(viewer, person) ? person.activeGroup : null),
  customFields: ({ customFields, person }, _, { viewer }) => (person ? answersFor(viewer, person) : (customFields ?? [])),

  followersCount: ({ person }) => person && marks.count({ target: person._id, kind: 'follow' }),
  connectionsCount: ({ person }) => person && connections.count({ user: person._id, status: 'connected' }),
  following({ person }, { limitCards, offsetCards, limitUsers, offsetUsers }, { viewer }) {
    if (!person || personSight(viewer, person) !== 'whole') return null
    const followed = marks.list({ user: person._id, kind: 'follow' }, { order: '-at' }).map(({ target }) => target)
    return {
      cards: slice(visible(viewer, cards.getAll(followed)), limitCards, offsetCards),
      users: slice(users.getAll(followed), limitUsers, offsetUsers),
    }
  },
  // What ties two people is theirs: everybody learns it of himself.
  isFollowingUser: ({ person }, { _id }, { viewer }) => Boolean(_id && person?._id === viewer?._id && marked('follow', viewer, _id)),
  connectionStatus({ person }, { _id }, { viewer }) {
    const other = users.get(_id)
    return other && person?._id === viewer?._id ? connectionStatus(viewer, other) : null
  },
  loggedInUserConnectionStatus: ({ person }, _, { viewer }) => person && connectionStatus(viewer, person),
}

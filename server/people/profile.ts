import { visible } from '../card/card'
import { slice } from '../card/children'
import { marked, marks } from '../card/marks'
import { asStored, type Complete } from '../context'
import { cards, groups, type StoredProfile, type UserRecord, users } from '../records'
import {
  actsFor,
  administersGroup,
  groupSight,
  namesIn,
  only,
  PROFILE_READERS,
  personSight,
  READ_IN_PROFILES,
  readsContact,
  type Viewer,
} from '../rights'
import { connections } from './connection'
import { connectionStatus } from './connections'
import { organizations } from './organizations'

/** A profile as one viewer sees it. The person is missing on a group's. */
export type ShownProfile = StoredProfile & {
  email?: string | null
  phone?: string | null
  primaryMembershipId?: string | null
  person?: UserRecord
}

/** What a private profile shows to strangers. */
const headOf = (profile: StoredProfile): StoredProfile => ({
  ...only(READ_IN_PROFILES.everybody, profile),
  simple: profile.simple && { name: profile.simple.name },
})

/** Answers are between a person and who asks; others see only what he shares, such as his place. */
const answersFor = (viewer: Viewer, { profile }: UserRecord) =>
  (profile.customFields ?? []).flatMap((set) => {
    const asker = groups.get(set.parentGroup)
    if (asker && administersGroup(viewer, asker)) return set
    const values = set.values.filter(({ type }) => type?.startsWith('profile_'))
    // Whose questions they are would tell who belongs to a closed group.
    const parentGroup = asker && groupSight(viewer, asker) === 'whole' ? asker._id : null
    return values.length > 0 ? { ...set, parentGroup, values } : []
  })

export function profileFor(viewer: Viewer, person: UserRecord): ShownProfile {
  const { profile, email, phone, activeGroup } = person
  if (actsFor(viewer, person)) return { ...profile, email, phone, primaryMembershipId: activeGroup, person }
  const open = personSight(viewer, person) === 'whole' ? only(READ_IN_PROFILES.acquaintances, profile) : headOf(profile)
  return {
    ...open,
    person,
    // Few ask for these, and who may read them takes longer to tell than all else.
    get email() {
      return readsContact(viewer, person) ? email : undefined
    },
    get phone() {
      return readsContact(viewer, person) ? phone : undefined
    },
    get customFields() {
      return answersFor(viewer, person)
    },
  }
}

export const profileFields: Complete<'Profile'> = {
  ...asStored(namesIn(PROFILE_READERS)),
  first_name: ({ full_name }) => full_name?.split(' ')[0],
  last_name: ({ full_name }) => full_name?.split(' ').slice(1).join(' '),
  organization: ({ organization }) => organizations.get(organization),
  customFields: ({ customFields }) => customFields ?? [],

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

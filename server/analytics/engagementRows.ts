import type { EngagementDataType, EngagementSortInput, EngagementSortType } from 'qv-core/graphql/generated/schemaTypes'
import { profileFor } from '../people/profile'
import { areChildAndStranger, canFindGroup, type Viewer } from '../permissions'
import { groups, memberships, users } from '../store/records'
import type { Engagement } from './engagements'

/** A table row with the number of engagements of one person, group, country or recruit. */
export interface Row {
  __typename: string
  _id: string
  name: string | null | undefined
  count: number
  /** When the person joined, the group was created or the recruit was reported. */
  since?: string
}

type Kind = {
  /** Engagements with the same key are one row. Those without a key aren't counted. */
  key: (engagement: Engagement) => string | null | undefined
  row: (key: string, engagement: Engagement, viewer: Viewer) => Omit<Row, 'count' | '_id'> & object
}

const toIso = (time: number | undefined) => (time === undefined ? undefined : new Date(time).toISOString())

const kinds: Record<EngagementDataType, Kind> = {
  USERS: {
    key: ({ user }) => users.get(user)?._id,
    row(_id, { group }, viewer) {
      const user = users.get(_id)!
      const profile = profileFor(viewer, user)
      const joinedAt = toIso(memberships.first({ user: _id, group })?.since ?? user.created)
      return { __typename: 'EngagementDataUser', name: profile.full_name, since: joinedAt, joinedAt, profile, country: profile.country }
    },
  },
  GROUPS: {
    key: ({ group }) => group,
    row(_id) {
      const { profile, created } = groups.get(_id)!
      const createdAt = toIso(created)
      const { full_name: name, picture, country } = profile
      return { __typename: 'EngagementDataGroup', name, since: createdAt, createdAt, picture, country }
    },
  },
  NATIONS: { key: ({ nation }) => nation, row: (name) => ({ __typename: 'EngagementDataNation', name }) },
  RECRUITS: {
    key: ({ recruit }) => recruit && (recruit.email || recruit.phone || recruit.name || recruit._id).toLowerCase(),
    row(_key, { recruit, at }) {
      const { name, note, email, phone, country } = recruit!
      return { __typename: 'EngagementDataRecruit', name, since: at, recruitedAt: at, note, email, phone, country }
    },
  },
}

const byName = (one: Row, other: Row) => (one.name ?? '').localeCompare(other.name ?? '', 'en', { sensitivity: 'base' })
const bySince = (one: Row, other: Row) => (one.since ?? '').localeCompare(other.since ?? '')
const byCount = (one: Row, other: Row) => one.count - other.count

const comparators: Record<EngagementSortType, (one: Row, other: Row) => number> = {
  NAME: byName,
  JOIN_DATE: bySince,
  CREATE_DATE: bySince,
  RECRUIT_DATE: bySince,
  PLEDGES: byCount,
  VOTES: byCount,
  COMMENTS: byCount,
  POSTS: byCount,
}

export function rowsOf(
  viewer: Viewer,
  type: EngagementDataType,
  engagements: Engagement[],
  sort: EngagementSortInput | null | undefined,
): Row[] {
  const { key, row } = kinds[type]
  const byKey = new Map<string, Engagement[]>()
  for (const engagement of engagements) {
    const id = key(engagement)
    if (!id) continue
    const same = byKey.get(id)
    if (same) same.push(engagement)
    else byKey.set(id, [engagement])
  }
  const compare = comparators[sort?.type ?? 'PLEDGES']
  const direction = sort?.order === 'ASC' ? 1 : -1
  return [...byKey]
    .filter(([id]) => type !== 'GROUPS' || canFindGroup(viewer, groups.get(id)!))
    .filter(([id]) => type !== 'USERS' || !areChildAndStranger(viewer, users.get(id)!))
    .map(([_id, same]): Row => ({ _id, count: same.length, ...row(_id, same[0]!, viewer) }))
    .sort((one, other) => direction * compare(one, other) || byName(one, other))
}

import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import { allOf, type Condition } from '../card/children'
import { lookUp } from '../input/lookUp'
import { filterValues } from '../input/withoutNulls'
import { nameContains } from '../people/searchByName'
import { type Page, pageOf, type WalkOptions } from '../store/collection'
import { type GroupRecord, groups, memberships, pairId, type UserRecord } from '../store/records'

const ORDERS: Record<string, string> = { recentFirst: '-active', live: '-created' }
export const groupOrder = (sortType: string | null | undefined) => lookUp(ORDERS, sortType) ?? 'name'

type GroupFilters = Omit<FieldArguments['Query']['myGroups'], 'limit' | 'cursor'>

/** The groups of a person. With the role "owners" or "admin", only those that they administer. */
export function groupListOf(person: UserRecord, { searchQuery, role, protectionLevel, sortType }: GroupFilters): WalkOptions<GroupRecord> {
  const standings = role?.some((each) => each?.startsWith('owner') || each === 'admin') ? ['admin'] : ['admin', 'member']
  const own: Condition = {
    sql: '_id IN (SELECT "group" FROM memberships WHERE user = ? AND standing IN (SELECT value FROM json_each(?)))',
    values: [person._id, JSON.stringify(standings)],
  }
  return { where: { level: filterValues(protectionLevel) }, ...allOf(own, nameContains(searchQuery)), order: groupOrder(sortType) }
}

/** When the person was last active in the group, or else when they joined. */
export function lastActiveIn(person: UserRecord | undefined, { _id }: GroupRecord): number | undefined {
  const membership = person && memberships.get(pairId(_id, person._id))
  return membership?.lastActive ?? membership?.since
}

/** One page of a person's groups. "recentFirst" starts with the one in which they were last active. */
export function ownGroups(person: UserRecord, { limit, cursor, ...filters }: FieldArguments['Query']['myGroups']): Page<GroupRecord> {
  const list = groupListOf(person, filters)
  if (filters.sortType !== 'recentFirst') return groups.page({ ...list, limit, cursor })
  const lastActive = (group: GroupRecord) => lastActiveIn(person, group) ?? 0
  return pageOf(
    [...groups.walk(list)].sort((one, other) => lastActive(other) - lastActive(one)),
    limit,
    cursor,
  )
}

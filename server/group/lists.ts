import type { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { all, type Condition } from '../card/children'
import { named } from '../people/named'
import type { GroupRecord, UserRecord } from '../records'
import type { WalkOptions } from '../store/collection'

const ORDERS: Record<string, string> = { recentFirst: '-active', live: '-created' }
export const groupOrder = (sortType: string | null | undefined) => ORDERS[sortType ?? ''] ?? 'name'

interface Wish {
  searchQuery?: string | null
  /** "owners" for the groups that the person administers. */
  role?: readonly (string | null)[] | null
  protectionLevel?: readonly (ViewPermission | null)[] | null
  sortType?: string | null
}

/** The groups to which a person belongs. */
export function groupListOf(person: UserRecord, { searchQuery, role, protectionLevel, sortType }: Wish): WalkOptions<GroupRecord> {
  const standings = role?.some((each) => each?.startsWith('owner') || each === 'admin') ? ['admin'] : ['admin', 'member']
  const own: Condition = {
    sql: '_id IN (SELECT "group" FROM memberships WHERE user = ? AND standing IN (SELECT value FROM json_each(?)))',
    values: [person._id, JSON.stringify(standings)],
  }
  const levels = protectionLevel?.filter((level) => level !== null)
  return { where: { level: levels?.length ? levels : undefined }, ...all(own, named(searchQuery)), order: groupOrder(sortType) }
}

import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import { all, type Condition } from '../card/children'
import { lookUp } from '../lookUp'
import { named } from '../people/named'
import { wantedOnly } from '../presentOnly'
import type { GroupRecord, UserRecord } from '../records'
import type { WalkOptions } from '../store/collection'

const ORDERS: Record<string, string> = { recentFirst: '-active', live: '-created' }
export const groupOrder = (sortType: string | null | undefined) => lookUp(ORDERS, sortType) ?? 'name'

type Wish = Omit<FieldArguments['Query']['myGroups'], 'limit' | 'cursor'>

/** The groups to which a person belongs; the role "owners" stands for those that he administers. */
export function groupListOf(person: UserRecord, { searchQuery, role, protectionLevel, sortType }: Wish): WalkOptions<GroupRecord> {
  const standings = role?.some((each) => each?.startsWith('owner') || each === 'admin') ? ['admin'] : ['admin', 'member']
  const own: Condition = {
    sql: '_id IN (SELECT "group" FROM memberships WHERE user = ? AND standing IN (SELECT value FROM json_each(?)))',
    values: [person._id, JSON.stringify(standings)],
  }
  return { where: { level: wantedOnly(protectionLevel) }, ...all(own, named(searchQuery)), order: groupOrder(sortType) }
}

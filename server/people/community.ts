import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import type { CommunityTypes } from 'qv-core/graphql/generated/schemaTypes'
import { nameKey } from 'qv-core/rules/searchText'
import { findCard } from '../card/card'
import { allOf, type Condition, isIn, slice } from '../card/children'
import { lookUp } from '../input/lookUp'
import { canEditCard, canFindPerson, canViewMembers, type Viewer } from '../permissions'
import type { PageOptions } from '../store/collection'
import { type CardRoleRecord, cardRoles, groups, type UserRecord, users } from '../store/records'
import { nameContains, searchByName } from './searchByName'

const ORDERS: Record<string, string> = { live: '-created', recentFirst: '-created' }
const orderOf = (sortType: string | null | undefined) => lookUp(ORDERS, sortType) ?? 'name'

const condition = (sql: string, ...values: string[]): Condition => ({ sql, values })

const IS_MEMBER = `standing IN ('admin', 'member')`

/** The names that role filters use for each standing. `roleOf` calls members "view". */
const STANDINGS = { admin: ['admin', 'owner'], member: ['member', 'view'] }

/** The members of a group, or only those with one of the roles. */
function membersOfGroup(group: string, roles: (string | null | undefined)[]) {
  const chosen = Object.entries(STANDINGS).filter(([, names]) => roles.length === 0 || names.some((name) => roles.includes(name)))
  const standings = JSON.stringify(chosen.map(([standing]) => standing))
  return condition(
    '_id IN (SELECT user FROM memberships WHERE "group" = ? AND standing IN (SELECT value FROM json_each(?)))',
    group,
    standings,
  )
}

export const connectionsOf = (user: string) =>
  condition(`_id IN (SELECT other FROM connections WHERE user = ? AND status = 'connected')`, user)
export const followersOf = (user: string) => condition(`_id IN (SELECT user FROM marks WHERE target = ? AND kind = 'follow')`, user)

/** The people in a user's community, by type of relation. */
const relations: Record<CommunityTypes, (user: string) => Condition | undefined> = {
  all_people: () => undefined,
  connections: connectionsOf,
  followers: followersOf,
  following: (user) => condition(`_id IN (SELECT target FROM marks WHERE user = ? AND kind = 'follow')`, user),
  shared_groups: (user) =>
    condition(
      `_id IN (SELECT user FROM memberships WHERE ${IS_MEMBER}
        AND "group" IN (SELECT "group" FROM memberships WHERE user = ? AND ${IS_MEMBER}))`,
      user,
    ),
}

/** Options for a list of people whom the viewer can find. */
export function people(
  viewer: Viewer,
  sortType: string | null | undefined,
  ...conditions: (Condition | undefined)[]
): PageOptions<UserRecord> {
  return { ...allOf(...conditions), order: orderOf(sortType), filter: (person) => canFindPerson(viewer, person) }
}

export const community = (
  viewer: UserRecord,
  type: CommunityTypes,
  searchQuery: string | null | undefined,
  sortType: string | null | undefined,
) => people(viewer, sortType, relations[type](viewer._id), nameContains(searchQuery), condition('_id <> ?', viewer._id))

type MemberFilters = Omit<FieldArguments['Query']['listMembers'], 'url'>

const DEFAULT_LIMIT = 20

const hasRole = ({ role, customRoles }: CardRoleRecord, roles: (string | null | undefined)[]) =>
  role !== 'none' && (roles.length === 0 || [role, ...(customRoles ?? [])].some((each) => roles.includes(each)))

/** The members of a group, or the people with a role on a card. Editors of the card can also search everybody, to find new admins. */
export function membersAt(
  viewer: Viewer,
  url: string,
  { searchQuery, roles, customRoles, sortType, limit, offset }: MemberFilters,
): UserRecord[] {
  const group = groups.get(url)
  const card = group ? undefined : findCard(url)
  if (group ? !canViewMembers(viewer, group) : !card || !canEditCard(viewer, card)) return []
  const wantedRoles = [...(roles ?? []), ...(customRoles ?? [])]
  const roleHolders = card && cardRoles.list({ card: card._id }).filter((each) => hasRole(each, wantedRoles))
  const isSearch = card && nameKey(searchQuery)
  const scope = group
    ? membersOfGroup(group._id, wantedRoles)
    : isSearch
      ? undefined
      : isIn('_id', roleHolders?.map(({ user }) => user) ?? [])
  return slice(searchByName(users, searchQuery, people(viewer, sortType, scope)), limit ?? DEFAULT_LIMIT, offset)
}

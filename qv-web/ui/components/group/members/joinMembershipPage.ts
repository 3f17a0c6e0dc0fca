import type { GroupMembershipQuery } from 'qv-core/graphql/user/generated/queries'

export type PagedList = 'members' | 'owners'

/** Adds the next page to one of a group's two lists of people. The other list stays; everything else is as it came last. */
export function joinMembershipPage(known: GroupMembershipQuery, next: GroupMembershipQuery, list: PagedList): GroupMembershipQuery {
  const before = known.groupById
  const after = next.groupById
  if (!before || !after) return known
  const results = before[list]?.results ?? []
  const ids = new Set(results.map(({ _id }) => _id))
  const added = after[list]?.results?.filter(({ _id }) => !ids.has(_id)) ?? []
  return {
    groupById: {
      ...after,
      owners: before.owners,
      members: before.members,
      [list]: { ...after[list], results: [...results, ...added] },
    },
  }
}

import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import type { GroupMembershipQuery } from 'qv-core/graphql/user/generated/queries'
import type { Membership, MemberTab } from './memberTabs'

export type PagedList = 'members' | 'owners'

/** What a tab lists, one after the other: a list begins when the one before it is complete. */
const LISTS: Partial<Record<MemberTab, PagedList[]>> = { members: ['owners', 'members'], admins: ['owners'] }

/** The list of a tab whose next page is still to come. */
export const getGrowingList = (membership: Pick<Membership, PagedList> | null | undefined, tab: MemberTab) =>
  LISTS[tab]?.find((list) => membership?.[list]?.hasMore)

/** Somebody whose place in the group has changed, and the list to which he belongs now. */
export interface Move {
  person: UserFragment
  to?: PagedList
}

/** What the server tells anew, while both lists stay as far as they were read. */
export function renewMembership(known: GroupMembershipQuery, next: GroupMembershipQuery, move?: Move): GroupMembershipQuery {
  const before = known.groupById
  const after = next.groupById
  if (!before || !after) return known
  // Where membership is sold, who was let in is only invited.
  const isInvited = after.memberInvites?.some((invite) => invite?.user?._id === move?.person._id)
  const renewed = (list: PagedList) => {
    const page = before[list]
    if (!page || !move) return page
    const others = page.results?.filter(({ _id }) => _id !== move.person._id) ?? []
    return { ...page, results: move.to === list && !isInvited ? [...others, move.person] : others }
  }
  return { groupById: { ...after, owners: renewed('owners'), members: renewed('members') } }
}

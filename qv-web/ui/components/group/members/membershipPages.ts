import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import type { GroupMembershipQuery } from 'qv-core/graphql/user/generated/queries'
import type { Membership, MemberTab } from './memberTabs'

export type PagedList = 'members' | 'owners'

const LISTS: Partial<Record<MemberTab, PagedList>> = { members: 'members', admins: 'owners' }

/** The list of a tab, if a page of it is still to come. */
export function getUnfinishedList(membership: Pick<Membership, PagedList> | null | undefined, tab: MemberTab) {
  const list = LISTS[tab]
  return list && membership?.[list]?.hasMore ? list : undefined
}

/** Somebody whose place in the group has changed, and the list to which he belongs now. */
export interface MembershipChange {
  person: UserFragment
  to?: PagedList
}

/** What the server tells anew, while both lists stay as far as they were read. */
export function mergeMembership(known: GroupMembershipQuery, next: GroupMembershipQuery, move?: MembershipChange): GroupMembershipQuery {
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

import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import type { GroupMembershipQuery } from 'qv-core/graphql/user/generated/queries'
import type { Membership, MemberTab } from './memberTabs'

export type PagedList = 'members' | 'owners'

const LISTS: Partial<Record<MemberTab, PagedList>> = { members: 'members', admins: 'owners' }

/** The list of a tab, if it has further pages. */
export function getUnfinishedList(membership: Pick<Membership, PagedList> | null | undefined, tab: MemberTab) {
  const list = LISTS[tab]
  return list && membership?.[list]?.hasMore ? list : undefined
}

/** A person whose role has changed, and the list that they belong to now. */
export interface MembershipChange {
  person: UserFragment
  to?: PagedList
}

/** Merges refetched data, but keeps the loaded pages of members and admins. */
export function mergeMembership(
  loaded: GroupMembershipQuery,
  refetched: GroupMembershipQuery,
  change?: MembershipChange,
): GroupMembershipQuery {
  const before = loaded.groupById
  const after = refetched.groupById
  if (!before || !after) return loaded
  // Where membership is sold, an approved person is only invited until they have paid.
  const isInvited = after.memberInvites?.some((invite) => invite?.user?._id === change?.person._id)
  const updatedPage = (list: PagedList) => {
    const page = before[list]
    if (!page || !change) return page
    const others = page.results?.filter(({ _id }) => _id !== change.person._id) ?? []
    return { ...page, results: change.to === list && !isInvited ? [...others, change.person] : others }
  }
  return { groupById: { ...after, owners: updatedPage('owners'), members: updatedPage('members') } }
}

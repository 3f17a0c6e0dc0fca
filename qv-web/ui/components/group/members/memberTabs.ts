import { GroupMembershipRole } from 'qv-core/graphql/generated/schemaTypes'
import type { GroupMembershipQuery } from 'qv-core/graphql/user/generated/queries'
import type { GroupText } from '../groupText'

export type Membership = NonNullable<GroupMembershipQuery['groupById']>

export type MemberTab = 'members' | 'admins' | 'unapproved' | 'member-requests' | 'member-invites' | 'email-invites'

/** The requests to join or, with `ofMembers`, the members who joined without approval. The server lists both together. */
export const getRequests = ({ memberRequests }: Pick<Membership, 'memberRequests'>, ofMembers = false) =>
  memberRequests?.filter(({ user }) => (user?.roleForGroup === GroupMembershipRole.Member) === ofMembers) ?? []

interface Tab {
  id: MemberTab
  isForAdmins?: boolean
  isHiddenWhenEmpty?: boolean
  count(membership: Membership): number
  one: Parameters<GroupText>
  many: Parameters<GroupText>
}

const TABS: Tab[] = [
  {
    id: 'members',
    // The total includes the admins.
    count: ({ totalMembers, totalAdmins }) => Math.max(0, (totalMembers ?? 0) - (totalAdmins ?? 0)),
    one: ['member', ['Member', 'Attendee']],
    many: ['members', ['Members', 'Attendees']],
  },
  { id: 'admins', count: ({ totalAdmins }) => totalAdmins ?? 0, one: ['admin', ['Admin', 'Host']], many: ['admins', ['Admins', 'Hosts']] },
  {
    id: 'unapproved',
    isForAdmins: true,
    isHiddenWhenEmpty: true,
    count: (membership) => getRequests(membership, true).length,
    one: ['walked_in', 'Without invitation'],
    many: ['walked_in', 'Without invitation'],
  },
  {
    id: 'member-requests',
    isForAdmins: true,
    count: (membership) => getRequests(membership).length,
    one: ['request_to_join', 'Request to join'],
    many: ['join_requests', 'Join requests'],
  },
  {
    id: 'member-invites',
    isForAdmins: true,
    count: ({ memberInvites }) => memberInvites?.length ?? 0,
    one: ['invite_sent', 'Invite sent'],
    many: ['invites_sent', 'Invites sent'],
  },
  {
    id: 'email-invites',
    isForAdmins: true,
    count: ({ emailInvites }) => emailInvites?.length ?? 0,
    one: ['email_invite_sent', 'Email invite sent'],
    many: ['email_invites_sent', 'Email invites sent'],
  },
]

/** The tabs that the viewer can open, with their counts: "9 Members". */
export const getMemberTabs = (membership: Membership, isAdmin: boolean, text: GroupText) =>
  TABS.filter(
    ({ isForAdmins, isHiddenWhenEmpty, count }) => (isAdmin || !isForAdmins) && !(isHiddenWhenEmpty && count(membership) === 0),
  ).map(({ id, count, one, many }) => {
    const number = count(membership)
    return { id, label: `${number} ${text(...(number === 1 ? one : many))}` }
  })

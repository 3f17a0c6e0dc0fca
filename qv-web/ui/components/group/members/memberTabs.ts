import type { GroupMembershipQuery } from 'qv-core/graphql/user/generated/queries'
import type { GroupText } from '../groupText'

export type Membership = NonNullable<GroupMembershipQuery['groupById']>

export type MemberTab = 'members' | 'admins' | 'member-requests' | 'member-invites' | 'email-invites'

interface Tab {
  id: MemberTab
  isForAdmins?: boolean
  count(membership: Membership): number
  one: Parameters<GroupText>
  many: Parameters<GroupText>
}

const TABS: Tab[] = [
  {
    id: 'members',
    // The total has the admins in it.
    count: ({ totalMembers, totalAdmins }) => Math.max(0, (totalMembers ?? 0) - (totalAdmins ?? 0)),
    one: ['member', ['Member', 'Attendee']],
    many: ['members', ['Members', 'Attendees']],
  },
  { id: 'admins', count: ({ totalAdmins }) => totalAdmins ?? 0, one: ['admin', ['Admin', 'Host']], many: ['admins', ['Admins', 'Hosts']] },
  {
    id: 'member-requests',
    isForAdmins: true,
    count: ({ memberRequests }) => memberRequests?.length ?? 0,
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

/** What the viewer can look through, with how much there is: "9 Members". */
export const getMemberTabs = (membership: Membership, isAdmin: boolean, text: GroupText) =>
  TABS.filter(({ isForAdmins }) => isAdmin || !isForAdmins).map(({ id, count, one, many }) => {
    const number = count(membership)
    return { id, label: `${number} ${text(...(number === 1 ? one : many))}` }
  })

import { GroupMembershipRole } from 'qv-core/graphql/generated/schemaTypes'
import type { ReactNode, Ref } from 'react'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { ListLoader } from '../../../dsc/feedback/ListLoader'
import { CloseIcon, MailIcon } from '../../../dsc/icons'
import { CardList } from '../../card/CardList'
import { canUserViewGroup, type KnownGroup } from '../group'
import { type GroupText, useGroupText } from '../groupText'
import { GroupMemberItem } from './GroupMemberItem'
import { GroupMemberSearchResult } from './GroupMemberSearchResult'
import { getGrowingList } from './membershipPages'
import type { Membership, MemberTab } from './memberTabs'
import type { MemberActions } from './useMemberActions'

interface GroupMembersListProps {
  tab: MemberTab
  group: KnownGroup
  membership: Membership
  actions: MemberActions
  cancelEmailInvite(email: string): void
  /** Absent for those who can't. */
  invite?(): void
  /** Takes what stands behind a list that has further pages. */
  endRef: Ref<HTMLLIElement>
}

const USUAL_HEIGHT = 64

const EMPTY: Record<MemberTab, [declaration: Parameters<GroupText>, instruction?: Parameters<GroupText>]> = {
  members: [
    ['no_members.declaration', ['No members yet', 'Nobody is attending yet']],
    ['no_members.instruction', 'Invite somebody to get started.'],
  ],
  admins: [['no_admins.declaration', 'No administrators yet']],
  'member-requests': [['no_requests_to_join.declaration', 'Nobody is waiting to be let in']],
  'member-invites': [
    ['no_invites.declaration', 'No open invitations'],
    ['no_members.instruction', 'Invite somebody to get started.'],
  ],
  'email-invites': [
    ['no_email_invites.declaration', 'No open invitations by email'],
    ['no_members.instruction', 'Invite somebody to get started.'],
  ],
}

/** One of a group's lists of people. */
export function GroupMembersList({ tab, ...props }: GroupMembersListProps) {
  const { group, membership, actions, endRef, cancelEmailInvite, invite } = props
  const text = useGroupText(group)
  const { members, owners, memberRequests, memberInvites, emailInvites } = membership

  const page = (list: typeof members, role: GroupMembershipRole) =>
    list?.results?.length
      ? [
          <CardList key={role} cards={list.results} element="li" usualHeight={USUAL_HEIGHT}>
            {(person) => <GroupMemberItem {...{ group, role, actions }} source={person} />}
          </CardList>,
        ]
      : []
  const people = (list: typeof memberRequests) =>
    list?.flatMap(({ user }) =>
      user ? <GroupMemberSearchResult key={user._id} {...{ group, actions }} member={user} isRequest={list === memberRequests} /> : [],
    )
  const rows: Record<MemberTab, () => ReactNode[] | undefined> = {
    members: () => page(members, GroupMembershipRole.Member),
    admins: () => page(owners, GroupMembershipRole.Owner),
    'member-requests': () => people(memberRequests),
    'member-invites': () => people(memberInvites),
    'email-invites': () =>
      emailInvites?.flatMap((sent) =>
        sent?.userEmail ? <EmailInvite key={sent.userEmail} email={sent.userEmail} cancel={cancelEmailInvite} /> : [],
      ),
  }

  const shown = rows[tab]() ?? []
  if (shown.length === 0 && !canUserViewGroup(group)) {
    const words = text('members_hidden', ['Only members see who belongs to this group.', 'Only guests see who comes to this event.'])
    return <EmptyState type="nocontent" declaration={words} />
  }
  if (shown.length === 0) {
    const [declaration, instruction] = EMPTY[tab]
    return (
      <EmptyState type="nocontent" declaration={text(...declaration)} instruction={instruction && text(...instruction)}>
        {invite && <Button onClick={invite}>{text('invite_members', ['Invite members', 'Invite guests'])}</Button>}
      </EmptyState>
    )
  }
  return (
    <ul>
      {shown}
      {getGrowingList(membership, tab) && (
        <li ref={endRef}>
          <ListLoader />
        </li>
      )}
    </ul>
  )
}

function EmailInvite({ email, cancel }: { email: string; cancel(email: string): void }) {
  const text = useGroupText(undefined)
  return (
    <li className="email-invite">
      <MailIcon />
      <strong>{email}</strong>
      <IconButton size="small" label={text('cancel_email_invite', 'Cancel the invitation')} onClick={() => cancel(email)}>
        <CloseIcon size={18} />
      </IconButton>
    </li>
  )
}

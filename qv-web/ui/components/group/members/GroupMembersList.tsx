import { useCurrentUser } from 'qv-core/client/currentUser'
import { GroupMembershipRole } from 'qv-core/graphql/generated/schemaTypes'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import type { ReactNode, Ref } from 'react'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { ListLoader } from '../../../dsc/feedback/ListLoader'
import { CloseIcon, MailIcon } from '../../../dsc/icons'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import { CardList } from '../../card/CardList'
import { canUserViewGroup, type GroupDetails, isEventGroup } from '../group'
import { type GroupText, useGroupText } from '../groupText'
import { GroupMemberItem } from './GroupMemberItem'
import { GroupMemberSearchResult } from './GroupMemberSearchResult'
import { MemberRow } from './MemberRow'
import { getUnfinishedList } from './membershipPages'
import { getRequests, type Membership, type MemberTab } from './memberTabs'
import type { MemberActions } from './useMemberActions'

interface GroupMembersListProps {
  tab: MemberTab
  group: GroupDetails
  membership: Membership
  actions: MemberActions
  cancelEmailInvite(email: string): void
  /** Undefined if the viewer can't invite others. */
  invite?(): void
  /** A ref for the element below an unfinished list. The next page loads when the user scrolls near it. */
  endRef: Ref<HTMLLIElement>
}

const DEFAULT_HEIGHT = 64

const EMPTY: Record<MemberTab, [declaration: Parameters<GroupText>, instruction?: Parameters<GroupText>]> = {
  members: [
    ['no_members.declaration', ['No members yet', 'Nobody is attending yet']],
    ['no_members.instruction', 'Invite somebody to get started.'],
  ],
  admins: [['no_admins.declaration', 'No administrators yet']],
  unapproved: [['no_walked_in.declaration', 'Everyone has been introduced']],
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

export function GroupMembersList({ tab, ...props }: GroupMembersListProps) {
  const { group, membership, actions, endRef, cancelEmailInvite, invite } = props
  const text = useGroupText(group)
  const { currentUser } = useCurrentUser()
  const { members, owners, memberInvites, emailInvites } = membership

  const page = (list: typeof members, role: GroupMembershipRole) =>
    list?.results?.length
      ? [
          <CardList key={role} cards={list.results} element="li" defaultHeight={DEFAULT_HEIGHT}>
            {(person) => <GroupMemberItem {...{ group, role, actions }} source={person} />}
          </CardList>,
        ]
      : []
  const people = (list: typeof memberInvites) =>
    list?.flatMap(({ user, message }) =>
      user ? <GroupMemberSearchResult key={user._id} {...{ group, actions }} member={user} detail={message} /> : [],
    )
  const rows: Record<MemberTab, () => ReactNode[] | undefined> = {
    members: () => page(members, GroupMembershipRole.Member),
    admins: () => page(owners, GroupMembershipRole.Owner),
    unapproved: () =>
      getRequests(membership, true).flatMap(({ user }) =>
        user ? <JoinedWithoutApproval key={user._id} {...{ group, actions }} person={user} /> : [],
      ),
    'member-requests': () => people(getRequests(membership)),
    'member-invites': () => people(memberInvites),
    'email-invites': () =>
      emailInvites?.flatMap((invitation) =>
        invitation?.userEmail ? <EmailInvite key={invitation.userEmail} email={invitation.userEmail} cancel={cancelEmailInvite} /> : [],
      ),
  }

  const shown = rows[tab]() ?? []
  if (shown.length === 0 && !canUserViewGroup(group)) {
    const declaration = text('members_hidden', [
      'Only members can see who belongs to this group.',
      'Only guests can see who is coming to this event.',
    ])
    return <EmptyState type="nocontent" declaration={declaration} />
  }
  // The user is no longer an admin, but was one when they opened the tab.
  if (tab === 'email-invites' && !emailInvites)
    return <EmptyState type="nocontent" declaration={text('admin_only_email', 'Only Admins can view email invites.')} />
  if (shown.length === 0 && !currentUser && isEventGroup(group))
    return <EmptyState type="nocontent" declaration={text('guests_hidden', 'Log in to see who is coming to this event.')} />
  if (shown.length === 0) {
    const [declaration, instruction] = EMPTY[tab]
    return (
      <EmptyState type="nocontent" declaration={text(...declaration)} instruction={instruction && text(...instruction)}>
        {invite && <Button onClick={invite}>{text('invite_members', ['Invite members', 'Invite guests'])}</Button>}
      </EmptyState>
    )
  }
  return (
    <>
      {tab === 'unapproved' && (
        <div className="group-members-unapproved">
          <p>
            {text('walked_in_reason', [
              "These members joined without an invitation. They and the children in this group can't see each other until you introduce them.",
              "These guests joined without an invitation. They and the children at this event can't see each other until you introduce them.",
            ])}
          </p>
          <Button variant="secondary" size="small" onClick={() => actions.introduceAll()}>
            {text('introduce_all', 'Introduce everyone')}
          </Button>
        </div>
      )}
      <ul>
        {shown}
        {getUnfinishedList(membership, tab) && (
          <li ref={endRef}>
            <ListLoader />
          </li>
        )}
      </ul>
    </>
  )
}

/** A member who joined without approval, while there are children's accounts in the group. */
function JoinedWithoutApproval({ group, person, actions }: { group: GroupDetails; person: UserFragment; actions: MemberActions }) {
  const text = useGroupText(group)
  return (
    <li>
      <MemberRow person={person}>
        <Button variant="quiet" size="small" onClick={() => actions.introduce(person)}>
          {text('introduce', 'Introduce')}
        </Button>
        <DropdownMenu menuList={() => actions.getMenu(person, GroupMembershipRole.Member)} />
      </MemberRow>
    </li>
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

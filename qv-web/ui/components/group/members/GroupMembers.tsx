import { useCurrentUser } from 'qv-core/client/currentUser'
import { getShareUrl } from 'qv-core/config/brandedConfig'
import { useEffect, useState } from 'react'
import { Button } from '../../../dsc/button/Button'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { BadgeTag } from '../../../dsc/input/BadgeTag'
import { SearchOverlayInput } from '../../../dsc/input/SearchOverlayInput'
import { ModalLoading } from '../../../dsc/overlay/ModalLoading'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { HorizontalScrollMenu } from '../../../dsc/pager/HorizontalScrollMenu'
import { ErrorBoundary } from '../../generic/ErrorBoundary'
import { useShareHelper } from '../../generic/useShareHelper'
import { canInvite, type GroupDetails } from '../group'
import { useGroupText } from '../groupText'
import { AnswersCsv } from './AnswersCsv'
import './GroupMembers.css'
import { GroupMembersList } from './GroupMembersList'
import type { MembershipChange } from './membershipPages'
import { getMemberTabs, type MemberTab } from './memberTabs'
import { PeopleSearch } from './PeopleSearch'
import { useGroupMembership } from './useGroupMembership'
import { useInvitations } from './useInvitations'
import { useMemberActions } from './useMemberActions'

const SEARCH_DELAY = 250

/** In characters. Longer than any list that can be invited at once, because a truncated address could belong to somebody else. */
const MAX_INPUT_LENGTH = 1_000_000

const GroupMembers = ({ group }: { group: GroupDetails }) => (
  <ErrorBoundary>
    <MembersPanel group={group} />
  </ErrorBoundary>
)
export default GroupMembers

/** The people of a group. Admins can also approve and invite others. */
function MembersPanel({ group }: { group: GroupDetails }) {
  const text = useGroupText(group)
  const isAdmin = Boolean(group.currentUserIsAdmin)
  const { currentUser } = useCurrentUser()
  const invites = isAdmin || (currentUser != null && canInvite(group))
  const [tab, setTab] = useState<MemberTab>('members')
  const [searchText, setSearchText] = useState('')
  useConfirmBeforeClosing(
    searchText.includes('@') && text('discard_addresses', "You haven't invited these people yet. Discard their email addresses?"),
  )
  // The search text, debounced.
  const [searched, setSearched] = useState('')
  useEffect(() => {
    const timer = setTimeout(() => setSearched(searchText.trim()), SEARCH_DELAY)
    return () => clearTimeout(timer)
  }, [searchText])

  const { membership, loading, error, setRef, ...people } = useGroupMembership(group._id, tab)
  function refresh(move?: MembershipChange) {
    setSearchText('')
    setSearched('')
    people.refresh(move)
  }
  const invitations = useInvitations(group._id, refresh)
  const actions = useMemberActions(group, refresh)
  const shareInvitation = useInvitationLink(group, membership?.codeRequiresApproval)

  return (
    <section className="group-members">
      <header>
        <h2>{text('group_members', ['Group Members', 'Attendees'])}</h2>
        {invites && (
          <div className="group-members-tools">
            <Button variant="secondary" size="small" onClick={shareInvitation}>
              {text('get_invite_link', 'Get Invite Link')}
            </Button>
            {isAdmin && <AnswersCsv group={group} generate="Generate CSV of Members" download="Download CSV of Members" />}
          </div>
        )}
      </header>
      {isAdmin && (
        <SearchOverlayInput
          value={searchText}
          onChange={setSearchText}
          placeholder={text('search_and_add_members', 'Search, or type email addresses')}
          maxLength={MAX_INPUT_LENGTH}
        />
      )}
      {/* Non-members don't get the member count of a secret group. */}
      {membership && membership.totalMembers !== null && (
        <HorizontalScrollMenu>
          {getMemberTabs(membership, isAdmin, text).map(({ id, label }) => (
            <BadgeTag key={id} text={label} value={id === tab} onChange={() => setTab(id)} />
          ))}
        </HorizontalScrollMenu>
      )}
      {searched && <PeopleSearch key={searched} group={group} searchText={searched} actions={actions} invitations={invitations} />}
      {!searched && membership && (
        <GroupMembersList
          tab={tab}
          group={group}
          membership={membership}
          actions={actions}
          cancelEmailInvite={invitations.cancelEmailInvite}
          invite={invites ? shareInvitation : undefined}
          endRef={setRef}
        />
      )}
      {!membership && error && !loading && <LoadFailure error={error} retry={people.reload} />}
      {!membership && !error && !loading && (
        <EmptyState type="nocontent" declaration={text('content_gone', 'This no longer exists, or you have no access to it.')} />
      )}
      {!membership && loading && <ModalLoading message={text('members_loading', 'Loading Members')} />}
    </section>
  )
}

/** Shares the group's invitation link. */
function useInvitationLink({ _id, settings, subtype }: GroupDetails, codeRequiresApproval?: boolean | null) {
  const text = useGroupText({ subtype })
  const { handleShareLink } = useShareHelper()
  const path = settings?.shortCode ? `/signup-group/${encodeURIComponent(settings.shortCode)}` : `/g/${_id}`
  const notice = codeRequiresApproval
    ? text('asking_link_copied', 'Link copied. It only lets people ask to join, because others may know the join code.')
    : text('link_copied_to_clipboard', 'Link copied to clipboard!')
  return () => handleShareLink(getShareUrl(path), '', '', notice)
}

import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { useSearchNetworkWithGroupRoleQuery } from 'qv-core/graphql/user/generated/queries'
import { EMAIL_FIND_REGEX, matchAll } from 'qv-core/utilities/patterns'
import { Button } from '../../../dsc/button/Button'
import { MailIcon, UploadIcon } from '../../../dsc/icons'
import { SearchLoader } from '../../../dsc/select/SearchLoader'
import type { Group } from '../group'
import { GroupMemberSearchResult } from './GroupMemberSearchResult'
import type { useInvitations } from './useInvitations'
import type { MemberActions } from './useMemberActions'

interface PeopleSearchProps {
  group: Group
  searchText: string
  actions: MemberActions
  invitations: ReturnType<typeof useInvitations>
}

/** Everybody who is found, and before them the addresses that can be written to. */
export function PeopleSearch({ group, searchText, actions, invitations }: PeopleSearchProps) {
  const { data, loading } = useSearchNetworkWithGroupRoleQuery({
    variables: { searchQuery: searchText, groupId: group._id },
    fetchPolicy: 'network-only',
  })
  if (loading) return <SearchLoader loading size={180} />
  const emails = matchAll(searchText, EMAIL_FIND_REGEX, 0)
  const people = data?.listUsers ?? []
  if (emails.length === 0 && people.length === 0) return <SearchLoader emptyResults size={180} />
  return (
    <>
      {emails.length > 0 && (
        <div className="invite-by-email">
          <Button variant="secondary" icon={<MailIcon />} onClick={() => invitations.inviteByEmail(emails)}>
            Invite {emails.join(', ')}
          </Button>
          <BulkUpload upload={invitations.uploadInvitations} />
        </div>
      )}
      <ul>
        {people.map((person) => person && <GroupMemberSearchResult key={person._id} group={group} member={person} actions={actions} />)}
      </ul>
    </>
  )
}

/** Many people at once, from a file like the template. */
function BulkUpload({ upload }: { upload(): void }) {
  const { bulkUserTemplate } = getBrandedConfig()
  if (!bulkUserTemplate) return null
  return (
    <p>
      <Button variant="quiet" size="small" icon={<UploadIcon size={18} />} onClick={upload}>
        Bulk Upload?
      </Button>
      <a href={bulkUserTemplate} download>
        Download Template.
      </a>
    </p>
  )
}

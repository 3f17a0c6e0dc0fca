import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import {
  SearchGroupMembers,
  type SearchGroupMembersQuery,
  useSearchNetworkWithGroupRoleQuery,
} from 'qv-core/graphql/user/generated/queries'
import { EMAIL_FIND_REGEX, matchAll } from 'qv-core/rules/patterns'
import { Button } from '../../../dsc/button/Button'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { MailIcon, UploadIcon } from '../../../dsc/icons'
import { SearchLoader } from '../../../dsc/select/SearchLoader'
import { PagedList, usePagedList } from '../../generic/PagedList'
import type { KnownGroup } from '../group'
import { GroupMemberSearchResult } from './GroupMemberSearchResult'
import type { useInvitations } from './useInvitations'
import type { MemberActions } from './useMemberActions'

const PAGE_SIZE = 50

interface PeopleSearchProps {
  group: KnownGroup
  searchText: string
  actions: MemberActions
  invitations: ReturnType<typeof useInvitations>
}

/** The members who are found, then others who could be; before them the addresses that can be written to. */
export function PeopleSearch({ group, searchText, actions, invitations }: PeopleSearchProps) {
  const variables = { searchQuery: searchText, groupId: group._id }
  const network = useSearchNetworkWithGroupRoleQuery({ variables, fetchPolicy: 'network-only' })
  const members = useFoundMembers(variables)
  if (network.loading || (members.isLoading && !members.items)) return <SearchLoader loading size={180} />

  const emails = matchAll(searchText, EMAIL_FIND_REGEX, 0)
  const known = new Set(members.items?.map(({ _id }) => _id))
  const others = network.data?.listUsers?.filter((person) => person !== null && !known.has(person._id)) ?? []
  const hasFailed = Boolean(members.error ?? network.error)
  if (!hasFailed && emails.length + known.size + others.length === 0) return <SearchLoader emptyResults size={180} />
  const row = (person: UserFragment) => <GroupMemberSearchResult key={person._id} group={group} member={person} actions={actions} />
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
      <PagedList list={members}>{(found) => <ul>{found.map(row)}</ul>}</PagedList>
      {!members.hasMore && <ul>{others.map((person) => person && row(person))}</ul>}
      {network.error && !members.error && <LoadFailure error={network.error} retry={network.refetch} />}
    </>
  )
}

/** However many there are, page by page. */
function useFoundMembers(variables: { searchQuery: string; groupId: string }) {
  return usePagedList({
    query: SearchGroupMembers,
    variables: { ...variables, limit: PAGE_SIZE },
    getPage({ listMembers }: SearchGroupMembersQuery) {
      const results = listMembers?.filter((person) => person !== null) ?? []
      return { results, hasMore: results.length > 0 && results.length % PAGE_SIZE === 0 }
    },
    getNext: ({ results }) => ({
      variables: { offset: results?.length },
      updateQuery: (before, { fetchMoreResult }) => ({
        listMembers: [...(before.listMembers ?? []), ...(fetchMoreResult.listMembers ?? [])],
      }),
    }),
  })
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

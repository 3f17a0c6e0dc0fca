import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import {
  SearchGroupMembers,
  type SearchGroupMembersQuery,
  useSearchNetworkWithGroupRoleQuery,
} from 'qv-core/graphql/user/generated/queries'
import { findEmails } from 'qv-core/rules/findEmails'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { MailIcon, UploadIcon } from '../../../dsc/icons'
import { SearchLoader } from '../../../dsc/select/SearchLoader'
import { PagedList, usePagedList } from '../../generic/PagedList'
import type { GroupDetails } from '../group'
import { GroupMemberSearchResult } from './GroupMemberSearchResult'
import type { useInvitations } from './useInvitations'
import type { MemberActions } from './useMemberActions'

const PAGE_SIZE = 50

interface PeopleSearchProps {
  group: GroupDetails
  searchText: string
  actions: MemberActions
  invitations: ReturnType<typeof useInvitations>
}

/** Offers to invite the email addresses in the text. With at most one address, it also lists matching people. */
export function PeopleSearch(props: PeopleSearchProps) {
  const { addresses, notUnderstood } = findEmails(props.searchText.replaceAll(/[\s,;]+/g, '\n'))
  const invalid = notUnderstood.filter((word) => word.includes('@'))
  const { inviteByEmail, uploadInvitations } = props.invitations
  return (
    <>
      {addresses.length > 0 && (
        <div className="invite-by-email">
          <Button variant="secondary" icon={<MailIcon />} onClick={() => inviteByEmail(addresses)}>
            <span>Invite {addresses.join(', ')}</span>
          </Button>
          {invalid.length > 0 && <InvalidEmails words={invalid} />}
          <BulkUpload upload={uploadInvitations} />
        </div>
      )}
      {addresses.length < 2 && <FoundPeople {...props} canInviteByEmail={addresses.length > 0} />}
    </>
  )
}

function InvalidEmails({ words }: { words: string[] }) {
  const { t } = useTranslation()
  return (
    <p role="alert">
      {t('common:imports.qvWeb.ui.components.group.groupDashboard.faulty_addresses', 'These are not email addresses: {{words}}', {
        words: words.join(', '),
      })}
    </p>
  )
}

/** Matching members first, then other people. */
function FoundPeople({ group, searchText, actions, canInviteByEmail }: PeopleSearchProps & { canInviteByEmail: boolean }) {
  const variables = { searchQuery: searchText, groupId: group._id }
  const network = useSearchNetworkWithGroupRoleQuery({ variables, fetchPolicy: 'network-only' })
  const members = useFoundMembers(variables)
  if (network.loading || (members.isLoading && !members.items)) return <SearchLoader loading size={180} />

  const memberIds = new Set(members.items?.map(({ _id }) => _id))
  const others = network.data?.listUsers?.filter((person) => person !== null && !memberIds.has(person._id)) ?? []
  const hasFailed = Boolean(members.error ?? network.error)
  if (!hasFailed && !canInviteByEmail && memberIds.size + others.length === 0) return <SearchLoader emptyResults size={180} />
  const row = (person: UserFragment) => <GroupMemberSearchResult key={person._id} group={group} member={person} actions={actions} />
  return (
    <>
      <PagedList list={members}>{(found) => <ul>{found.map(row)}</ul>}</PagedList>
      {!members.hasMore && <ul>{others.map((person) => person && row(person))}</ul>}
      {network.error && !members.error && <LoadFailure error={network.error} retry={network.refetch} />}
    </>
  )
}

function useFoundMembers(variables: { searchQuery: string; groupId: string }) {
  return usePagedList({
    query: SearchGroupMembers,
    variables: { ...variables, limit: PAGE_SIZE },
    getPage({ listMembers }: SearchGroupMembersQuery) {
      const results = listMembers?.filter((person) => person !== null) ?? []
      return { results, hasMore: results.length > 0 && results.length % PAGE_SIZE === 0 }
    },
    getNextQuery: ({ results }) => ({
      variables: { offset: results?.length },
      updateQuery: (before, { fetchMoreResult }) => ({
        listMembers: [...(before.listMembers ?? []), ...(fetchMoreResult.listMembers ?? [])],
      }),
    }),
  })
}

/** Invites people from a file. The deployment provides a template for it. */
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

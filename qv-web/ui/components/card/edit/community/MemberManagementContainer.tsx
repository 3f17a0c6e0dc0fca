import { useListMembersQuery } from 'qv-core/graphql/user/generated/queries'
import { useDebouncedState } from 'qv-core/utilities/timers'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../../dsc/button/IconButton'
import { LoaderBar } from '../../../../dsc/feedback/LoaderBar'
import { ChevronDownIcon } from '../../../../dsc/icons'
import { SearchOverlayInput } from '../../../../dsc/input/SearchOverlayInput'
import { ErrorBoundary } from '../../../generic/ErrorBoundary'
import type { CustomRole } from './CustomRoleInput'
import { EditScreenCustomRole } from './EditScreenCustomRole'
import './MemberManagementContainer.css'

const PAGE_SIZE = 10
const ROLES = ['view', 'vote', 'answer', 'manage', 'admin']

interface MemberManagementContainerProps {
  /** URL of the card. */
  url: string
  customRoleOptions: readonly CustomRole[]
  showCustomRoles?: boolean
}

/** The members who have a role on a card, and a search to add others. */
export function MemberManagementContainer({ url, ...roles }: MemberManagementContainerProps) {
  const { t } = useTranslation()
  const [text, searchQuery, setText] = useDebouncedState('', 250)
  return (
    <div className="member-management">
      <SearchOverlayInput
        placeholder={t('common:imports.qvWeb.ui.components.card.darkForms.memberManagementContainer.add_new_admins', 'Find people to add')}
        value={text}
        onChange={setText}
      />
      {text && <h4>Results for "{text}"</h4>}
      <ErrorBoundary>
        <MemberList key={searchQuery} url={url} searchQuery={searchQuery} isSearching={text !== searchQuery} {...roles} />
      </ErrorBoundary>
    </div>
  )
}

interface MemberListProps extends MemberManagementContainerProps {
  searchQuery: string
  /** The typed text hasn't been searched yet (debounced). */
  isSearching: boolean
}

function MemberList({ url, searchQuery, isSearching, ...roles }: MemberListProps) {
  const { t } = useTranslation()
  const [isComplete, setIsComplete] = useState(false)
  const { data, loading, error, fetchMore } = useListMembersQuery({
    variables: { url, searchQuery, limit: PAGE_SIZE, roles: ROLES },
  })
  const members = data?.listMembers

  const showMore = () =>
    fetchMore({
      variables: { offset: members?.length },
      updateQuery: (previous, { fetchMoreResult }) => ({
        ...previous,
        listMembers: [...(previous.listMembers ?? []), ...(fetchMoreResult.listMembers ?? [])],
      }),
    }).then(
      (nextPage) => setIsComplete(!nextPage.data?.listMembers?.length),
      // The loading bar shows the error.
      () => undefined,
    )

  return (
    <>
      <LoaderBar isLoading={loading} error={error} />
      {error && <p role="alert">{t('common:global.search_error', 'The search failed')}..</p>}
      {members?.length === 0 && !loading && !isSearching && (
        <p>
          {searchQuery
            ? `${t('common:global.no_results', 'Nobody found')}..`
            : t('common:no_card_admins', 'There are no other admins here yet.')}
        </p>
      )}
      <ul>
        {members?.map((member) => (
          <EditScreenCustomRole key={member._id} member={member} url={url} {...roles} />
        ))}
      </ul>
      {Boolean(members?.length) && members!.length % PAGE_SIZE === 0 && !isComplete && (
        <IconButton label={t('common:global.actions.feed.view_more', 'View more')} onClick={showMore}>
          <ChevronDownIcon />
        </IconButton>
      )}
    </>
  )
}

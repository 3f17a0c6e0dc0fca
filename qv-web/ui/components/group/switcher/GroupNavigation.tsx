import { useCurrentUser } from 'qv-core/client/currentUser'
import { useSwitchActiveGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { usageMetrics } from 'qv-core/services/metrics'
import { useDebouncedState } from 'qv-core/utilities/timers'
import { use, useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { Button, ButtonLink } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { CloseIcon, PlusIcon } from '../../../dsc/icons'
import { SearchOverlayInput } from '../../../dsc/input/SearchOverlayInput'
import { useModal } from '../../../dsc/overlay/useModal'
import { useOverlay } from '../../../dsc/overlay/useOverlay'
import { withPortal } from '../../../dsc/overlay/withPortal'
import { useAction } from '../../generic/useAction'
import { useNavigationState } from '../../navigation/NavigationState'
import { NewGroupTemplateForm } from '../screens'
import './GroupNavigation.css'
import { GroupSwitchRow } from './GroupSwitchRow'
import { GroupsFilterActionsContext, GroupsFilterStateContext } from './GroupsFilterProvider'
import { useMyGroups } from './useMyGroups'

const countUse = (event: string) => usageMetrics.publishCount(`group-navigation-${event}`, 1)

/** The drawer with the user's groups. It opens a group or its analytics, or selects groups to filter by. */
export default withPortal(function GroupNavigation() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.group.groupNavigation' })
  const { isGroupSwitchOpen = false, groupSwitchRoute, groupSwitchType, setGroupSwitchOpenState } = useNavigationState()
  const { groupState } = use(GroupsFilterStateContext)
  const { addGroupsFilter, deleteGroupsFilter } = use(GroupsFilterActionsContext)
  const [searchText, searchQuery, setSearchText] = useDebouncedState('')
  const [sortType, setSortType] = useState('recentFirst')
  const close = () => setGroupSwitchOpenState(false)
  const panel = useOverlay(isGroupSwitchOpen, close)

  const isFilter = groupSwitchType === 'groupFilter'
  const isPicker = Boolean(groupSwitchRoute || groupSwitchType)
  const { groups, freshCounts, loading, error, refetch, loadMoreNearEnd } = useMyGroups({
    searchQuery,
    sortType,
    isForAnalytics: Boolean(groupSwitchRoute),
    isOpen: isGroupSwitchOpen,
  })
  const switchTo = useSwitchToGroup(refetch)

  // biome-ignore lint/correctness/useExhaustiveDependencies: opening and closing both reset the search
  useEffect(() => setSearchText(''), [isGroupSwitchOpen])

  function choose(groupId: string) {
    if (!isFilter) switchTo(groupId, groupSwitchRoute)
    else if (groupState.groupsFilter.includes(groupId)) deleteGroupsFilter(groupId)
    else addGroupsFilter(groupId)
    close()
  }

  return (
    <>
      <LoaderBar isLoading={loading && !isGroupSwitchOpen} error={error} />
      {isGroupSwitchOpen && <button type="button" tabIndex={-1} aria-hidden="true" className="group-navigation-dimmer" onClick={close} />}
      <div
        id="group-navigation"
        ref={panel}
        role="dialog"
        aria-modal="true"
        aria-label={t('title', 'Groups')}
        tabIndex={-1}
        inert={!isGroupSwitchOpen}
        className={isGroupSwitchOpen ? 'open' : ''}
        onScroll={({ currentTarget }) => loadMoreNearEnd(currentTarget)}
      >
        <header>
          <div className="group-navigation-title">
            <h2>
              {isFilter ? t('nav_filter', 'Filter by group') : isPicker ? t('nav_analytics', 'Group analytics') : t('title', 'Groups')}
            </h2>
            <IconButton label={t('close', 'Close')} onClick={close}>
              <CloseIcon />
            </IconButton>
          </div>
          <div onClickCapture={() => countUse('search-groups')}>
            <SearchOverlayInput value={searchText} onChange={setSearchText} placeholder={t('search_my_groups', 'Search my groups...')} />
          </div>
          <div className="group-navigation-tools">
            <SortPicker value={sortType} onChange={setSortType} />
            {!isPicker && <NewGroupTools close={close} />}
          </div>
        </header>
        {groups.length === 0 && !loading && !error && (
          <p className="group-navigation-empty">
            {searchQuery
              ? t('none_found', 'None of your groups has this name.')
              : t('none', "You haven't joined a group yet. You can join one with the code from an invitation.")}
          </p>
        )}
        <ul>
          {groups.map((group) => (
            <GroupSwitchRow key={group._id} group={group} freshCount={freshCounts.get(group._id)} isFilter={isFilter} choose={choose} />
          ))}
        </ul>
      </div>
    </>
  )
})

/** Makes a group the user's active one, and opens it. */
function useSwitchToGroup(refetch: () => Promise<unknown>) {
  const navigate = useNavigate()
  const { refetchCurrentUser } = useCurrentUser()
  const [switchActiveGroup] = useSwitchActiveGroupMutation()
  const [switchTo] = useAction(async (groupId: string, route: string | null | undefined) => {
    countUse('switch-active-group')
    navigate(`/g/${groupId}${route ? `/${route}` : ''}`)
    await switchActiveGroup({ variables: { groupId } })
    await Promise.all([refetch(), refetchCurrentUser()])
  })
  return switchTo
}

function SortPicker({ value, onChange }: { value: string; onChange(sortType: string): void }) {
  const { t } = useTranslation()
  return (
    <select
      aria-label="Group Sort Select"
      value={value}
      onClick={() => countUse('sort-groups')}
      onChange={({ target }) => onChange(target.value)}
    >
      <option value="recentFirst">{t('common:global.sort.recent', 'Recent')}</option>
      <option value="az">{t('common:global.sort.az', 'A-Z')}</option>
    </select>
  )
}

function NewGroupTools({ close }: { close(): void }) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal()
  return (
    <>
      {currentUser?.isUserSuperAdmin && (
        <Button
          variant="quiet"
          size="small"
          icon={<PlusIcon size={18} />}
          onClick={() => {
            countUse('create-new-group')
            close()
            newModal(<NewGroupTemplateForm createSubgroup={false} />)
          }}
        >
          {t('common:global.verbs.create', 'Create')}
        </Button>
      )}
      <ButtonLink
        to="/add-group"
        variant="secondary"
        size="small"
        icon={<PlusIcon size={18} />}
        onClick={() => {
          countUse('join-new-group')
          close()
        }}
      >
        {t('common:global.join', 'Join')}
      </ButtonLink>
    </>
  )
}

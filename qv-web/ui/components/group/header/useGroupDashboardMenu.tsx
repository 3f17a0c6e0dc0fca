import { useCurrentUser } from 'qv-core/client/currentUser'
import { getShareUrl } from 'qv-core/config/brandedConfig'
import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { CENTERED, FULL_SCREEN } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { GroupPaymentsPanel } from '../../commerce/screens'
import { useReopenedForm } from '../../editing/storedFormDraft'
import { useShareHelper } from '../../generic/useShareHelper'
import { NotifyPanel } from '../../notification/screens'
import { useSearchActions } from '../../search/SearchProvider'
import { getScopeOf } from '../../search/searchScope'
import { constructUrl } from '../../shelf/libraryCards'
import { useQuickLinkItem } from '../../social/useQuickLinkItem'
import { useGroupActions } from '../actions/useGroupActions'
import type { DashboardActions } from '../dashboard/dashboardActions'
import { EventGroupCustomSignup } from '../dashboard/EventGroupCustomSignup'
import type { DashboardGroup, Group } from '../group'
import { GroupMembers } from '../screens'
import { useDeleteGroup } from '../useDeleteGroup'
import { getDashboardMenu } from './dashboardMenu'

/** The menu of a group's dashboard, with the actions of its entries. */
export function useGroupDashboardMenu(group: Group, dashboardGroup: DashboardGroup | undefined, dashboard: DashboardActions) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { currentUser } = useCurrentUser()
  const { newModal, closeAllModals } = useModal()
  const { showSearch, setCurrentScope } = useSearchActions()
  const { handleShareLink } = useShareHelper()
  const getQuickLinkItem = useQuickLinkItem()
  const { primaryActionAvailable, takeGroupActionForUser } = useGroupActions({ group })
  const deleteGroup = useDeleteGroup(group)
  const groupId = group._id
  const editPayments = () => newModal(<GroupPaymentsPanel groupId={groupId} />)
  useReopenedForm(groupId, { products: editPayments })

  const menu = getDashboardMenu(
    { group, dashboardGroup, currentUser, primaryAction: primaryActionAvailable },
    {
      closeAllModals,
      showShelf: () => navigate(constructUrl(group.shelf?.url)),
      edit: () => dashboard.handleOpenUpdateGroup(),
      editPayments,
      editSignupForms: () =>
        dashboardGroup &&
        newModal(
          ({ close }) => <EventGroupCustomSignup group={dashboardGroup} handleCancel={close} />,
          { className: 'center-fixed-header-footer' },
          FULL_SCREEN,
        ),
      notifyMembers: () =>
        newModal(<NotifyPanel parentGroupId={group.parentGroup?._id} groupId={groupId} collectionType="GROUP" />, undefined, CENTERED),
      search() {
        showSearch()
        setCurrentScope(getScopeOf(group))
      },
      inviteMembers: () => newModal(<GroupMembers group={group} />, undefined, CENTERED),
      showAnalytics: () => dashboard.handleGroupAnalytics(true),
      share: () => handleShareLink(getShareUrl(`/g/${groupId}`), '', '', 'Group dashboard link copied to clipboard.'),
      deleteEvent: deleteGroup,
      takePrimaryAction: () => takeGroupActionForUser(currentUser?._id ?? '', primaryActionAvailable.action),
      decline: () => takeGroupActionForUser(currentUser?._id ?? '', GroupAction.RespondNotGoing),
    },
    t,
  )
  return [...menu, ...getQuickLinkItem(group)]
}

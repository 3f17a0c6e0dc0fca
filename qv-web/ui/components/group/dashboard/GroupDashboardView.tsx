import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { FullScreenController } from '../../../dsc/overlay/FullScreenController'
import { FULL_SCREEN, LIGHTBOX } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { SIDEBAR_FORM } from '../../../dsc/sidebar/sidebarTypes'
import { GroupAnalyticsDashboard } from '../../administration/screens'
import { CARD_EVENT } from '../../card/cardTypes'
import { AnnouncementForm, CreatePostForm } from '../../composer/screens'
import { FormDraft } from '../../editing/FormDraft'
import { useReopenedForm } from '../../editing/storedFormDraft'
import { CreateEventGroupForm } from '../../event/screens'
import { useEditEventGroupForm } from '../../event/useEditEventGroupForm'
import { ErrorBoundary } from '../../generic/ErrorBoundary'
import { useDrawer } from '../../sidebar/useDrawer'
import { type Group, isEventGroup, isPublicGroup } from '../group'
import { GroupDashboardHeader } from '../header/GroupDashboardHeader'
import { UpdateGroupEditor } from '../screens'
import { DraftBanner, PendingRequestBanner } from './DashboardBanners'
import type { DashboardActions } from './dashboardActions'
import { DISTINCT_CHANNELS, DISTINCT_TYPES } from './distinctChannels'
import { GroupDashboardBody } from './GroupDashboardBody'
import './GroupDashboardView.css'
import { useGroupNotifications } from '../useGroupNotifications'
import { useGroupDashboard } from './useGroupDashboard'
import { useMembershipStatus } from './useMembershipStatus'
import { useUrlActions } from './useUrlActions'

interface GroupDashboardViewProps {
  group: Group
  /** The path of the dashboard. Its analytics are at `/analytics` below it. */
  baseUrl?: string
  inModal?: boolean
}

/** A group's page, with everything that its admins can open over it. */
export default function GroupDashboardView({ group, baseUrl = '/dashboard', inModal = false }: GroupDashboardViewProps) {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { newModal } = useModal(LIGHTBOX)
  const { openDrawer } = useDrawer()
  const { openEditEventGroupForm } = useEditEventGroupForm()
  const { dashboardGroup, loading, error, refetch } = useGroupDashboard(group._id)
  useUrlActions(group)
  const refresh = () => refetch().catch(() => undefined)
  useGroupNotifications(group._id, refresh)
  useMembershipStatus(dashboardGroup, refresh)

  const isAdmin = Boolean(group.currentUserIsAdmin)
  const [newsfeedHeader, setNewsfeedHeader] = useState<HTMLElement | null>(null)
  const dashboard = useRef<HTMLDivElement>(null)
  const whatsNew = useRef<HTMLElement>(null)

  /** Opens the settings. If they were opened by their own URL, closing them returns to the group's URL. */
  function openSettings() {
    const leaveSettingsPath = () => location.pathname.endsWith('/settings') && navigate(`/g/${group._id}`, { replace: true })
    const settings = newModal(
      <UpdateGroupEditor
        group={group}
        handleClose={() => settings.close()}
        handleSubmit={() => {
          settings.close()
          leaveSettingsPath()
          refetch()
        }}
      />,
      { onClose: leaveSettingsPath },
    )
  }

  const actions: DashboardActions = {
    // Without a section "What's new", the new posts are on the dashboard itself.
    scrollToWhatsNew: () => (whatsNew.current ?? dashboard.current)?.scrollIntoView({ behavior: scrollBehavior() }),
    handleGroupAnalytics: (open) => (open ? navigate(`${baseUrl}/analytics`) : navigate(baseUrl, { replace: true })),
    handleOpenUpdateGroup: () => isAdmin && (isEventGroup(group) ? openEditEventGroupForm('overview', group) : openSettings()),
    handleAnnouncementPostBox: () =>
      newModal(({ close }) => (
        <FormDraft type="announcement" draftKey={group._id}>
          <AnnouncementForm cardUrl={group.shelf?.url ?? ''} close={close} />
        </FormDraft>
      )),
    handleMobilizationForm(type) {
      const distinctChannelDestination = { groupId: group._id, subtype: DISTINCT_CHANNELS[type] }
      newModal(
        ({ close }) => <CreatePostForm {...{ type, distinctChannelDestination }} closeModalHandler={close} />,
        { hideButton: type === CARD_EVENT },
        // The event form fills the width of its modal.
        type === CARD_EVENT ? FULL_SCREEN : undefined,
      )
    },
    handleEventGroupForm: () =>
      newModal(
        <CreateEventGroupForm parentId={group._id} isInClosedGroup={!isPublicGroup(group)} />,
        { hideButton: true, className: 'center-fixed-header-footer' },
        FULL_SCREEN,
      ),
  }
  const isSettingsPath = /^\/g\/[^/]+\/settings/.test(pathname)
  const openSettingsFromPath = useEffectEvent(() => isAdmin && isSettingsPath && openSettings())
  useEffect(() => void openSettingsFromPath(), [])
  useReopenedForm(
    group._id,
    isAdmin && !isSettingsPath
      ? {
          [isEventGroup(group) ? 'event settings' : 'settings']: actions.handleOpenUpdateGroup,
          announcement: actions.handleAnnouncementPostBox,
          'event group': actions.handleEventGroupForm,
          group: () =>
            openDrawer(SIDEBAR_FORM, { form: 'creategroup', data: { initialGeneratorAnswers: { parentId: group._id } } }, 'full'),
          ...Object.fromEntries(DISTINCT_TYPES.map((type) => [type, () => actions.handleMobilizationForm(type)])),
        }
      : {},
  )
  const isAnalyticsOpen = /^(\/g\/[^/]+|\/dashboard)?\/analytics/.test(pathname)

  return (
    <>
      <LoaderBar isLoading={loading} />
      {isAdmin && <DraftBanner group={group} onEdit={() => actions.handleOpenUpdateGroup()} />}
      {dashboardGroup && <PendingRequestBanner group={dashboardGroup} />}
      <GroupDashboardHeader
        group={group}
        dashboardGroup={dashboardGroup}
        actions={actions}
        inModal={inModal}
        newsfeedHeader={newsfeedHeader}
      />
      <ErrorBoundary>
        <GroupDashboardBody
          key={group._id}
          group={dashboardGroup}
          error={error}
          refetch={refetch}
          dashboard={dashboard}
          whatsNew={whatsNew}
          newsfeedHeader={setNewsfeedHeader}
        />
      </ErrorBoundary>

      {isAdmin && (
        <FullScreenController open={isAnalyticsOpen} setOpen={actions.handleGroupAnalytics}>
          {isAnalyticsOpen && <GroupAnalyticsDashboard group={group} />}
        </FullScreenController>
      )}
    </>
  )
}

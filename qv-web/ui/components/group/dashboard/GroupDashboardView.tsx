import { scrollMotion } from 'qv-core/utilities/reducesMotion'
import { useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { FullScreenController } from '../../../dsc/overlay/FullScreenController'
import { Lightbox } from '../../../dsc/overlay/Lightbox'
import { FULL_SCREEN } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { GroupAnalyticsDashboard } from '../../administration/screens'
import { EditEventGroup } from '../../event/screens'
import { ErrorBoundary } from '../../generic/ErrorBoundary'
import { type Group, isEventGroup } from '../group'
import { GroupDashboardHeader } from '../header/GroupDashboardHeader'
import { UpdateGroupEditor } from '../screens'
import { DraftBanner, WaitingBanner } from './DashboardBanners'
import type { DashboardActions } from './dashboardActions'
import type { DistinctChannelCard } from './distinctChannels'
import { GroupAnnouncementPostBox } from './GroupAnnouncementPostBox'
import { GroupDashboardBody } from './GroupDashboardBody'
import './GroupDashboardView.css'
import { useGroupNews } from '../useGroupNews'
import { MobilizationFormModal } from './MobilizationFormModal'
import { useAddressResponses } from './useAddressResponses'
import { useGroupDashboard } from './useGroupDashboard'
import { usePlaceInGroup } from './usePlaceInGroup'

interface GroupDashboardViewProps {
  group: Group
  /** Where this dashboard lives; its analytics lie below. */
  baseUrl?: string
  inModal?: boolean
}

/** A group with everything that its administrators open over it. */
export default function GroupDashboardView({ group, baseUrl = '/dashboard', inModal = false }: GroupDashboardViewProps) {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { newModal } = useModal()
  const { dashboardGroup, loading, error, refetch } = useGroupDashboard(group._id)
  useAddressResponses(group)
  const renew = () => refetch().catch(() => undefined)
  useGroupNews(group._id, renew)
  usePlaceInGroup(dashboardGroup, renew)

  const isAdmin = Boolean(group.currentUserIsAdmin)
  const [isEditorOpen, setIsEditorOpen] = useState(isAdmin && /^\/g\/[^/]+\/settings/.test(pathname))
  const [isAnnouncing, setIsAnnouncing] = useState(false)
  const [newPostType, setNewPostType] = useState<DistinctChannelCard>()
  const [newsfeedHeader, setNewsfeedHeader] = useState<HTMLElement | null>(null)
  const dashboard = useRef<HTMLDivElement>(null)
  const whatsNew = useRef<HTMLElement>(null)

  const actions: DashboardActions = {
    // Without that section all that is new is pinned.
    scrollToWhatsNew: () => (whatsNew.current ?? dashboard.current)?.scrollIntoView({ behavior: scrollMotion() }),
    handleGroupAnalytics: (open) => (open ? navigate(`${baseUrl}/analytics`) : navigate(baseUrl, { replace: true })),
    handleOpenUpdateGroup(open) {
      if (!isAdmin) return
      if (open && isEventGroup(group)) {
        const options = { hideButton: true, className: 'center-fixed-header-footer' }
        return newModal(<EditEventGroup group={group} />, options, FULL_SCREEN)
      }
      setIsEditorOpen(open)
      if (!open) navigate(`/g/${group._id}`, { replace: true })
    },
    handleAnnouncementPostBox: () => setIsAnnouncing(!isAnnouncing),
    handleMobilizationForm: setNewPostType,
  }
  const isAnalyticsOpen = /^(\/g\/[^/]+|\/dashboard)?\/analytics/.test(pathname)

  return (
    <>
      <LoaderBar isLoading={loading} />
      {isAdmin && <DraftBanner group={group} onEdit={() => actions.handleOpenUpdateGroup(true)} />}
      {dashboardGroup && <WaitingBanner group={dashboardGroup} />}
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
        <>
          <GroupAnnouncementPostBox group={group} isOpen={isAnnouncing} close={() => setIsAnnouncing(false)} />
          <MobilizationFormModal groupId={group._id} type={newPostType} close={() => setNewPostType(undefined)} />
          <FullScreenController open={isAnalyticsOpen} setOpen={actions.handleGroupAnalytics}>
            {isAnalyticsOpen && <GroupAnalyticsDashboard group={group} />}
          </FullScreenController>
          <Lightbox isMounted={isEditorOpen} close={() => actions.handleOpenUpdateGroup(false)}>
            {(close) => (
              <UpdateGroupEditor
                group={group}
                handleClose={close}
                handleSubmit={() => {
                  close()
                  refetch()
                }}
              />
            )}
          </Lightbox>
        </>
      )}
    </>
  )
}

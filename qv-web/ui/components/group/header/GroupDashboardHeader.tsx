import { useGroupFreshCountQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { GlobeIcon, LockIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../../dsc/image/gradientBackground'
import { DisplayCalendarWidget } from '../../event/DisplayCalendarWidget'
import { formatEventDateTimeLabel } from '../../event/eventDates'
import { ErrorBoundary } from '../../generic/ErrorBoundary'
import { BackButton } from '../../navigation/BackButton'
import type { DashboardActions } from '../dashboard/dashboardActions'
import { type DashboardGroup, describeLevel, type Group, isEventGroup, isNetworkRoot, isPublicGroup } from '../group'
import { GroupCondensedHeader } from './GroupCondensedHeader'
import '../../../dsc/style/coverHeader.css'
import './GroupDashboardHeader.css'
import { GroupHeaderLinks } from './GroupHeaderLinks'
import { newItems } from './newItems'
import { SubgroupStrip } from './SubgroupStrip'
import { useScrolledPast } from './useScrolledPast'

interface GroupDashboardHeaderProps {
  group: Group
  /** Undefined until it has loaded. */
  dashboardGroup?: DashboardGroup
  actions: DashboardActions
  inModal: boolean
  /** The heading above the posts that the viewer has already read, if there are any. */
  newsfeedHeader: HTMLElement | null
}

/** A group's name and picture, with its actions. */
export const GroupDashboardHeader = (props: GroupDashboardHeaderProps) => (
  <ErrorBoundary>
    <Header {...props} />
  </ErrorBoundary>
)

function Header({ group, dashboardGroup, actions, inModal, newsfeedHeader }: GroupDashboardHeaderProps) {
  const [header, setHeader] = useState<HTMLElement | null>(null)
  const { full_name, picture, coverPhoto } = group.profile ?? {}
  const isEvent = isEventGroup(group)
  const hasSubgroups = !isEvent && Boolean(group.totalChildGroups)
  return (
    <>
      <header
        ref={setHeader}
        className="group-header"
        style={getGradientBackgroundStyle(coverPhoto || getDefaultCoverImage(full_name), 0.5, 0.72)}
      >
        {!inModal && <BackButton className="group-header-back mobile-only" />}
        <div className="cover-header-content">
          <div className="cover-header-identity">
            <div className="group-header-picture">
              <Avatar name={full_name} picture={picture} size={104} isPerson={false} />
              {isEvent && <DisplayCalendarWidget dates={group.eventOverviewDetails?.dates} />}
            </div>
            <div className="cover-header-text">
              {dashboardGroup && <NewItems key={group._id} group={dashboardGroup} header={header} onClick={actions.scrollToWhatsNew} />}
              {isEvent && <p className="group-header-date">{formatEventDateTimeLabel(group.eventOverviewDetails)}</p>}
              <h1 dir="auto">{full_name}</h1>
              <GroupHeaderDescription group={group} />
              <Visibility group={group} />
            </div>
          </div>
          <GroupHeaderLinks group={group} dashboardGroup={dashboardGroup} actions={actions} inModal={inModal} />
        </div>
        {hasSubgroups && (group.currentUserIsAdmin || !isNetworkRoot(group)) && <SubgroupStrip group={dashboardGroup} />}
      </header>
      {!inModal && (
        <GroupCondensedHeader group={group} dashboardGroup={dashboardGroup} fullHeader={header} newsfeedHeader={newsfeedHeader} />
      )}
    </>
  )
}

interface NewItemsProps {
  group: DashboardGroup
  header: HTMLElement | null
  onClick(): void
}

function NewItems({ group, header, onClick }: NewItemsProps) {
  const { t } = useTranslation()
  const { _id, currentUserFreshCount: count } = group
  // The number of new items stays the same until the user has started to read.
  const [isReading, setIsReading] = useState(false)
  const isScrolledAway = useScrolledPast(header)
  if (isScrolledAway && !isReading) setIsReading(true)

  function press() {
    onClick()
    setIsReading(true)
  }
  if (group.settings?.enableGroupNewsfeed === false || !count) return null
  return (
    <>
      {isReading && <FreshCount groupId={_id} />}
      <button type="button" className="group-header-news" onClick={press}>
        {newItems(count, t)}
      </button>
    </>
  )
}

/** While this is mounted, the number of new items is refetched whenever the user reads something. */
function FreshCount({ groupId }: { groupId: string }) {
  useGroupFreshCountQuery({ variables: { _id: groupId } })
  return null
}

/** The parent group, unless it is the root group of the deployment. */
const getParent = ({ parentGroup }: Pick<Group, 'parentGroup'>) => (parentGroup && !isNetworkRoot(parentGroup) ? parentGroup : undefined)

function GroupHeaderDescription({ group }: { group: Group }) {
  const { profile } = group
  const parentGroup = getParent(group)
  if (profile?.short_bio) return <p dir="auto">{profile.short_bio}</p>
  return (
    parentGroup && (
      <Link to={`/g/${parentGroup._id}`} className="group-header-parent">
        {parentGroup.profile?.full_name}
      </Link>
    )
  )
}

function Visibility({ group }: { group: Group }) {
  const { t } = useTranslation()
  const parentGroup = getParent(group)
  if (!group.settings?.protectionLevel) return null
  return (
    <p className="group-header-visibility">
      {isPublicGroup(group) ? <GlobeIcon size={14} /> : <LockIcon size={14} />}
      <span>
        {describeLevel(group, isEventGroup(group) ? t('common:global.nouns.event', 'Event') : t('common:global.nouns.group', 'Group'))}
        {parentGroup && (
          <>
            {' • In '}
            <Link to={`/g/${parentGroup._id}`}>{parentGroup.profile?.full_name}</Link>
          </>
        )}
      </span>
    </p>
  )
}

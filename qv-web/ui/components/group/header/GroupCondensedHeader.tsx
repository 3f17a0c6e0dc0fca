import { getQueryParam, isAppPath } from 'qv-core/config/urls'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'
import { IconButton } from '../../../dsc/button/IconButton'
import { ArrowLeftIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { useRouteHistory } from '../../navigation/RouteHistoryProvider'
import { type DashboardGroup, type Group, isEventGroup } from '../group'
import './GroupCondensedHeader.css'
import { MainAction } from './MainAction'
import { useScrolledPast } from './useScrolledPast'

interface GroupCondensedHeaderProps {
  group: Group
  dashboardGroup?: DashboardGroup
  fullHeader: HTMLElement | null
  newsfeedHeader: HTMLElement | null
}

/** A small header that replaces the full one when it is scrolled out of view, and names the current section. */
export function GroupCondensedHeader({ group, dashboardGroup, fullHeader, newsfeedHeader }: GroupCondensedHeaderProps) {
  const { t } = useTranslation()
  const isShown = useScrolledPast(fullHeader)
  const isInNewsfeed = useScrolledPast(newsfeedHeader)
  const { full_name, picture } = group.profile ?? {}
  const section = isInNewsfeed ? newsfeedHeader?.textContent : t('common:global.dashboard', 'Dashboard')
  return (
    <div className={`group-condensed-header ${isShown ? 'shown' : ''}`} inert={!isShown}>
      <div className="group-condensed-header-content">
        {isEventGroup(group) && <BackButton />}
        <Avatar name={full_name} picture={picture} size={36} isPerson={false} />
        <div className="group-condensed-header-text">
          <small key={section} id="current-section-text" className={isInNewsfeed ? 'from-below' : 'from-above'}>
            {section}
          </small>
          <strong>{full_name}</strong>
        </div>
        <MainAction group={group} dashboardGroup={dashboardGroup} isSmall />
      </div>
    </div>
  )
}

function BackButton() {
  const { t } = useTranslation()
  const { search } = useLocation()
  const navigate = useNavigate()
  const { previous, previousRouteExists } = useRouteHistory()
  if (!previousRouteExists) return null
  const returnTo = getQueryParam('returnTo', search)
  return (
    <IconButton label={t('common:back', 'Back')} onClick={() => navigate(isAppPath(returnTo) ? returnTo : previous)}>
      <ArrowLeftIcon />
    </IconButton>
  )
}

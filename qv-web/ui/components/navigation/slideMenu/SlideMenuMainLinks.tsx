import { type CurrentUser, useCurrentUser } from 'qv-core/client/currentUser'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { externalHref } from 'qv-core/config/urls'
import { useGetOwnLibraryQuery } from 'qv-core/graphql/card/generated/ownLibrary'
import { useMySidebarQuery } from 'qv-core/graphql/user/generated/queries'
import { usageMetrics } from 'qv-core/services/metrics'
import { abbreviateNumber } from 'qv-core/utilities/numbers'
import { type ReactNode, useEffect } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import {
  BellIcon,
  BookmarkIcon,
  CalendarIcon,
  ChartIcon,
  GlobeIcon,
  HelpIcon,
  LinkIcon,
  ListIcon,
  PeopleIcon,
  PreferencesIcon,
} from '../../../dsc/icons'
import { SmartLink } from '../../../dsc/link/SmartLink'
import { useModal } from '../../../dsc/overlay/useModal'
import { DiscoverModal } from '../../discovery/screens'
import { useNavigationState } from '../NavigationState'
import { isNavItemEnabled } from '../navItems'
import { useUnreadNotifications } from '../useUnreadNotifications'

interface MainLink {
  title: string
  /** An icon or a count. */
  figure: ReactNode
  badge?: number
  metric?: string
  isShown?: boolean
  /** The target: a route, an external URL, or a function that opens a dialog. */
  to?: string
  externalUrl?: string
  open?(): void
}

export function SlideMenuMainLinks() {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const links = useMainLinks(currentUser).filter(({ isShown }) => isShown !== false)
  return (
    <nav className="slide-menu-links" aria-label={t('common:mainMenu', 'Main menu')}>
      {links.map((link) => (
        <Entry key={link.title + (link.to ?? link.externalUrl)} link={link} />
      ))}
    </nav>
  )
}

function Entry({ link: { title, figure, badge, metric, to, externalUrl, open } }: { link: MainLink }) {
  const { closeSlideMenu } = useNavigationState()
  const shared = {
    className: 'slide-menu-link',
    onClick() {
      if (metric) usageMetrics.publishCount(`side-menu-${metric}`, 1)
      closeSlideMenu()
      open?.()
    },
    children: (
      <>
        <span className="slide-menu-figure">{figure}</span>
        {title}
        {Boolean(badge) && (
          <span className={`slide-menu-badge ${isNavItemEnabled('discover') ? 'red' : ''}`}>{abbreviateNumber(badge!)}</span>
        )}
      </>
    ),
  }
  if (to) return <Link {...shared} to={to} />
  return externalUrl ? <SmartLink {...shared} to={externalUrl} /> : <button {...shared} type="button" />
}

function useMainLinks(user: CurrentUser | null | undefined): MainLink[] {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.navigation.slideMenu' })
  const { newModal } = useModal()
  const { isSlideMenuOpen, setGroupSwitchOpenState } = useNavigationState()
  const { data, refetch } = useMySidebarQuery()
  const library = useGetOwnLibraryQuery().data?.getUsersRootLibrary
  const unreadNotifications = useUnreadNotifications()
  const { userGuide, slideMenu = {} } = getBrandedConfig()
  const { people, bookmarks } = data?.mySidebar ?? {}

  // The menu stays rendered while it is closed, so its counts may be outdated.
  useEffect(() => {
    if (isSlideMenuOpen) refetch().catch(() => undefined)
  }, [isSlideMenuOpen, refetch])

  return [
    {
      title: t('notifications', 'Notifications'),
      figure: <BellIcon />,
      badge: unreadNotifications,
      to: '/notifications',
      metric: 'navigate-to-notifications',
    },
    { title: t('events', 'Events'), figure: <CalendarIcon />, to: '/events' },
    ...(library?.library_settings?.sidebarMenu ?? []).map((link) => ({
      title: link?.name ?? '',
      figure: <LinkIcon />,
      externalUrl: link?.url ?? '',
    })),
    {
      title: t('connections', 'Connections'),
      figure: slideMenu.showConnectionsIcon || people == null ? <PeopleIcon /> : abbreviateNumber(people),
      to: '/u/?tab=connections',
      metric: 'navigate-to-connections',
    },
    {
      title: t('bookmarks', 'Bookmarks'),
      figure: slideMenu.showBookmarkIcon || bookmarks == null ? <BookmarkIcon /> : abbreviateNumber(bookmarks),
      to: '/u/?tab=bookmarks',
      metric: 'navigate-to-bookmarks',
    },
    {
      title: t('action_items', 'Action items'),
      figure: <ListIcon />,
      isShown: slideMenu.actionItems ?? false,
      to: '/discover/pledges',
      metric: 'navigate-to-pledges',
    },
    {
      title: t('user_guides', 'User guides'),
      figure: <HelpIcon />,
      isShown: Boolean(userGuide),
      externalUrl: externalHref(userGuide),
      metric: 'navigate-to-user-guide',
    },
    {
      title: t('discover', 'Discover'),
      figure: <GlobeIcon />,
      isShown: slideMenu.discover ?? false,
      open: () => newModal(<DiscoverModal />),
      metric: 'open-discover-modal',
    },
    {
      title: t('analytics', 'Analytics'),
      figure: <ChartIcon />,
      isShown: Boolean(user?.roles?.adminOf?.length),
      open: () => setGroupSwitchOpenState(true, 'analytics', 'groupAnalytics'),
      metric: 'open-analytics',
    },
    {
      title: t('admin', 'Admin'),
      figure: <PreferencesIcon />,
      isShown: Boolean(user?.isUserSuperAdmin),
      to: '/admin',
      metric: 'navigate-to-admin',
    },
  ]
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { use, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { SideMenuToggleButton } from '../../../dsc/button/SideMenuToggleButton'
import { SidebarActionsContext } from '../../../dsc/sidebar/SidebarProvider'
import { SIDEBAR_OPTIMIZE } from '../../../dsc/sidebar/sidebarTypes'
import { useNavigationState } from '../NavigationState'
import { AddQuickLinkButton } from '../quickLinks/AddQuickLinkButton'
import { QuickLinkItem } from '../quickLinks/QuickLinkItem'
import { SideMenuQuickLink } from '../quickLinks/SideMenuQuickLink'
import './SlideMenuNavigator.css'
import { useQuickLinks } from '../quickLinks/useQuickLinks'

/** The column of the side menu with the user's profile and quick links. */
export function SlideMenuNavigator() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.navigation.slideMenu' })
  const { currentUser } = useCurrentUser()
  const { homeLink, quickLinks } = useQuickLinks().getLinks()
  const [isExpanded, setIsExpanded] = useState(false)

  return (
    <section className={`slide-menu-navigator ${isExpanded ? 'expanded' : ''}`}>
      <SideMenuToggleButton
        label={isExpanded ? t('narrow', 'Make it narrow') : t('widen', 'Make it wide')}
        className="slide-menu-navigator-toggle"
        onClick={() => setIsExpanded(!isExpanded)}
      />
      <header>
        <SideMenuQuickLink
          to="/u"
          picture={currentUser?.profile?.picture}
          name={currentUser?.profile?.full_name}
          alt="Profile"
          isPictureLink
        >
          <SlideMenuUserDescription />
        </SideMenuQuickLink>
        <QuickLinkItem alias={homeLink} isHome />
      </header>
      <div className="slide-menu-quick-links">
        {quickLinks?.map((alias, index) => (
          <QuickLinkItem key={index} alias={alias} index={index} />
        ))}
        <AddQuickLinkButton />
      </div>
    </section>
  )
}

function SlideMenuUserDescription() {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { closeSlideMenu } = useNavigationState()
  const { showSidebar } = use(SidebarActionsContext)
  return (
    <>
      <strong>{currentUser?.profile?.full_name}</strong>
      <small>
        <Link to="/u/profile/info" state={{ fromSlideMenu: true }} onClick={closeSlideMenu}>
          {t('common:global.verbs.edit', 'Edit')}
        </Link>
        {' • '}
        <button
          type="button"
          onClick={() => {
            showSidebar(SIDEBAR_OPTIMIZE)
            closeSlideMenu()
          }}
        >
          {t('common:imports.qvWeb.ui.components.card.tabs.optimize', 'Optimize')}
        </button>
      </small>
    </>
  )
}

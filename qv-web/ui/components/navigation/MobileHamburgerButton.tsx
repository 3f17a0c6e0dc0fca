import type { MouseEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { MenuIcon } from '../../dsc/icons'
import { SecondaryNavButton } from './SecondaryNavButton'

interface MobileHamburgerButtonProps {
  onClick(): void
  onContextMenu?(event: MouseEvent): void
  unreadNotifications?: number
}

export function MobileHamburgerButton({ unreadNotifications, ...handlers }: MobileHamburgerButtonProps) {
  const { t } = useTranslation()
  return (
    <SecondaryNavButton
      {...handlers}
      id="mobile-nav-hamburger-button"
      sideMenu
      showMobile
      label={t('common:mainMenu', 'Main menu')}
      icon={<MenuIcon size={24} />}
      count={unreadNotifications}
    />
  )
}

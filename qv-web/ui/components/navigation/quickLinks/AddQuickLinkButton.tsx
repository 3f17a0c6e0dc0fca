import { useCurrentUser } from 'qv-core/client/currentUser'
import { getBrandedConfig, getOptionalPostTypes } from 'qv-core/config/brandedConfig'
import { useTranslation } from 'react-i18next'
import { PlusIcon } from '../../../dsc/icons'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import type { MenuItem } from '../../../dsc/menu/menuItem'
import { useModal } from '../../../dsc/overlay/useModal'
import { CreateRainbowRoadPanel } from './CreateRainbowRoadPanel'
import { PinCorner } from './SideMenuQuickLink'
import { useQuickLinkSearch } from './useQuickLinkSearch'
import { useQuickLinks } from './useQuickLinks'

const offersRainbowRoads = () => getBrandedConfig().slideMenu?.rainbowRoad && getOptionalPostTypes()?.includes('rainbow_road')

/** A button that adds a quick link. It looks like an empty slot among them. */
export function AddQuickLinkButton({ isHome = false }: { isHome?: boolean }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.navigation.slideMenu' })
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal()
  const { addResult } = useQuickLinks(isHome)
  const searchLink = useQuickLinkSearch()

  const addQuickLink = t('add_quick_link', 'Add a link')
  const menuList: MenuItem[] = [
    {
      id: 'add-quick-link',
      title: isHome ? t('add_home_link', 'Add a pinned link') : addQuickLink,
      onClick: () => searchLink(addQuickLink, addResult),
      onClose: () => undefined,
    },
  ]
  if (currentUser?.isUserSuperAdmin && offersRainbowRoads()) {
    menuList.push({
      id: 'create-custom-rainbow-road',
      title: t('create_rainbow_road', 'Create a rainbow road'),
      onClick: () => newModal(<CreateRainbowRoadPanel />, { className: 'full-height no-bottom-padding' }),
      onClose: () => undefined,
    })
  }
  const caption = isHome ? t('add_pinned_link', 'Pin a link') : addQuickLink
  return (
    <DropdownMenu menuList={menuList} noIcons buttonClass="quick-link quick-link-add" ariaLabel={caption}>
      <span className="quick-link-tile">
        <PlusIcon size={24} strokeWidth={3} />
        {isHome && <PinCorner />}
      </span>
      <span className="quick-link-text">{caption}</span>
    </DropdownMenu>
  )
}

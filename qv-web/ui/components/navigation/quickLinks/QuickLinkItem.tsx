import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import type { MenuItem } from '../../../dsc/menu/menuItem'
import { getAliasDisplayInfo } from '../../card/aliases/aliasDisplayInfo'
import { AddQuickLinkButton } from './AddQuickLinkButton'
import { SideMenuQuickLink } from './SideMenuQuickLink'
import { useQuickLinkSearch } from './useQuickLinkSearch'
import { type StoredAlias, useQuickLinks } from './useQuickLinks'

interface QuickLinkItemProps {
  alias: StoredAlias | null | undefined
  /** The position among the quick links; undefined for the pinned link. */
  index?: number
  isHome?: boolean
}

// On phones, the menu is a bottom sheet. It needn't close itself: saving the links closes all modals.
const staysOpen = () => undefined

export function QuickLinkItem({ alias, index, isHome = false }: QuickLinkItemProps) {
  const { t: translate } = useTranslation()
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.navigation.slideMenu' })
  const { currentUser } = useCurrentUser()
  const searchLink = useQuickLinkSearch()
  const { removeQuickLink, toggleHome, replaceQuickLink } = useQuickLinks(isHome)

  if (!alias) return <AddQuickLinkButton isHome={isHome} />
  const info = getAliasDisplayInfo(alias, translate, currentUser)
  if (!info) return null

  const replaceTitle = t('replace_quick_link', 'Replace the link')
  const menuList: MenuItem[] = [
    { id: 'remove', title: t('remove_quick_link', 'Remove the link'), onClick: () => removeQuickLink(index), onClose: staysOpen },
    {
      id: 'move',
      title: isHome ? t('unpin', 'Unpin') : t('pin_to_top', 'Pin to top'),
      onClick: () => toggleHome(index),
      onClose: staysOpen,
    },
    {
      id: 'replace',
      title: replaceTitle,
      onClick: () => searchLink(replaceTitle, (record) => replaceQuickLink(record, index)),
      onClose: staysOpen,
    },
  ]
  return (
    <div className="quick-link-item">
      <SideMenuQuickLink to={info.to} picture={info.picture} alt={info.alt} name={info.title} isHome={isHome}>
        <small>{info.type}</small>
        <strong>{info.title}</strong>
      </SideMenuQuickLink>
      <DropdownMenu menuList={menuList} noIcons ariaLabel={t('link_menu', 'Change the link to {{title}}', { title: info.title })} />
    </div>
  )
}

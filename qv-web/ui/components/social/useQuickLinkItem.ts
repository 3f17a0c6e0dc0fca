import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import type { MenuItem } from '../../dsc/menu/menuItem'
import { type LinkableRecord, toAlias } from '../navigation/quickLinks/quickLinkEdits'
import { useQuickLinks } from '../navigation/quickLinks/useQuickLinks'

/** The menu entry that adds a record to the user's quick links or removes it. Visitors have none. */
export function useQuickLinkItem() {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { getLinks, addResult, removeQuickLink } = useQuickLinks()

  return function getQuickLinkItem(record: LinkableRecord): MenuItem[] {
    const alias = toAlias(record)
    if (!currentUser || !alias) return []
    const index = getLinks().quickLinks?.findIndex((link) => link?.url === alias.url) ?? -1
    return [
      index < 0
        ? {
            id: 'add-quick-link',
            title: t('common:global.menuOptions.add_quick_link', 'Add to Quick Links'),
            iconKey: 'Plus',
            onClick: () => addResult(record),
          }
        : {
            id: 'remove-quick-link',
            title: t('common:global.menuOptions.remove_quick_link', 'Remove from Quick Links'),
            iconKey: 'x',
            onClick: () => removeQuickLink(index),
          },
    ]
  }
}

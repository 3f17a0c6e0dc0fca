import { cssUrl } from 'qv-core/config/urls'
import { usageMetrics } from 'qv-core/services/metrics'
import type { KeyboardEvent } from 'react'
import { Link } from 'react-router'
import { getDefaultProfileImage } from '../image/defaultImages'
import { useModal } from '../overlay/useModal'
import { MenuEntryIcon } from './menuIcons'
import { iconKeyOf, type MenuItem } from './menuItem'
import './MobileQuickSelectMenu.css'
import { moveFocus } from './moveFocus'

interface MobileQuickSelectMenuProps {
  menuList?: MenuItem[]
  showIcons?: boolean
  metricName?: string | null
}

/** Menu entries as large rows, for use in a modal. */
export function MobileQuickSelectMenu({ menuList = [], showIcons = false, metricName = null }: MobileQuickSelectMenuProps) {
  const { closeModal } = useModal()

  function choose(item: MenuItem) {
    const { id, title, onClick, onClose } = item
    if (metricName) usageMetrics.publishCount(metricName, 1, [String(id)])
    if (onClick && onClose) onClose(item, closeModal)
    else closeModal()
    onClick?.(id, title)
  }

  return menuList.map((item) => {
    const shared = {
      className: `mobile-quick-select-link ${showIcons ? '' : 'center'} ${item.selected ? 'selected' : ''}`,
      'aria-current': item.selected || undefined,
      onClick: () => choose(item),
      onKeyDown: (event: KeyboardEvent<HTMLElement>) =>
        moveFocus(event, [...event.currentTarget.parentElement!.querySelectorAll<HTMLElement>('.mobile-quick-select-link')]),
    }
    const content = (
      <>
        {showIcons && <EntryPicture item={item} />}
        <span>{item.title}</span>
      </>
    )
    if (item.to) {
      return (
        <Link key={item.id} {...shared} to={item.to}>
          {content}
        </Link>
      )
    }
    return (
      item.onClick && (
        <button key={item.id} type="button" {...shared}>
          {content}
        </button>
      )
    )
  })
}

function EntryPicture({ item }: { item: MenuItem }) {
  if (!('mediaThumb' in item)) return <MenuEntryIcon iconKey={iconKeyOf(item)} className="mobile-quick-select-icon" />
  const backgroundImage = cssUrl(item.mediaThumb || getDefaultProfileImage())
  return <span role="presentation" className="mobile-quick-select-icon picture follow-thumb" style={{ backgroundImage }} />
}

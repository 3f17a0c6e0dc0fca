import type { MouseEvent, ReactNode } from 'react'
import { Link } from 'react-router'
import { useActiveClass } from './useActiveClass'

interface SecondaryNavButtonProps {
  /** Makes the button a link. */
  to?: string
  label: string
  icon: ReactNode
  onClick?: () => void
  onContextMenu?: (event: MouseEvent) => void
  /** The number of unread items. Use `showRedDot` if they can't be counted. */
  count?: number
  showRedDot?: boolean
  showMobile?: boolean
  showDesktop?: boolean
  groupSwitch?: boolean
  sideMenu?: boolean
  /** Whether the button's menu is open. Not needed with `groupSwitch` or `sideMenu`. */
  isExpanded?: boolean
  id?: string
}

/** An icon button in the navigation bar. */
export function SecondaryNavButton(props: SecondaryNavButtonProps) {
  const {
    to,
    label,
    icon,
    count = 0,
    showRedDot,
    showMobile,
    showDesktop,
    groupSwitch,
    sideMenu,
    isExpanded,
    id,
    onClick,
    onContextMenu,
  } = props
  const active = useActiveClass({ url: to, groupSwitch, sideMenu })
  if (!showMobile && !showDesktop) return null

  const shared = {
    id,
    title: label,
    'aria-label': count ? `${label} (${count})` : label,
    className: ['secondary-nav-button', active || (isExpanded && 'active'), !showMobile && 'desktop-only', !showDesktop && 'mobile-only']
      .filter(Boolean)
      .join(' '),
    onClick,
    onContextMenu,
  }
  const content = (
    <>
      {icon}
      {count > 0 && <span className="secondary-nav-count">{count > 99 ? '99+' : count}</span>}
      {showRedDot && <span className="secondary-nav-count secondary-nav-dot" />}
    </>
  )
  return to ? (
    <Link {...shared} to={to} aria-current={active ? 'page' : undefined}>
      {content}
    </Link>
  ) : (
    <button {...shared} type="button" aria-expanded={groupSwitch || sideMenu ? Boolean(active) : isExpanded}>
      {content}
    </button>
  )
}

/** On phones a long press would open the browser's own menu over the button. */
export const withoutContextMenu = (event: MouseEvent) => event.preventDefault()

import { type KeyboardEvent, type MouseEvent, type ReactNode, type RefObject, useEffect, useRef } from 'react'
import { createPortal } from 'react-dom'
import { Link } from 'react-router'
import { useModal } from '../overlay/useModal'
import { isMobileLayout } from '../style/layout'
import { MenuEntryIcon } from './menuIcons'
import { iconKeyOf, type MenuItem } from './menuItem'
import { useFloating } from './useFloating'
import { useOutsidePress } from './useOutsidePress'

interface MenuPopupProps {
  anchor: RefObject<HTMLElement | null>
  menuList: MenuItem[]
  noIcons: boolean
  className: string
  along: number
  away: number
  sameWidth?: boolean
  rootElement: string
  onClose(): void
  /** Shown in place of the entries. */
  children?: ReactNode
}

export function MenuPopup({
  anchor,
  menuList,
  noIcons,
  className,
  along,
  away,
  sameWidth,
  rootElement,
  onClose,
  children,
}: MenuPopupProps) {
  const layer = useRef<HTMLDivElement>(null)
  const { closeModal } = useModal()
  useFloating({ anchor, layer, isOpen: true, along, away, sameWidth })
  useOutsidePress([anchor, layer], onClose)

  const entries = () => [...layer.current!.querySelectorAll<HTMLElement>('[role=menuitem]')]

  useEffect(() => {
    const chosen = layer.current?.querySelector<HTMLElement>('.selected[role=menuitem]')
    const first = chosen ?? layer.current?.querySelector<HTMLElement>('[role=menuitem], a, button, input')
    first?.focus({ preventScroll: true })
  }, [])

  function choose(event: MouseEvent, { id, title, to, onClick }: MenuItem) {
    event.stopPropagation()
    onClick?.(id, title)
    if (!onClick && !to) return
    onClose()
    if (onClick && isMobileLayout()) closeModal()
  }

  function pressKey(event: KeyboardEvent) {
    const leaves = event.key === 'Escape' || (event.key === 'Tab' && !children)
    if (leaves) {
      if (event.key === 'Escape') event.preventDefault()
      anchor.current?.focus()
      return onClose()
    }
    if (children) return
    const all = entries()
    const current = all.indexOf(document.activeElement as HTMLElement)
    const next = {
      ArrowDown: (current + 1) % all.length,
      ArrowUp: (current - 1 + all.length) % all.length,
      Home: 0,
      End: all.length - 1,
    }[event.key]
    if (next !== undefined) {
      event.preventDefault()
      return all[next]?.focus()
    }
    if (event.key.length > 1 || event.key === ' ' || event.ctrlKey || event.metaKey || event.altKey) return
    const letter = event.key.toLowerCase()
    const startsSo = (entry: HTMLElement) => entry.textContent?.trim().toLowerCase().startsWith(letter)
    ;[...all.slice(current + 1), ...all.slice(0, current + 1)].find(startsSo)?.focus()
  }

  return createPortal(
    <div
      ref={layer}
      role={children ? 'dialog' : 'menu'}
      aria-labelledby={anchor.current?.id}
      className={`popper-low ${className}`}
      onKeyDown={pressKey}
    >
      {children ??
        menuList.map((item) => <MenuEntry key={item.id} item={item} noIcons={noIcons} onClick={(event) => choose(event, item)} />)}
    </div>,
    document.querySelector(rootElement) ?? document.body,
  )
}

interface MenuEntryProps {
  item: MenuItem
  noIcons: boolean
  onClick(event: MouseEvent): void
}

function MenuEntry({ item, noIcons, onClick }: MenuEntryProps) {
  const shared = {
    role: 'menuitem',
    tabIndex: -1,
    className: `dropdown-link ${noIcons ? 'center' : ''} ${item.selected ? 'selected' : ''}`,
    'aria-current': item.selected || undefined,
    onClick,
  }
  const content = (
    <>
      {!noIcons && <MenuEntryIcon iconKey={iconKeyOf(item)} />}
      <span className="display-text-inline">{item.title}</span>
    </>
  )
  return item.to ? (
    <Link {...shared} to={item.to}>
      {content}
    </Link>
  ) : (
    <button {...shared} type="button">
      {content}
    </button>
  )
}

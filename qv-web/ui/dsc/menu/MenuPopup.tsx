import { type KeyboardEvent, type MouseEvent, type ReactNode, type RefObject, useEffect, useRef } from 'react'
import { createPortal } from 'react-dom'
import { Link } from 'react-router'
import { MenuEntryIcon } from './menuIcons'
import { iconKeyOf, type MenuItem } from './menuItem'
import { moveFocus } from './moveFocus'
import { useFloating } from './useFloating'
import { useOutsideClick } from './useOutsideClick'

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
  /** Replaces the entries. */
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
  useFloating({ anchor, layer, isOpen: true, along, away, sameWidth })
  useOutsideClick([anchor, layer], onClose)

  useEffect(() => {
    const chosen = layer.current?.querySelector<HTMLElement>('.selected[role=menuitem]')
    const first = chosen ?? layer.current?.querySelector<HTMLElement>('[role=menuitem], a, button, input')
    first?.focus({ preventScroll: true })
  }, [])

  function choose(event: MouseEvent, { id, title, to, onClick }: MenuItem) {
    event.stopPropagation()
    if (!onClick && !to) return
    anchor.current?.focus({ preventScroll: true })
    onClick?.(id, title)
    onClose()
  }

  function pressKey(event: KeyboardEvent) {
    if (event.key === 'Escape' || (event.key === 'Tab' && !children)) {
      if (event.key === 'Escape') event.preventDefault()
      anchor.current?.focus()
      return onClose()
    }
    if (children) return
    const entries = [...layer.current!.querySelectorAll<HTMLElement>('[role=menuitem]')]
    moveFocus(event, entries)
    if (/^\S$/.test(event.key) && !event.ctrlKey && !event.metaKey && !event.altKey) focusByLetter(event.key, entries)
  }

  return createPortal(
    <div ref={layer} role="group" className={`popper-low ${className}`} onKeyDown={pressKey}>
      {children ?? (
        <div role="menu" tabIndex={-1} aria-labelledby={anchor.current?.id}>
          {menuList.map((item) => (
            <MenuEntry key={item.id} item={item} noIcons={noIcons} onClick={(event) => choose(event, item)} />
          ))}
        </div>
      )}
    </div>,
    document.querySelector(rootElement) ?? document.body,
  )
}

/** Focuses the next entry that begins with the letter. */
function focusByLetter(letter: string, entries: HTMLElement[]) {
  const current = entries.indexOf(document.activeElement as HTMLElement)
  const following = [...entries.slice(current + 1), ...entries.slice(0, current + 1)]
  following.find(({ textContent }) => textContent?.toLowerCase().startsWith(letter.toLowerCase()))?.focus()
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

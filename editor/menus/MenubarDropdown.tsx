import 'qv-web/ui/dsc/menu/DropdownMenu.css'
import { useFloating } from 'qv-web/ui/dsc/menu/useFloating'
import { useOutsideClick } from 'qv-web/ui/dsc/menu/useOutsideClick'
import { type ReactNode, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { MenubarButton } from './MenubarButton'

type MenubarDropdownProps = {
  label: string
  icon: ReactNode
  isActive?: boolean
  isDisabled?: boolean
  className: string
  children: (close: () => void) => ReactNode
}

/** A button of the menubar that opens further ones. */
export function MenubarDropdown({ label, icon, isActive, isDisabled, className, children }: MenubarDropdownProps) {
  const [isOpen, setIsOpen] = useState(false)
  const anchor = useRef<HTMLButtonElement>(null)
  const layer = useRef<HTMLDivElement>(null)
  const close = () => setIsOpen(false)
  useFloating({ anchor, layer, isOpen, along: 0, away: 6 })
  useOutsideClick([anchor, layer], close)
  return (
    <>
      <MenubarButton
        ref={anchor}
        label={label}
        isActive={isActive}
        disabled={isDisabled}
        aria-expanded={isOpen}
        className={className}
        onClick={() => setIsOpen(!isOpen)}
      >
        {icon}
      </MenubarButton>
      {isOpen &&
        createPortal(
          <div ref={layer} className="popper-low editor-menubar-dropdown">
            {children(close)}
          </div>,
          document.body,
        )}
    </>
  )
}
